/*
 * Plays the album of collected items against the real server. The fixture puts items on the board
 * and syncs so that the server notes them, then the tests tap the awards in the popup as a player
 * would. What still waits is read from the collections' model, the badges and the credits, and
 * these have to agree. A login loads the states anew from its answer, so logging in again shows
 * whether the server agrees with what the client believes.
 */
#include "board/rules/BoardController.h"
#include "board/screen/info/FamilyBoxChainCell.h"
#include "board/screen/info/FamilyChainLayout.h"
#include "events/rules/FamilyCollectionService.h"
#include "events/screen/collections/CollectionTaskCell.h"
#include "events/screen/collections/FamilyCellsPanel.h"
#include "events/screen/collections/FamilyCollectionArea.h"
#include "events/screen/collections/FamilyCollectionPopup.h"
#include "events/screen/collections/FamilyReward.h"
#include "story/diary/screen/DiaryTabPanel.h"
#include "story/diary/screen/TabButton.h"
#include "tests/board/OnlineGame.h"
#include "ui/widgets/NotificationLabel.h"
#include "ui/widgets/QuestRewardTooltip.h"

namespace hearth {
namespace {

// The collections with the real server. An award for each item is a crystal, for all paint ten.
struct Album : OnlineGame {
    Album() {
        // The service is set up and ticking before the login, whose answer is put into it. The
        // board is opened last, when the states are known.
        collections.Init();
        GameRegister::Get<Ticker>().Add(collections);
        LogInAgain();
        OpenBoard();
    }
    void LogInAgain() {
        // The answer comes later and writes to this local through a reference, so the method must
        // not return before the flag is set. Until then the loop lets the game run on.
        bool isDone = false;
        sync.Resync({[&](const InitialSyncResponse& response) {
            collections.SetCollectionStates(response.enterAccount->familyAwards);
            isDone = true;
        }});
        while (!isDone) Run(0.1);
    }
    // Puts PAINT_1 up to the given level on cell 30, with a sync after each one, so that the
    // server sees it before the next takes the same cell. A second call begins at level 1 again
    // and repeats what is known.
    void Discover(int levels) {
        for (int level = 1; level <= levels; ++level) {
            Put(player.mergeGrid, 30, "PAINT_" + std::to_string(level));
            sync.SyncNow();
            Run(0.5);
        }
    }
    void Open() {
        popup.Show();
        Run(1);
    }
    // The panel is found by its place, the second one below the popup, so these tests depend on
    // the order of the families.
    FamilyCellsPanel& Paint() const { return *popup.Object().GetAllBelow<FamilyCellsPanel>().at(1); }
    FamilyBoxChainCell& Cell(std::size_t ix) const { return *Paint().itemsChain->Cells.at(ix); }
    void TapOnPart(const Component& part) { Tap(part.GetTransform().Position().Flat()); }
    // An empty text stands for a hidden badge, whatever its label still holds.
    std::string Badge(const Ref<NotificationLabel>& badge) const {
        return badge->Object().IsSelfActive() ? badge->labelText->GetText() : "";
    }

