#include "story/tutorial/screen/commands/MaskCommand.h"

#include "core/Wait.h"
#include "story/tutorial/screen/view/TutorialAuxiliaryRect.h"
#include "story/tutorial/screen/view/TutorialView.h"

namespace hearth {

bool MaskCommand::CheckReady() {
    if (!condition_()) return false;
    if (isShown_) PlaceHole();
    return true;
}

void MaskCommand::Begin() {
    if (settings_.ResetMove) Owner.tutorialView->invertMask->MaskMoveTweenReset();
    Wait::ForSeconds(settings_.Delay, {&Owner, [this] { isShown_ = LastReady; }});
}

void MaskCommand::PlaceHole() {
    const MaskHole hole = hole_();
    if (hole.boxes.empty()) return;
    const InvertMaskShape shape = hole.shape.value_or(settings_.Shape);
    TutorialAuxiliaryRect& place = *Owner.tutorialView->auxiliaryRect;
    place.Enclose(hole.boxes, shape);
    InvertMask& mask = *Owner.tutorialView->invertMask;
    mask.UpdateMask(place.Rect(), shape);
    mask.Object().SetActive(true);
    mask.TweenToShadow(settings_.ShadowFadeTime);
}

void MaskCommand::Finish(bool force) {
    isShown_ = false;
    if (!force && !settings_.HideOnFinish) return;
    Owner.tutorialView->invertMask->MaskReset();
    Owner.tutorialView->invertMask->Object().SetActive(false);
}

}  // namespace hearth
