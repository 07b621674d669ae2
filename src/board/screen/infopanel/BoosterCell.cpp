/*
 * Shows how much of a boost is left, hides itself at 0 and can make the number jump when it
 * changes.
 */
#include "board/screen/infopanel/BoosterCell.h"

#include "engine/base/Text.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/TransformTweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace hearth {

HEARTHFOLD_COMPONENT(BoosterCell);

void BoosterCell::SetValue(int count, bool isAnimated) {
    Object().SetActive(count > 0);
    // The label itself remembers the last count; text that is no number counts as 0.
    const int before = ParseInt(label->GetText()).value_or(0);
    if (before == count) return;
    label->SetText(std::to_string(count));
    Tweens::Get().Stop(label->GetTransform());
    label->GetTransform().SetLocalScale(1);
    if (isAnimated) PunchScale(label->GetTransform(), {0.4f, 0.4f, 0.4f}, 0.5).Start();
}

}  // namespace hearth