    FamilyCollectionService& collections = GameRegister::Get<FamilyCollectionService>();
    FamilyCollectionPopup& popup = *Windows::Find<FamilyCollectionPopup>();
};

TEST(Album, ANewItemBringsItsBadgeWithinSeconds) {
    Album game;
    BoardController& board = GameRegister::Get<BoardController>();
    // The pair is written straight into the grid. It is the merge that makes a new item, and the
    // badge has to follow by itself, as no sync is asked for here.
    for (const std::size_t cell : {30u, 31u}) game.player.mergeGrid[cell] = SampleBoard::Make("TOOLS_1");
    board.DropOnCell(30, true, 31);
    game.Run(2);
    EXPECT_EQ(game.Badge(game.menu->notificationLabel), "1");
    // Another tab is shown first, so that the click on the menu's cell has to switch to the
    // collections itself.
    game.popup.tabsContainer->SetShowedTab(*game.popup.Object().GetAllBelow<DiaryTabPanel>(true).at(0));
    game.menu->Object().GetBelow<CollectionTaskCell>()->OnClick();  // after the orders
    game.Run(1);
    EXPECT_TRUE(game.popup.familyCollectionArea->IsActiveAndEnabled()) << "though the photos were seen last";
    EXPECT_EQ(game.Badge(game.popup.collectionNotification), "1");
    // What the server tells only now is seen at once.
    game.Discover(2);
    EXPECT_EQ(game.Paint().progressBarTmp->GetText(), "2/6");
    EXPECT_TRUE(game.Cell(1).collectionContainer->IsActive());
}

TEST(Album, GivesTheAwardsOfItemsAndFamilies) {
    Album game;
    const int credits = game.player.Credits();
    game.Discover(5);
    game.Open();
    EXPECT_EQ(game.Paint().progressBarTmp->GetText(), "5/6");
    game.TapOnPart(*game.Paint().familyReward);
    game.Run(1);
    EXPECT_TRUE(game.Paint().familyReward->tooltip->IsActiveAndEnabled()) << "it tells what is in it";
    game.Back();
    game.Run(1);

    game.Discover(6);
    game.Open();
    for (std::size_t i = 0; i < 6; ++i) {
        // The second tap follows with no time between, while the first is still being handled.
        for (int taps = 0; taps < 2; ++taps) game.TapOnPart(*game.Cell(i).cell);
        game.Run(0.5);
        EXPECT_TRUE(game.Cell(i).icon->IsActiveAndEnabled()) << i;
    }
    for (int taps = 0; taps < 2; ++taps) game.TapOnPart(*game.Paint().familyReward);
    game.Run(0.5);
    game.Back();
    game.Run(0.5);
    EXPECT_TRUE(game.popup.IsActiveAndEnabled()) << "the chest is just opening";
    game.ExpectAtRest();
    // Six items at 1 each and the family at 10 make 16, although each was tapped twice.
    EXPECT_EQ(game.player.Credits(), credits + 6 + 10);
    EXPECT_TRUE(game.Paint().familyReward->done->IsActiveAndEnabled());
    EXPECT_EQ(game.Badge(game.popup.collectionNotification), "");
    EXPECT_EQ(game.Badge(game.menu->notificationLabel), "");
    game.LogInAgain();
    EXPECT_EQ(game.player.Credits(), credits + 16);
    EXPECT_EQ(game.collections.Model().CountAllAwards(), 0);
}

// Whatever goes wrong, the player can go on, and each award comes once.
TEST(Album, AnAwardIsNeitherLostNorDoubled) {
    for (const Fault::Kind kind : {Fault::Kind::Fail, Fault::Kind::Drop, Fault::Kind::LoseAnswer, Fault::Kind::Repeat})
        for (const bool isForFamily : {false, true}) {
            SCOPED_TRACE(std::string(EnumName(kind)) + (isForFamily ? " family" : " item"));
            Album game;
            game.Discover(6);
            const int credits = game.player.Credits(), waiting = game.collections.Model().CountAllAwards();
            const auto take = [&] {
                game.Open();
                if (isForFamily)
                    game.TapOnPart(*game.Paint().familyReward);
                else
                    game.TapOnPart(*game.Cell(0).cell);
                game.Run(40);  // the connection is found again
                while (TestShell::Find("Ok")) game.TapOn("Ok"), game.Run(1);
                game.Back();
                game.Run(1);
                EXPECT_FALSE(game.popup.IsActiveAndEnabled());
            };
            // The fault is planned after the items are discovered, so that it meets the taking of
            // the award.
            game.server->Plan({.kind = kind});
            take();
            // If the fault kept the award from being taken, it must still be there for a second
            // try.
            if (game.collections.Model().CountAllAwards() == waiting) take();
            EXPECT_EQ(game.collections.Model().CountAllAwards(), waiting - 1);
            EXPECT_EQ(game.player.Credits(), credits + (isForFamily ? 10 : 1));
            game.ExpectAtRest();
        }
}

}  // namespace
}  // namespace hearth
