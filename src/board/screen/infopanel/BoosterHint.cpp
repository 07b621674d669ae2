/*
 * Switches the tooltip's picture between a booster with its target and a choice box; any other
 * item, or none, leaves it as it was.
 */
#include "board/screen/infopanel/BoosterHint.h"

#include "data/resources/BoosterItemResource.h"
#include "data/resources/ChoiceRewardBoxResource.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"

namespace hearth {

HEARTHFOLD_COMPONENT(BoosterHint);

void BoosterHint::SetBooster(const Shared<const ItemResource>& item) {
    const auto* booster = dynamic_cast<const BoosterItemResource*>(item.get());
    const bool isBox = dynamic_cast<const ChoiceRewardBoxResource*>(item.get()) != nullptr;
    if (!booster && !isBox) return;
    boosterContainer->SetActive(!isBox);
    choiceBoxContainer->SetActive(isBox);
    (isBox ? choiceBoxIcon : icon)->SetSprite(item->IconSprite());
    if (!booster) return;
    splitTarget->SetActive(booster->type == BoosterAction::Split);
    cloneTarget->SetActive(booster->type == BoosterAction::CloneItem);
    // Every type other than Split and CloneItem gets the common target, so exactly one of the
    // three is on.
    commonTarget->SetActive(!splitTarget->IsSelfActive() && !cloneTarget->IsSelfActive());
}

}  // namespace hearth
