/*
 * Plays the piggy bank in the running game against a test server: orders handed in fill it, a
 * purchase turns its content into credits, and its card flies along the order strip to be fed. The
 * fixture changes the server's rules, logs in again and lays out the board, but the bank appears
 * only after ReachLevel2 has claimed the level. Tests that look at the flight call CompleteClick
 * and step through time in small pieces, while HandIn waits until all is over. The last two tests
 * do without the server and set the bank in the profile directly.
 */
#include "board/screen/level/LevelUpBox.h"
#include "core/LocalizedText.h"
#include "data/sync/Session.h"
#include "economy/rules/PiggyBankController.h"
#include "economy/screen/piggybank/PiggyBankPopup.h"
#include "economy/screen/piggybank/PiggyBankTaskCell.h"
#include "engine/ui/Button.h"
#include "engine/ui/RectMask.h"
#include "protocol/record/ProfileRecords.h"
#include "tests/board/OnlineGame.h"
#include "tests/server/TestTables.h"

namespace hearth {
namespace {

// CardOf finds an order's card by these numbers.
constexpr int Tools2 = 1, Tools3 = 2, TwoOfTools2 = 3;  // orders

// Each order gives four crystals; it opens from eight on, and holds eleven.
struct PiggyBank : OnlineGame {
    explicit PiggyBank(Vector2 screen = {1080, 1920}) : OnlineGame(screen) {
        // The tables have to be changed while the server is being opened again, before the login
        // below. The level stands both in the bank's rule and in the game's parameters, and both
        // must say 2.
        OpenServerAgain([this] {
            ReplaceFile(tables / "rules/piggyBank.json", R"({"fromLevel": 2, "minBorder": 8, "maxBorder": 11,
                "byOrder": 4, "paymentId": "hearthfold.piggy.bank.1"})");
            ChangeTable(tables, "configs/parameters.json", "\"piggyBank.unlock.level\": \"4\"",
                        "\"piggyBank.unlock.level\": \"2\"");
        });
        // The bank is started before the login, so that it is ready when the profile arrives.
        bank.Init();
        LogInAgain();
        // The board gets what the three orders take, so tests can hand them in without making
        // anything first.
        for (const std::size_t cell : {24u, 25u, 26u}) Put(player.mergeGrid, cell, "TOOLS_2");
        Put(player.mergeGrid, 31, "TOOLS_3");
        // Enough for level 2, but the level counts only once it is claimed in its window; until
        // then the bank is not on the card.
        GainExperience(100);
        OpenBoard();
    }
    void ReachLevel2() {
        Windows::Find<LevelUpBox>()->Show();
        Run(1);
        TapOn("LevelUpBox/Panel/LevelUp");
        Run(5);
        Windows::Find<LevelUpBox>()->HandleCancelClick();
        Run(1);
    }
    // So wide an order leaves only the next one in sight.
    void PushBeyondTheEdge() {
        // 1100 is more than the 1080 of the default screen's width.
        RectTransform& order = CardOf(Tools3)->Object().Rect();
        order.SetSize({1100, order.Height()});
        Run(0.1);
    }
    // The 8 seconds cover the card's flight and the counting, so the new amount can be read right
    // afterwards.
    void HandIn(int order) {
        CardOf(order)->CompleteClick();
        Run(8);
    }
    bool IsOnCard() const { return card->IsActiveAndEnabled(); }
    std::string OnCard() const { return card->progressTmp->GetText(); }

