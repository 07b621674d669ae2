/*
 * Builds a whole game on the shipped tables and lets a test play it against its server. The
 * constructor hands the energy and recharge services to the ticker, so that running the engine
 * also moves their timers, and then initialises recharging and discovery. Ask turns an
 * asynchronous request into a plain call by running frames until the answer is there, and LevelUp
 * is built on it.
 */
#pragma once

#include "board/rules/BoardController.h"
#include "board/rules/BoardScreen.h"
#include "board/rules/ItemDiscoveryService.h"
#include "board/rules/RechargeService.h"
#include "data/model/CurrentBoardContext.h"
#include "data/model/ServerClock.h"
#include "data/resources/ResourceManager.h"
#include "data/sync/AskServer.h"
#include "data/sync/TaskService.h"
#include "economy/rules/EnergyService.h"
#include "protocol/message/ProgressMessages.h"
#include "tests/data/sync/SyncGame.h"

namespace hearth {

// The game as it ships, with its server, up to the board and its timers.
struct ShippedGame : SyncTest {
    ShippedGame() : SyncTest(ShippedTables()) {
        Ticker& ticker = GameRegister::Get<Ticker>();
        ticker.Add(GameRegister::Get<EnergyRegenService>());
        ticker.Add(recharge);
        recharge.Init();
        GameRegister::Get<ItemDiscoveryService>().Init();
    }

    // Of the server, once it knows what was played.
    template <class Response, class Request>
    Response Ask(const Shared<Request>& request) {
        std::optional<Response> answer;
        // The callback writes into a local variable, which is sound because the function does not
        // return before the answer has come.
        AskServer<Response>(request, [&](const Response& response) { answer = response; }, nullptr);
        while (!answer) run.engine.RunFor(0.05, 0.05);
        EXPECT_TRUE(answer->IsOk());
        return *answer;
    }
    // False while experience is missing.
    bool LevelUp() {
        const auto next = resources.GetLevel(profile.Level() + 1);
        // At the last level there is no next one, and that gives false too.
        if (!next || profile.Exp() < next->experience) return false;
        const auto request = MakeShared<LevelUpRequest>();
        request->requestedLevel = next->level;
        const auto response = Ask<LevelUpResponse>(request);
        // The answer must carry both the profile and the tasks, as both are read without a check.
        run.sync.ApplyProfile(*response.profile, true);
        tasks.UpdateActiveTasks(*response.questTasks);
        return true;
    }

    // Members are initialised in the order they are declared, and profile is taken from run, so
    // run has to stay first.
    SyncGame& run = Start();
    PlayerProfile& profile = run.profile;
    ResourceManager& resources = GameRegister::Get<ResourceManager>();
    BoardController& controller = GameRegister::Get<BoardController>();
    RechargeService& recharge = GameRegister::Get<RechargeService>();
    TaskService& tasks = GameRegister::Get<TaskService>();
};

}  // namespace hearth
