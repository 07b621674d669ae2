#pragma once

#include "core/Ticker.h"
#include "core/pools/ObjectPool.h"
#include "data/model/GameBoardParams.h"
#include "events/rules/EventAwards.h"
#include "events/rules/GameEventService.h"
#include "events/screen/EventWays.h"
#include "protocol/record/ProfileRecords.h"
#include "tests/board/OnlineGame.h"
#include "tests/server/TestTables.h"
#include "ui/helpers/GuiConfigsInfo.h"

namespace hearth {

inline constexpr int Fair = 1, BookClub = 2, Lanterns = 3;

// The whole interface beside the real server, during this event. The game goes on with the pace of its own clock, so
// the event ends when the test has waited long enough.
struct EventGame : OnlineGame {
    explicit EventGame(int boardId) : boardId(boardId) {
        OpenServerAgain([=, this] {
            LeaveOneEvent(tables, boardId);
            WriteLevels();
        });
        GameRegister::Get<Ticker>().Add(events);
        LogInAgain();
        GameRegister::Get<EventWays>().Init();
        OpenBoard();
    }

    // They need 10, 20, 30 points and so on, and beyond the last one 40. The club's need 40, 60 and 80.
    void WriteLevels() {
        std::string track;
        for (int level = 1; level <= 12; ++level)
            track += R"({"level": )" + std::to_string(level) + R"(, "experience": )" + std::to_string(10 * level) +
                     R"(, "rewards": "ENERGY:10", "expensiveRewards": "CREDITS:5"}, )";
        track += R"({"level": -1, "experience": 40, "rewards": "ENERGY:10"})";
        ReplaceFile(tables / "configs/gameBoardConfigs.json",
                    R"([{"boardId": 1, "levels": [)" + track + R"(]}, {"boardId": 3, "levels": [)" + track + R"(]},
                        {"boardId": 2, "levels": [{"level": 1, "experience": 40, "rewards": "ENERGY:10"},
                                                  {"level": 2, "experience": 60, "rewards": "CREDITS:2"},
                                                  {"level": 3, "experience": 80, "rewards": "SACK_1"}]}])");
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
    Shared<GameBoardParams> Event() const { return player.FindGameBoard(boardId); }
    bool IsTaken(int level, bool isPaid = false) const { return EventTrack::IsTaken(*Event(), level, isPaid); }

    // How far from this place the energy sets out that was just given. It scatters a little first.
    float EnergySetsOutFrom(const Transform& origin) {
        const ObjectPool& energy = *GuiConfigsInfo::Instance().Vfx.GetPool("EnergyRotating");
        for (int i = 0; i < 200 && energy.ActiveObjects().empty(); ++i) Run(0.05);
        if (energy.ActiveObjects().empty()) return std::numeric_limits<float>::infinity();
        return (energy.ActiveObjects().front()->GetTransform().Position() - origin.Position()).Flat().Length();
    }

    int boardId;
    GameEventService& events = GameRegister::Get<GameEventService>();
};

}  // namespace hearth
