/*
 * Asks the server for something and plays on while the answer is on its way, to see that nothing
 * made in between is lost. LateServer prepares the board and the player's means, then begins to
 * listen for dropped items and applied profiles, and makes the answers slow only at the end. The
 * test gives each request a fresh game: it asks, taps sixty times, looks for the new items on the
 * board, and looks again after a new login.
 */
#include "board/rules/BoardController.h"
#include "board/screen/choicebox/ChoiceBoxPopup.h"
#include "board/screen/level/LevelUpBox.h"
#include "data/sync/AskServer.h"
#include "economy/rules/PaymentController.h"
#include "engine/ui/Button.h"
#include "protocol/message/ProgressMessages.h"
#include "story/diary/rules/DiaryService.h"
#include "tests/events/EventGame.h"
#include "ui/popups/Windows.h"

namespace hearth {
namespace {

// Each answer takes a second and a half, and the player goes on tapping all the time: there is always a generator that
// isn't empty yet.
struct LateServer : EventGame {
    static constexpr std::size_t Order = 25, Box = 26, Generators[] = {24, 27, 31, 32, 33};

    LateServer() : EventGame(Fair) {
        int& shown = GameRegister::Get<CurrentBoardContext>().BoardId;
        // The fair is the shown board only while the points are gained; what follows is set up
        // with the main board shown.
        shown = Fair;
        GainPoints(10);
        shown = CurrentBoardContext::MainBoardId;
        for (const std::size_t cell : Generators) Put(player.mergeGrid, cell, "TOOL_BOX_4");
        Put(player.mergeGrid, Order, "TOOLS_2");
        Put(player.mergeGrid, Box, "CHOICE_BOX_1");
        GainExperience(500);
        player.AddCredits(100);
        player.AddStars(100);
        player.AddEnergy(100);
        // The same three hundreds that the player was given go into a recorded action, so that the
        // server hears of them too.
        sync.RecordAction({.action = MergeActionType::Sell,
                           .balance = {{.assetKind = AssetKind::CREDITS, .count = 100},
                                       {.assetKind = AssetKind::STARS, .count = 100},
                                       {.assetKind = AssetKind::ENERGY, .count = 100}}});
        strip.Rebuild();
        Run(2);
        GameRegister::Get<BoardController>().OnItemDropped.Add([this](int, int to, const auto&, bool, bool) {
            // A negative place is no cell. Uids are kept and not the items, since they are looked
            // up again after a new login.
            if (to >= 0) made.push_back(player.mergeGrid.at(static_cast<std::size_t>(to))->uid);
        });
        sync.ProfileApplied.Add([this] { isAnswered = true; });
        server->Plan({.kind = Fault::Kind::Delay, .exchange = 0, .seconds = 1.5});
    }
    bool Has(int uid) const {
        return std::ranges::any_of(player.mergeGrid, [&](const auto& item) { return item && item->uid == uid; });
    }

    std::vector<int> made;  // by the player's taps
    bool isAnswered = false;
};

TEST(LateServerTest, WhatIsPlayedWhileAnAnswerIsAwaitedStays) {
    const std::pair<const char*, void (*)(LateServer&)> requests[] = {
        {"an order", [](LateServer& game) { game.CardOf(1)->CompleteClick(); }},
        {"an award of the pass",
         [](LateServer&) { GameRegister::Get<EventAwards>().Claim({Fair, 1, false}, nullptr, nullptr); }},
        {"a choice box",
         [](LateServer& game) { Windows::Find<ChoiceBoxPopup>()->Show(game.player.mergeGrid[LateServer::Box]); }},
        {"a purchase",
         [](LateServer&) { GameRegister::Get<PaymentController>().ReceiveFree("daily.deal.gift", nullptr, nullptr); }},
        {"a photo",
         [](LateServer& game) {
             GameRegister::Get<DiaryService>();
             const auto repair = MakeShared<CompleteQuestRequest>();
             repair->questId = 1001;
             AskServer<CompleteQuestResponse>(
                 repair, [&](const auto& response) { game.sync.ApplyProfile(*response.profile, true); }, nullptr);
             game.Run(5);
             // The profile of the repair has set this during the 5 seconds above, and only what
             // comes after MarkRead should count.
             game.isAnswered = false;
             GameRegister::Get<DiaryService>().MarkRead({1001, DiaryEvent::quest_complete}, nullptr, nullptr);
         }},
        {"a level",
         [](LateServer&) {
             Windows::Find<LevelUpBox>()->Show();
             Windows::Find<LevelUpBox>()->HandleLevelUpClick();
             // Hidden at once, so that the taps reach the board while the new level is awaited.
             Windows::Find<LevelUpBox>()->Hide();
         }},
    };
    for (const auto& [what, ask] : requests) {
        SCOPED_TRACE(what);
        LateServer game;
        ask(game);
        for (std::size_t i = 0; i < 60; ++i) {
            // Each of the five cells gets twelve taps in turn: i from 0 to 11 gives cell 24, 12 to
            // 23 gives 27. With 0.1 seconds after each, the sixty taps take 6 seconds, and an
            // answer after 1.5 falls at about the fifteenth.
            game.Tap(
                game.window.SlotPosition(LateServer::Generators[i * std::size(LateServer::Generators) / 60]).Flat());
            if (Windows::IsOpen<ChoiceBoxPopup>() || Windows::IsOpen<LevelUpBox>()) game.Back();
            game.Run(0.1);
        }
        EXPECT_TRUE(game.isAnswered && !game.made.empty());
        // What is lost leaves its number to the next one.
        std::ranges::sort(game.made);
        // Once sorted, equal uids would stand side by side, so finding no such pair shows that
        // none was given twice.
        EXPECT_EQ(std::ranges::adjacent_find(game.made), game.made.end());
        for (const int uid : game.made) EXPECT_TRUE(game.Has(uid)) << uid;
        game.Run(70);  // the game tells by itself what was played
        game.LogInAgain();
        for (const int uid : game.made) EXPECT_TRUE(game.Has(uid)) << uid << " on the server";
    }
}

}  // namespace
}  // namespace hearth
