#pragma once

#include "core/Ticker.h"
#include "data/model/GameBoardParams.h"
#include "events/rules/EventAwards.h"
#include "events/rules/GameEventService.h"
#include "events/screen/EventWays.h"
#include "protocol/record/ProfileRecords.h"
#include "tests/board/OnlineGame.h"
#include "tests/server/TestTables.h"

namespace hearth {

inline constexpr int Fair = 1, BookClub = 2, Lanterns = 3;

// The whole interface beside the real server, during this event. The game goes on with the pace of its own clock, so
// the event ends when the test has waited long enough.
struct EventGame : OnlineGame {
    explicit EventGame(int boardId) : boardId(boardId) {
        OpenServerAgain([=, this] { LeaveOneEvent(tables, boardId); });
        GameRegister::Get<Ticker>().Add(events);
        LogInAgain();
        GameRegister::Get<EventWays>().Init();
        OpenBoard();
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

    const int boardId;
    GameEventService& events = GameRegister::Get<GameEventService>();
};

}  // namespace hearth
