/*
 * Turns two requests close together into quitting, with a flag in GameRegister that a timer clears
 * again.
 */
#include "ui/popups/ExitConfirmation.h"

#include "core/GameRegister.h"
#include "core/LocalizedText.h"
#include "core/Wait.h"
#include "engine/system/Device.h"
#include "notices/PopupMessage.h"

namespace hearth {

namespace {

// Used for the message and for the timer, so the hint stands as long as a second press counts.
constexpr double SecondsToPressAgain = 2;

struct ExitState {
    bool isWaitingForSecondPress = false;
};

}  // namespace

void ExitConfirmation::RequestExit() {
    ExitState& state = GameRegister::Get<ExitState>();
    // Requests at 0 and 1.5 seconds quit; with requests at 0 and 3 seconds, the second only shows
    // the hint again.
    if (state.isWaitingForSecondPress) {
        Quit();
        return;
    }
    GameRegister::Get<PopupMessage>().ShowFixed(LocalizedText::Localize("OnExitDescription"), PopupTextColors::White,
                                                SecondsToPressAgain);
    state.isWaitingForSecondPress = true;
    Wait::ForSeconds(SecondsToPressAgain, [&state] { state.isWaitingForSecondPress = false; });
}

void ExitConfirmation::Quit() {
    Device::Get().Quit();
}

}  // namespace hearth
