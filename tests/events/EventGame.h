#pragma once

#include "core/Ticker.h"
#include "data/model/GameBoardParams.h"
#include "events/rules/EventAwards.h"
#include "events/rules/GameEventService.h"
#include "events/screen/EventWays.h"
#include "notices/LoadingOverlay.h"
#include "protocol/record/ProfileRecords.h"
#include "tests/board/OnlineGame.h"
#include "tests/server/TestTables.h"
#include "ui/hud/TopMenu.h"

namespace hearth {

inline constexpr int Fair = 1, BookClub = 2, Lanterns = 3;

// The whole interface beside the real server, during this event. The game goes on with the pace of its own clock, so
// the event ends when the test has waited long enough.
struct EventGame : OnlineGame {
    explicit EventGame(int boardId) : boardId(boardId) {
        server.reset();
        LeaveOneEvent(tables, boardId);
        server.emplace(LocalServer::Options{.content = tables, .data = folder.path / "players", .seed = 1});
        GameRegister::Get<Ticker>().Add(events);
        LogInAgain();
        GameRegister::Get<EventWays>().Init();
        OpenBoard();
    }

    void LogInAgain() {
        bool isDone = false;
        sync.Resync({[&](const InitialSyncResponse&) { isDone = true; }});
        while (!isDone) Run(0.1);
    }
    // As if they had been played for, on whichever board that is.
    void GainPoints(int points) {
        const bool isRace = Event()->type == GameBoardType::BoardLess;
        for (int i = 0; i < (isRace ? points : 1); ++i) {
            if (isRace)
                events.AddBoardLessEventPoints();
            else
                EventTrack::AddPoints(*Event(), points);
            sync.RecordAction(
                {.action = MergeActionType::Merge,
                 .balance = {{.assetKind = isRace ? AssetKind::EVENT_CURRENCY : AssetKind::GameBoardEvent_BpExperience,
                              .count = isRace ? 1 : points}}});
        }
    }
    // The player's own board of the event; after each answer it is another one.
    Shared<GameBoardParams> Event() const {
        for (const Shared<GameBoardParams>& board : player.gameBoards)
            if (board->boardId == boardId) return board;
        return nullptr;
    }
    bool IsTaken(int level, bool isPaid = false) const { return EventTrack::IsTaken(*Event(), level, isPaid); }
    // Nothing takes the player's taps, and the counters show what there is.
    void ExpectAtRest() {
        Run(5);
        EXPECT_FALSE(GameRegister::Get<LoadingOverlay>().IsShown());
        EXPECT_FALSE(menu->screener->IsActive());
        EXPECT_EQ(menu->topMenu->stars->GetText(), std::to_string(player.Stars()));
        EXPECT_EQ(menu->topMenu->credits->GetText(), std::to_string(player.Credits()));
        EXPECT_EQ(menu->topMenu->currentEnergyText->GetText(), std::to_string(player.Energy()));
    }

    const int boardId;
    GameEventService& events = GameRegister::Get<GameEventService>();
};

}  // namespace hearth
