/*
 * Shows how many boosters of a kind there are, and explains a booster or choice box by switching
 * on the fitting picture. Both components keep no state of their own but read it back from the
 * scene: the old count from the label, the chosen target from the objects' active flags.
 */
#include "board/screen/BoosterCell.h"

#include "data/resources/ChoiceRewardBoxResource.h"
#include "engine/base/Text.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/TransformTweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace hearth {

HEARTHFOLD_COMPONENT(BoosterCell);
HEARTHFOLD_COMPONENT(BoosterHint);

void BoosterCell::SetValue(int count, bool isAnimated) {
    Object().SetActive(count > 0);
    // A label without a number counts as 0. Going from 3 to 4 may punch, 4 to 4 leaves a running
    // punch alone.
    const int before = ParseInt(label->GetText()).value_or(0);
    if (before == count) return;
    label->SetText(std::to_string(count));
    Tweens::Get().Stop(label->GetTransform());
    label->GetTransform().SetLocalScale(1);
    if (isAnimated) PunchScale(label->GetTransform(), {0.4f, 0.4f, 0.4f}, 0.5).Start();
}

void BoosterHint::SetBooster(const Shared<const ItemResource>& item) {
    const auto* booster = dynamic_cast<const BoosterItemResource*>(item.get());
    const bool isBox = dynamic_cast<const ChoiceRewardBoxResource*>(item.get()) != nullptr;
    // Other items, and null, leave the hint as it was.
    if (!booster && !isBox) return;
    boosterContainer->SetActive(!isBox);
    choiceBoxContainer->SetActive(isBox);
    (isBox ? choiceBoxIcon : icon)->SetSprite(item->IconSprite());
    if (!booster) return;
    splitTarget->SetActive(booster->type == BoosterAction::Split);
    cloneTarget->SetActive(booster->type == BoosterAction::CloneItem);
    // Reads the two flags set just above, so it must stay last.
    commonTarget->SetActive(!splitTarget->IsSelfActive() && !cloneTarget->IsSelfActive());
}

}  // namespace hearth
