/*
 * Starts the finger's tap or drag in the tutorial's view when a command begins, and stops the same
 * one when it finishes.
 */
#include "story/tutorial/screen/commands/FingerCommand.h"

#include "story/tutorial/screen/view/TutorialView.h"
#include "ui/hud/HudVisibility.h"

namespace hearth {

void FingerCommand::Begin() {
    const Targets targets = main_.GetTargets();
    if (targets.empty()) return;
    isDrag_ = targets.size() > 1;
    if (isDrag_) return Owner.tutorialView->StartMerge(targets[0], targets[1], settings_.rotation);
    Vector2 shift;
    // The shift is measured from the middle: an offset of 0.25, 0.25 on a target of 200 by 100
    // gives 50 to the right and 25 down.
    if (settings_.offset)
        shift = HudVisibility::GetWorldRect(targets[0]->Rect()).size *
                Vector2(0.5f - settings_.offset->x, settings_.offset->y - 0.5f);
    Owner.tutorialView->StartTap(targets[0], shift, settings_.rotation);
}

void FingerCommand::Finish(bool) {
    // Goes by what Begin chose, since the targets may have changed in number meanwhile.
    isDrag_ ? Owner.tutorialView->StopMerge() : Owner.tutorialView->StopTap();
}

void MarkerFingerCommand::Begin() {
    if (const std::optional<Vector2> place = place_()) Owner.tutorialView->StartTapMarker(*place, settings_.rotation);
}

void MarkerFingerCommand::Finish(bool) {
    Owner.tutorialView->StopTapMarker();
}

}  // namespace hearth
