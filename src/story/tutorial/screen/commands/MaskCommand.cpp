/*
 * Keeps a hole in the tutorial's dark mask over whatever the hole function returns. Begin starts a
 * delay, after which isShown_ takes over the last ready answer; from then on each CheckReady whose
 * condition holds asks for the hole again and places it. The hole therefore follows moving things
 * only as long as IsReady is being called, and Finish ends that by clearing isShown_.
 */
#include "story/tutorial/screen/commands/MaskCommand.h"

#include "core/Wait.h"
#include "story/tutorial/screen/view/TutorialAuxiliaryRect.h"
#include "story/tutorial/screen/view/TutorialView.h"

namespace hearth {

namespace {

// So far that a hole around both would light up too much of what lies between them.
bool AreTwoApart(const MaskHole& hole) {
    // Two boxes of 100 by 100 have 20000 together, so the limit is 32000: side by side with a gap
    // of 100 their bounds are 30000 and they share a hole, with a gap of 200 they are 40000 and
    // get one each.
    constexpr float TooMuch = 1.6f;
    const auto area = [](const Box& box) { return box.size.x * box.size.y; };
    return hole.boxes.size() == 2 && area(hole.Bounds()) > TooMuch * (area(hole.boxes[0]) + area(hole.boxes[1]));
}

}  // namespace

bool MaskCommand::CheckReady() {
    if (!condition_()) return false;
    if (isShown_) PlaceHole();
    return true;
}

void MaskCommand::Begin() {
    if (settings_.ResetMove) Owner.tutorialView->invertMask->MaskMoveTweenReset();
    // LastReady is read when the delay ends, not when it starts.
    Wait::ForSeconds(settings_.Delay, {&Owner, [this] { isShown_ = LastReady; }});
}

void MaskCommand::PlaceHole() {
    MaskHole hole = hole_();
    if (hole.boxes.empty()) return;
    const InvertMaskShape shape = hole.shape.value_or(settings_.Shape);
    InvertMask& mask = *Owner.tutorialView->invertMask;
    const bool areTwo = shape == InvertMaskShape::Rect && AreTwoApart(hole);
    // Set on every call, so that a second hole from an earlier placement doesn't stay when one is
    // enough.
    mask.SetOtherHole(areTwo ? hole.boxes.back() : Box());
    if (areTwo) hole.boxes.pop_back();
    TutorialAuxiliaryRect& place = *Owner.tutorialView->auxiliaryRect;
    place.Enclose(hole.Bounds(), shape);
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
