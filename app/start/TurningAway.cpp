#include "app/start/TurningAway.h"

#include <utility>

#include "board/rules/BoardScreen.h"
#include "core/GameRegister.h"
#include "data/sync/ProgressSyncService.h"
#include "engine/base/Clock.h"
#include "engine/system/Application.h"
#include "engine/ui/Input.h"

namespace hearth {

namespace {

constexpr double TimeToTurnAway = 3, TimeToPlayElsewhere = 15;  // seconds without a touch

}  // namespace

TurningAway::TurningAway() : lastTouch_(Clock::Get().RealTime()) {
    // Also for the window that is put away: it loses the focus, too.
    Application& application = Application::Get();
    for (Event<>* turning : {&application.FocusLost, &application.FocusGained})
        turning->Add([] { GameRegister::Get<ProgressSyncService>().AskForNews(); });
}

void TurningAway::Tick(float) {
    const double now = Clock::Get().RealTime(), pause = now - lastTouch_;
    ProgressSyncService& sync = GameRegister::Get<ProgressSyncService>();
    if (pause >= TimeToTurnAway && !std::exchange(isPause_, true)) wantsNews_ |= sync.HasPendingSync();
    if (Input::Get().IsPointerDown()) {
        wantsNews_ |= pause >= TimeToPlayElsewhere;
        isPause_ = false;
        lastTouch_ = now;
    }
    // What the server has heard of can't be taken back any more.
    if (!wantsNews_ || GameRegister::Get<BoardScreen>().PendingSaleCell() >= 0) return;
    wantsNews_ = false;
    sync.AskForNews();
}

}  // namespace hearth
