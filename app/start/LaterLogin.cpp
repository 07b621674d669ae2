#include "app/start/LaterLogin.h"

#include "core/GameRegister.h"
#include "data/sync/ProgressSyncService.h"
#include "data/sync/Session.h"
#include "economy/rules/PaymentController.h"
#include "economy/rules/PopupQueue.h"
#include "engine/base/Clock.h"
#include "engine/ui/Input.h"
#include "net/NetworkMonitor.h"
#include "notices/ShopScreens.h"
#include "protocol/message/SyncMessages.h"
#include "protocol/record/AccountRecords.h"

namespace hearth {

namespace {

constexpr double QuietTime = 4 * 3600, PauseAfterFailure = 10;  // seconds
constexpr double OneTouch = 0.5;  // a second finger that comes so soon, or a second tap, belongs to the first

}  // namespace

LaterLogin::LaterLogin() : lastTouch_(Clock::Get().RealTime()) {
    GameRegister::Get<Session>().LoggedIn.Add([this](const EnterAccountStructure&) { dueAt_.reset(); });
}

void LaterLogin::Tick(float) {
    const double now = Clock::Get().RealTime();
    Input& input = Input::Get();
    if (input.IsPointerDown()) {
        if (now - lastTouch_ >= QuietTime) dueAt_ = wokenAt_ = now;
        lastTouch_ = now;
        // The screen may have been dark: this touch wakes the game, and does nothing else. What lies under it may cost
        // something.
        if (now < wokenAt_ + OneTouch)
            for (const Input::PointerEvent& event : input.PointerEvents()) input.CancelPointer(event.finger);
        return;
    }
    if (dueAt_ && now >= *dueAt_ && IsGoodMoment()) LogIn();
}

// What the player has left open comes first: a window, a scene, the greetings of yesterday. So does what they have paid
// for: the server takes a log-in for a new start of the game, which would have forgotten to ask for it again.
bool LaterLogin::IsGoodMoment() const {
    return GameRegister::Get<Session>().IsProfileReady() && GameRegister::Get<NetworkMonitor>().IsServerReachable() &&
           GameRegister::Get<PopupQueue>().Count() == 0 && !GameRegister::Get<ShopScreens>().IsBusy() &&
           !GameRegister::Get<PaymentController>().HasUnsent();
}

void LaterLogin::LogIn() {
    dueAt_.reset();
    GameRegister::Get<ProgressSyncService>().LogInAgain(
        [](const InitialSyncResponse& response) {
            if (response.enterAccount) GameRegister::Get<Session>().OnLoginResponse(*response.enterAccount);
        },
        [this](ServerResultCode) { dueAt_ = Clock::Get().RealTime() + PauseAfterFailure; });
}

}  // namespace hearth
