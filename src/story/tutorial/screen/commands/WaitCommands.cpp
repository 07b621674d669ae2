/*
 * Lets a timer or a tap set a flag, which the completion checks in the header read. Nothing resets
 * the flags, so a command stays done.
 */
#include "story/tutorial/screen/commands/WaitCommands.h"

#include "core/Wait.h"
#include "story/tutorial/screen/view/TutorialView.h"

namespace hearth {

void DelayCommand::Begin() {
    Wait::ForSeconds(seconds_, {&Owner, [this] { hasElapsed_ = true; }});
}

void EventWaitCommand::Begin() {
    if (!LastCompleted) Owner.tutorialView->SubscribeToClick({&Owner, [this] { wasTapped_ = true; }});
}

void EventWaitCommand::Finish(bool) {
    Owner.tutorialView->UnsubscribeToClick();
}

}  // namespace hearth