    // These are looked up before the constructor's body runs and are used after the new login, so
    // they rely on the login keeping the same objects.
    PiggyBankController& bank = GameRegister::Get<PiggyBankController>();
    PiggyBankPopup& popup = *Windows::Find<PiggyBankPopup>();
    Ref<PiggyBankTaskCell> card = strip.piggyBankTaskCell.As<PiggyBankTaskCell>();
};

TEST(PiggyBank, FillsByOrdersAndIsEmptied) {
    PiggyBank game;
    EXPECT_FALSE(game.IsOnCard());
    game.ReachLevel2();
    EXPECT_TRUE(game.IsOnCard());
    EXPECT_EQ(game.OnCard(), "0/11");

    game.HandIn(Tools2);
    EXPECT_EQ(game.OnCard(), "4/11");
    game.popup.Show();
    game.Run(2);
    EXPECT_EQ(game.popup.description->GetText(), LocalizedText::Localize("PiggyBankNotEnoughHint", "8"));
    // Below the lower border a click buys nothing and closes the window. It also stays closed at
    // 8, when the bank can already be bought: only a full one opens it.
    game.popup.OnClick();
    game.HandIn(Tools3);
    EXPECT_EQ(game.OnCard(), "8/11");
    EXPECT_FALSE(game.popup.IsActiveAndEnabled());

    // The third order would make 12, but the amount stops at the upper border of 11.
    game.HandIn(TwoOfTools2);
    EXPECT_EQ(game.OnCard(), "11/11");
    EXPECT_TRUE(game.popup.IsActiveAndEnabled()) << "it is full";
    game.popup.Hide();
    game.Run(1);
    // The window opened by itself a moment ago, and that used up the news for this filling.
    EXPECT_FALSE(PiggyBankPopup::ShowIfFull()) << "the player knows it";

    const int credits = game.player.Credits();
    game.card->OnClick();
    game.Run(2);
    game.TapOn("PiggyBankPopup/Panel/Take");
    // The second tap follows at once and must not buy again: the credits rise by 11, not 22.
    game.TapOn("PiggyBankPopup/Panel/Take");
    game.Run(1);
    game.TapOn("Ok");  // it is a test purchase
    game.Run(5);
    EXPECT_EQ(game.player.Credits(), credits + 11);
    EXPECT_EQ(game.OnCard(), "0/11");
    game.ExpectAtRest();
}

TEST(PiggyBank, IsAtHomeAgainWhenTheBoardWasLeftMeanwhile) {
    PiggyBank game;
    game.ReachLevel2();
    game.PushBeyondTheEdge();
    // HandIn would wait until the flight is over, and this test needs its middle.
    game.CardOf(Tools2)->CompleteClick();
    SceneObject& card = game.card->movementContainer->Object();
    // While it flies, the container hangs elsewhere than under its card. The loop waits up to 4
    // seconds for it to leave, and the assertion after it makes sure that the board is really left
    // in mid-flight.
    for (int moment = 0; moment < 40 && card.IsBelow(game.card->Object()); ++moment) game.Run(0.1);
    ASSERT_FALSE(card.IsBelow(game.card->Object()));
    game.window.InstantHide();
    game.Run(1);
    game.OpenBoard();
    game.Run(3);
    EXPECT_TRUE(card.IsBelow(game.card->Object()));
    // In flight the container lets taps through to what lies beneath. If that were not undone, the
    // card could no longer be clicked at home.
    EXPECT_TRUE(card.Get<CanvasGroup>()->BlocksPointer());
}

// It comes to the edge of the strip to be fed, and lies over them there.
TEST(PiggyBank, IsNotInTheWayOfTheNextOrder) {
    // Two moments of the stay at the edge, counted from when the container has left its card.
    for (const double wait : {1.5, 2.5}) {
        SCOPED_TRACE(wait);
        PiggyBank game;
        game.ReachLevel2();
        game.PushBeyondTheEdge();
        game.CardOf(Tools2)->CompleteClick();
        const RectTransform& card = *game.card->movementContainer;
        for (int moment = 0; moment < 40 && card.Object().IsBelow(game.card->Object()); ++moment) game.Run(0.1);
        game.Run(wait);
        const Vector2 button = game.CardOf(TwoOfTools2)->completeBtn->GetTransform().Position().Flat();
        // Without this the tap would prove nothing, since the button might lie free.
        ASSERT_TRUE(card.ContainsWorldPoint(button));
        // A tap by position lets the pointer find its own target, which CompleteClick would skip.
        // If the bank took it, its window would open and the order would stay.
        game.Tap(button);
        game.Run(8);
        EXPECT_FALSE(game.popup.IsActiveAndEnabled());
        EXPECT_FALSE(game.CardOf(TwoOfTools2)) << "it is handed in";
    }
}

// Many small sums over each other can't be read.
TEST(PiggyBank, SaysOnceHowMuchCame) {
    for (const Vector2 screen : {Vector2{1080, 1920}, Vector2{1920, 1080}}) {
        PiggyBank game(screen);
        game.ReachLevel2();
        game.PushBeyondTheEdge();
        game.CardOf(Tools2)->CompleteClick();
        std::size_t most = 0;
        std::string said;
        // 80 steps of 0.1 seconds make 8 seconds, as long as HandIn waits.
        for (int moment = 0; moment < 80; ++moment) {
            game.Run(0.1);
            // The container must stay inside a mask even while it is away from its card.
            EXPECT_TRUE(game.card->movementContainer->Object().GetAbove<RectMask>())
                << "it would be seen beside the board";
            const auto& labels = game.card->pool->ActiveObjects();
            most = std::max(most, labels.size());
            if (labels.empty()) continue;
            const float edge = HudVisibility::GetWorldRect(game.strip.Rect()).Max().x;
            // Nothing has been said yet when the first label appears, so this is checked at that
            // moment alone: the card must then be within the strip's right edge.
            if (said.empty())
                EXPECT_LT(HudVisibility::GetWorldRect(*game.card->movementContainer).Max().x, edge)
                    << "fed out of sight";
            said = labels[0]->GetBelow<Text>()->GetText();
            EXPECT_LT(labels[0]->GetTransform().Position().x, edge) << "beside the board";
        }
        // This fails with 0 if no label ever came, as well as with 2 if they overlapped.
        EXPECT_EQ(most, 1u);
        EXPECT_EQ(said, "+4");
    }
}

TEST(PiggyBank, SaysThatItNeedsTheServer) {
    PiggyBank game;
    // 9 is above the lower border of 8, so the button tries to buy and gets as far as needing the
    // server.
    game.player.piggyBank = MakeShared(PiggyBankStructure{
        .maxBorder = 11, .minBorder = 8, .currentAmount = 9, .paymentId = "hearthfold.piggy.bank.1"});
    game.player.SetLevel(2);
    game.popup.Show();
    game.Run(2);
    // The connection is lost only after the window is open, so it is the purchase that meets it.
    ScriptedDevice::Use().isOnline = false;
    game.TapOn("PiggyBankPopup/Panel/Take");
    game.Run(0.5);
    EXPECT_EQ(game.TextOf("Toasts"), LocalizedText::Localize("InternetConnectionRequired"));
}

TEST(PiggyBank, LeadsToTheBoardAndLeavesTheHomeInOrder) {
    PiggyBank game;
    game.ReachLevel2();
    GameSettings::IsVisibleMeta = true;
    game.window.Hide(MergeMenu::HideOptions{});
    game.Run(1);
    game.popup.Show();
    game.Run(2);
    EXPECT_FALSE(game.menu->MainMenuButtonsController.IsTopVisible());
    // The bank is empty, so the click leads to the board. The top of the menu, hidden while the
    // window was open, must come back on this way out too.
    game.popup.OnClick();
    game.Run(2);
    EXPECT_TRUE(Windows::IsOpen<MergeMenu>());
    EXPECT_TRUE(game.menu->MainMenuButtonsController.IsTopVisible());
}

// A window at each start would be a bill.
TEST(PiggyBank, IsNewsOnceForEachTimeThatItIsFull) {
    const TestFolder folder;
    const KeptSettings settings;
    GameSettings::PiggyBankUnlockLevel = 1;
    // Plays one start of the program. Each call has an engine of its own but the folder is shared,
    // so what the bank remembers between calls must outlast the engine.
    const auto isNewsInTheNextRun = [](int amount) {
        TestEngine engine;
        PiggyBankController& bank = GameRegister::Get<PiggyBankController>();
        bank.Init();
        Session& session = GameRegister::Get<Session>();
        session.OnProfileUpdated(true, true);  // the server's settings come before its profile
        GameRegister::Get<PlayerProfile>().piggyBank =
            MakeShared(PiggyBankStructure{.maxBorder = 300, .currentAmount = amount});
        // This second update is the one that lets the bank see the amount set above.
        session.OnProfileUpdated(true, true);
        return bank.TakeFullNews();
    };
    EXPECT_TRUE(isNewsInTheNextRun(300));
    EXPECT_FALSE(isNewsInTheNextRun(300));
    // 4 of 300 is no news, but it ends the former filling, so the next 300 counts as a new one.
    EXPECT_FALSE(isNewsInTheNextRun(4));
    EXPECT_TRUE(isNewsInTheNextRun(300));
}

TEST(PiggyBank, ShowsSomethingAsSoonAsThereIsSomething) {
    TestEngine engine;
    // The upper border goes through the profile because BarWidth is given only the amount, the
    // full width and the least width.
    const auto widthOf = [](int amount, int maximum) {
        GameRegister::Get<PlayerProfile>().piggyBank =
            MakeShared(PiggyBankStructure{.maxBorder = maximum, .currentAmount = amount});
        return PiggyBankPopup::BarWidth(amount, 1066, 64);
    };
    EXPECT_EQ(widthOf(0, 300), 0);
    // 5 of 300 would be about 18 of 1066, so the least width of 64 is used; 150 of 300 is exactly
    // half, 533. An empty bank gets 0 and not the least width, and an upper border of 0 must not
    // be divided by.
    EXPECT_EQ(widthOf(5, 300), 64);
    EXPECT_EQ(widthOf(150, 300), 533);
    EXPECT_EQ(widthOf(5, 0), 0);
}

}  // namespace
}  // namespace hearth
