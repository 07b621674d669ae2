/*
 * Plays the shop as a player would: a test builds a whole game, taps scene objects by path or
 * position, lets game time pass with Run, and then looks at which windows are open, where the top
 * bar hangs, what the cells say and what the player owns. ShopShell serves the tests that need no
 * server; OnlineGame brings one whose rules can be altered and whose answers can be delayed or
 * lost. Windows, services and templates are reached through global registers, so the game is built
 * before they are asked for. Altered rules take effect in a fixed order: open the server again
 * with the changed table, log in again, then fetch what is needed.
 */
#include "economy/screen/bank/BankMenu.h"

#include <map>

#include "ShopShell.h"
#include "board/screen/rewards/PurchaseRewardsPopup.h"
#include "core/LocalizedText.h"
#include "data/platform/PlatformServices.h"
#include "economy/rules/CatalogService.h"
#include "economy/rules/OfferService.h"
#include "economy/rules/PaymentController.h"
#include "economy/rules/PopupQueue.h"
#include "economy/screen/StorePrices.h"
#include "economy/screen/bank/cells/BundleCellBehaviour.h"
#include "economy/screen/bank/cells/CatalogCells.h"
#include "economy/screen/bank/cells/DiamondsCellBehaviour.h"
#include "economy/screen/bank/sections/FlashSaleSection.h"
#include "economy/screen/energy/EnergyPurchaseCellBehaviour.h"
#include "economy/screen/energy/EnergyPurchaseMenu.h"
#include "economy/screen/offers/InstantOfferPopup.h"
#include "engine/base/Text.h"
#include "engine/ui/Interface.h"
#include "events/screen/collections/FamilyCollectionPopup.h"
#include "hub/InformationPopup.h"
#include "notices/ShopScreens.h"
#include "services/rules/ads/AdvertisingBehaviour.h"
#include "story/diary/screen/TasksBox.h"
#include "tests/board/OnlineGame.h"
#include "tests/engine/system/ScriptedDevice.h"
#include "tests/server/TestServer.h"
#include "tests/server/TestTables.h"
#include "ui/hud/TopMenu.h"
#include "ui/widgets/NotificationLabel.h"

namespace hearth {
namespace {

// Whichever way the player comes in and out, and however quickly: the bank is gone, what was there before is there
// again, and the top bar stands in its place.
TEST(BankTest, WhatWasThereBeforeComesBack) {
    // Three ways in, five ways out and two stays make 30 games. The keys are more than labels for
    // the trace: the expectation further down compares them, so a renamed key has to be renamed
    // there too.
    const std::map<std::string, std::function<void(ShopShell&)>> waysIn{
        {"by the board's button", [](ShopShell& game) { game.TapOn("BottomPanel/Row/Shop"); }},
        {"from home",
         [](ShopShell& game) {
             // The second that passes lets the board go away before the bank opens, so that this
             // way in has the home behind it and not the board.
             game.window.Hide(MergeMenu::HideOptions{});
             game.Run(1);
             game.menu->OpenBank();
         }},
        {"by an offer", [](ShopShell& game) { game.bank.ShowOffer(game.OfferKey("offer.two")); }},
    };
    // The last two ways press again 0.1 s after the first Back, while the bank may still be on its
    // way out. "And in again" has to close it once more, since it ends with the bank expected to
    // be gone.
    const std::map<std::string, std::function<void(ShopShell&)>> waysOut{
        {"by its button", [](ShopShell& game) { game.TapOn("Awning/Close"); }},
        {"by the back key", [](ShopShell& game) { game.Back(); }},
        {"at once", [](ShopShell& game) { game.bank.Hide(nullptr, true); }},
        {"twice", [](ShopShell& game) { game.Back(), game.Run(0.1), game.Back(); }},
        {"and in again",
         [](ShopShell& game) { game.Back(), game.Run(0.1), game.menu->OpenBank(), game.Run(2), game.Back(); }},
    };
    for (const auto& [in, enter] : waysIn) {
        for (const auto& [out, leave] : waysOut) {
            // After 0.25 s the board isn't hidden yet, after 2 s it is. The expected outcome of
            // leaving at once depends on that.
            for (const double stay : {0.25, 2.0}) {
                SCOPED_TRACE(Format("{0}, {1} after {2} s", in, out, stay));
                // A new game for each combination, so that no way out starts from what the last
                // one left behind.
                ShopShell game;
                enter(game);
                game.Run(stay);
                ASSERT_TRUE(game.bank.IsOpen());
                EXPECT_EQ(game.menu->topMenu->Object().Parent(), game.bank.topBarPlace.Get());
                leave(game);
                game.Run(2);
                EXPECT_FALSE(Windows::IsOpen<BankMenu>());
                // What closes it at once leads to the home, if the board was hidden already.
                const bool isOnBoard = in != "from home" && (out != "at once" || stay < 1 || in == "by an offer");
                // Entering by the board's button and leaving at once gives true after 0.25 s and
                // false after 2 s. By an offer it is true after either stay, because the offer
                // leaves the board where it is. From home it is false whichever way out is taken.
                EXPECT_EQ(Windows::IsOpen<MergeMenu>(), isOnBoard);
                // Both sides are truth values: the bar hangs in its own container exactly when the
                // board isn't open.
                EXPECT_EQ(game.menu->topMenu->Object().Parent() == game.menu->topMenuContainer.Get(), !isOnBoard);
            }
        }
    }
}

// An offer opens over the board, which then isn't drawn anew.
TEST(BankTest, TheBoardCallsNobodyIntoTheShopWhoHasBeenThere) {
    ShopShell game;
    // This product is what the counter has to count. The label is checked to be lit first, as
    // otherwise finding it dark at the end would prove nothing.
    game.player.GetCatalogSection(CatalogSectionId::Energy)->products[0]->productType = ProductType::DailyEnergyAds;
    game.window.UpdateBankBtnNotificationCounter();
    EXPECT_TRUE(game.window.BankNotificationLabel->IsActiveAndEnabled());
    game.bank.ShowOffer(game.OfferKey("offer.one"));
    game.Run(1);
    game.Back();
    game.Run(2);
    // The counter isn't updated by hand this time, so the visit itself must have put the label
    // out.
    EXPECT_FALSE(game.window.BankNotificationLabel->IsActiveAndEnabled());
}

// Whatever is open when the player runs out of something, the shop is seen, and then that is there again.
TEST(BankTest, ItLiesAboveTheWindowFromWhichItIsEntered) {
    // Each key is also the name by which the window is looked up in the scene after the shop has
    // closed, so it has to match the object's name.
    const std::map<std::string, std::function<void(ShopShell&)>> windows{
        {"TasksBox",
         [](ShopShell& game) {
             game.window.Hide(MergeMenu::HideOptions{});
             game.Run(1);
             Windows::Find<TasksBox>()->ShowQuests();
             game.Run(1);
             game.menu->OpenBank();
         }},
        {"InventoryMenu",
         [](ShopShell& game) {
             game.TapOn("Inventory");
             game.Run(1);
             GameRegister::Get<ShopScreens>().ShowNotEnough(AssetKind::CREDITS);
         }},
    };
    for (const auto& [name, enter] : windows) {
        SCOPED_TRACE(name);
        ShopShell game;
        enter(game);
        game.Run(2);
        // Being open isn't enough here. The graphic found at the middle of the screen must belong
        // to the window, so one that is open but covered by another counts as unseen.
        const auto isSeen = [](const SceneObject& window) {
            const Ref<Graphic> middle = Interface::Get().GraphicAt({540, 960});
            return middle && middle->Object().IsBelow(window);
        };
        EXPECT_TRUE(isSeen(game.bank.Object()));
        // Where the bar hangs while the bank is open. After leaving it must hang elsewhere: inside
        // the TasksBox if that was the window, outside it otherwise.
        const Ref<SceneObject> place = game.menu->topMenu->Object().Parent();
        game.Back();
        game.Run(2);
        EXPECT_TRUE(isSeen(*game.Find(name)));
        EXPECT_NE(game.menu->topMenu->Object().Parent(), place);
        EXPECT_EQ(game.menu->topMenu->Object().GetAbove<TasksBox>() != nullptr, name == "TasksBox");
    }
}

// Two windows that want the top bar at the same time, and edges that are still sliding away.
TEST(BankTest, TheTopBarIsWhereItBelongsWhateverWasOpened) {
    ShopShell game;
    const auto height = [&] { return game.menu->topMenu->GetTransform().Position().y; };
    // Both heights are measured in the running game and not written down as numbers, so the test
    // survives a change of layout. They are taken before the first popup opens, while nothing else
    // claims the bar.
    const float onBoard = height();
    game.window.Hide(MergeMenu::HideOptions{});
    game.Run(1);
    const float atHome = height();
    // With the short pauses the next window comes or goes while the last one may still be moving;
    // after a full second things have settled. The bar must end at the same height in each case.
    for (const double pause : {0.05, 0.25, 1.0}) {
        Windows::Find<InformationPopup>("StarInfo")->Show();
        game.Run(pause);
        Windows::Find<FamilyCollectionPopup>()->Show();
        game.Run(1);
        EXPECT_NEAR(height(), atHome, 1) << "above the album";
        Windows::Find<FamilyCollectionPopup>()->Hide();
        game.Run(pause);
        // The windows close in the reverse order of opening, so the bar passes from the album back
        // to this popup before it returns to the home.
        Windows::Find<InformationPopup>("StarInfo")->Hide();
        game.Run(1);
        EXPECT_NEAR(height(), atHome, 1);
        game.window.ShowMainBoard();
        game.Run(1);
        EXPECT_NEAR(height(), onBoard, 1);
        // Hides the board again, so that the next round begins at home as the first one did.
        game.window.Hide(MergeMenu::HideOptions{});
        game.Run(1);
    }
}

// Deals cost stars.
TEST(BankTest, WhoLacksStarsIsToldWhereTheyAre) {
    struct Case {
        bool hasHome, isFromBoard;
        double stay;
    };
    // The combination of no home and not coming from the board is left out, since the player would
    // have nowhere to come from.
    for (const auto& [hasHome, isFromBoard, stay] : {Case{true, true, 2}, Case{true, true, 0.4}, Case{true, false, 2},
                                                     Case{true, false, 0.4}, Case{false, true, 2}}) {
        SCOPED_TRACE(Format("home {0}, from the board {1}, after {2} s", hasHome, isFromBoard, stay));
        ShopShell game;
        // A static setting, which outlives the game object. It is written in each case, also when
        // it is true, so that no case depends on the one before.
        GameSettings::IsVisibleMeta = hasHome;
        if (!isFromBoard) game.window.Hide(MergeMenu::HideOptions{});
        game.Run(1);
        game.menu->OpenBank();
        game.Run(stay);
        GameRegister::Get<ShopScreens>().ShowNotEnough(AssetKind::STARS);
        game.Run(3);
        EXPECT_FALSE(Windows::IsOpen<BankMenu>());
        const Ref<Graphic> middle = Interface::Get().GraphicAt({540, 960});
        // The middle of the screen must belong to the popup itself. Finding it open would not show
        // whether something else lies over it.
        EXPECT_TRUE(middle && middle->Object().IsBelow(Windows::Find<InformationPopup>("StarInfo")->Object()));
    }
}

// An offer closes the shop when it is bought, and the board comes back.
TEST(BankTest, WhoLacksStarsForAnOfferIsToldToo) {
    ShopShell game;
    // The price has to exceed the stars this player starts with. If he could pay the 900, the
    // offer would simply be bought and there would be nothing to tell him.
    game.player.ApplyProductsCatalog(
        {.catalogSections = {
             game.Section(CatalogSectionId::Offers, {game.Product("offer.one", AssetKind::STARS, 900, game.Energy)})}});
    game.menu->OpenBank();
    game.Run(2);
    game.TapOn("offer_card");
    game.Run(4);
    EXPECT_TRUE(Windows::IsOpen("StarInfo"));
    EXPECT_FALSE(Windows::IsOpen<BankMenu>());
}

// With no home to lead to, the message about the stars opens while the board stays. One Back must
// close the message alone and leave the board active beneath it.
TEST(BankTest, WithoutAHomeTheBoardStaysWhereItIs) {
    ShopShell game;
    GameSettings::IsVisibleMeta = false;
    GameRegister::Get<ShopScreens>().ShowNotEnough(AssetKind::STARS);
    game.Run(2);
    EXPECT_TRUE(Windows::IsOpen("StarInfo"));
    game.Back();
    game.Run(2);
    EXPECT_TRUE(game.window.IsActive());
    // Compares addresses, so the bar has to hang inside this very board and not just inside some
    // MergeMenu.
    EXPECT_EQ(game.menu->topMenu->Object().GetAbove<MergeMenu>().Get(), &game.window);
}

// A greeting that is the bank itself: what is bought there has a window too, and that one is no greeting.
TEST(BankTest, TheNextGreetingWaitsUntilThePlayerHasLeft) {
    ShopShell game;
    PopupQueue& queue = GameRegister::Get<PopupQueue>();
    int greetings = 0;
    // The three jobs are queued before the queue starts. The first opens the bank; the other two
    // only count, so the counter tells how far the queue has got.
    queue.Enqueue([&] { game.bank.ShowOffer(game.OfferKey("offer.one")); });
    for (int i = 0; i < 2; ++i) queue.Enqueue([&] { ++greetings; });
    queue.StartQueue();
    game.Run(3);
    ASSERT_TRUE(game.bank.IsOpen());
    // The award window opens and closes while the bank stays open. If the queue took its closing
    // for the end of the greeting, the counter would already have moved when it is checked for 0.
    game.bank.ShowAward({game.Item});
    game.Run(2);
    game.TapOn("Rewards/Panel/Take");
    game.Run(3);
    EXPECT_EQ(greetings, 0);
    game.Back();
    game.Run(5);
    // One and not two: leaving the bank lets the next job go, not the whole rest of the queue.
    EXPECT_EQ(greetings, 1);
}

// The energy window has closed because its time was over.
TEST(BankTest, EnergyThatComesLateFliesToo) {
    ShopShell game;
    // The award is announced before the energy is added, and OnBought is called on a window that
    // was never opened, which is the state a late answer finds. The number in the top bar must
    // still catch up with what the player has.
    GameRegister::Get<ShopScreens>().AwaitAwards({game.Energy});
    game.player.AddEnergy(game.Energy.count);
    Windows::Find<EnergyPurchaseMenu>()->OnBought();
    game.Run(4);
    EXPECT_EQ(game.menu->topMenu->currentEnergyText->GetText(), std::to_string(game.player.Energy()));
}

TEST(BankTest, AnOfferForAVideoIsGivenForIt) {
    OnlineGame game;
    // The table is changed inside the callback, while the server is being opened again, and the
    // login that follows lets the game meet the new rules. The old text must stand in the table
    // exactly as written here to be replaced.
    game.OpenServerAgain([&] {
        ChangeTable(game.tables, "rules/shop.json",
                    R"("instantOffer": {"content": "ENERGY:60", "prices": "CREDITS:10")",
                    R"("instantOffer": {"content": "ENERGY:60", "prices": "ADVERTISING")");
    });
    game.LogInAgain();
    GameRegister::Get<AdvertisingBehaviour>().InitAndShowGdprOverlays(nullptr);
    GameRegister::Get<OfferService>().Init();
    game.Run(2);
    GameRegister::Get<OfferService>().ClaimInstantEnergy(nullptr, nullptr);
    game.Run(2);
    Windows::Find<InstantOfferPopup>()->Show();
    game.Run(1);
    // Read after ClaimInstantEnergy has had its two seconds, so that whatever came from there
    // isn't counted and the difference is the 60 of the offer alone.
    const int energy = game.player.Energy();
    game.TapOn("InstantOfferPopup/Panel/Card");
    // The video plays during these seconds. Its closing button can be tapped only once it is
    // there.
    game.Run(8);
    game.TapOn("CloseAd");
    game.Run(5);
    EXPECT_EQ(game.player.Energy(), energy + 60);
    game.ExpectAtRest();
}

// What the player got for the last video the open window must not offer once more.
TEST(BankTest, NobodyWatchesAVideoForWhatWasGivenWithALostAnswer) {
    OnlineGame game;
    // The new product is put at the head of the list by replacing the opening of the array with
    // itself plus one entry. Its limit of 1 makes it sold out after a single video.
    game.OpenServerAgain([&] {
        ChangeTable(game.tables, "rules/shop.json", R"("products": [)", R"("products": [{"section": 1, "type": 12,
            "name": "test.video", "content": "ENERGY:20", "prices": "ADVERTISING", "limit": 1, "adPlacement": 4},)");
    });
    game.LogInAgain();
    GameRegister::Get<AdvertisingBehaviour>().InitAndShowGdprOverlays(nullptr);
    GameRegister::Get<CatalogService>().RequestCatalog();
    game.Run(2);
    const int energy = game.player.Energy();
    Windows::Find<EnergyPurchaseMenu>()->Show();
    game.Run(1);
    const ObjectPool& cells = *Windows::Find<EnergyPurchaseMenu>()->CellsPool;
    // The tap below goes to the second cell by its index. This check stops the test if the list
    // isn't as expected, before the wrong thing is tapped.
    ASSERT_EQ(cells.ActiveObjects().size(), 2u);
    const RectTransform& video = cells.ActiveObjects()[1]->Rect();
    game.Tap(video.ToWorld(video.LocalBox().Center()));
    game.Run(8);
    // Planned only after the video has played, so that the fault meets what closing the ad sends
    // and not some earlier exchange. The server gives the energy, but the game doesn't hear of it
    // at first.
    game.server->Plan({.kind = Fault::Kind::LoseAnswer, .exchange = 1});
    game.TapOn("CloseAd");
    game.Run(5);
    // Exactly 20: the award must neither go missing with the lost answer nor be given twice when
    // the game asks again.
    EXPECT_EQ(game.player.Energy(), energy + 20);
    EXPECT_TRUE(Windows::IsOpen<EnergyPurchaseMenu>());
    // The window stayed open and went from two cells to one, so it has learnt by itself that the
    // video is used up.
    EXPECT_EQ(cells.ActiveObjects().size(), 1u);
}

// Whoever runs out of energy is offered some more as the window closes.
TEST(BankTest, TheOfferAfterTheLastEnergyIsSoldOnceInHalfADay) {
    OnlineGame game;
    GameSettings::WelcomeOfferMinLevel = 1;
    // This does more than ask. Each call takes the player's energy down to 0, opens the window for
    // missing energy, closes it with Back and then looks whether the offer has followed.
    const auto isOffered = [&] {
        game.player.AddEnergy(-game.player.Energy());
        game.sync.RecordAction({.action = MergeActionType::DropFromFactory});
        GameRegister::Get<ShopScreens>().ShowNotEnough(AssetKind::ENERGY);
        game.Run(1);
        game.Back();
        game.Run(2);
        return Windows::IsOpen<InstantOfferPopup>();
    };
    for (const char* const when : {"the first time", "the next day"}) {
        SCOPED_TRACE(when);
        ASSERT_TRUE(isOffered());
        game.TapOn("InstantOfferPopup/Panel/Card");
        game.Run(5);
        // The energy was 0 before the purchase, so 60 or more shows that the offer was delivered.
        // A lower bound leaves room for energy from elsewhere.
        EXPECT_GE(game.player.Energy(), 60);
        EXPECT_FALSE(isOffered()) << "it would be refused";
        EXPECT_FALSE(Windows::IsAnyOpen());
        // 86400 seconds are a full day, well past the half day for which the offer stays away, so
        // the second round must go like the first.
        Clock::Get().Advance(86400);
    }
}

// The same player's.
struct OtherDevice : TestPlayer {
    // Takes the account from the credentials the running game has registered, so the game must
    // exist first. The key is set before Login, because the login has to be made as that same
    // account.
    explicit OtherDevice(const OnlineGame& game)
        : TestPlayer(*game.server, GameRegister::Get<PlatformServices>().Credentials().accountId, "another one") {
        key = GameRegister::Get<PlatformServices>().Credentials().authKey;
        Login();
    }
};

TEST(BankTest, WhatAnotherDeviceHasBoughtIsRefusedOnce) {
    OnlineGame game;
    GameRegister::Get<CatalogService>().RequestCatalog();
    game.Run(1);
    // Looked up anew at each use and not kept, since a fresh catalog may bring new product
    // objects, and an old one would go on saying that the gift is there.
    const auto gift = [&] { return game.player.GetCatalogSection(CatalogSectionId::DailyDeals)->products.front(); };
    EXPECT_TRUE(OtherDevice(game).Buy(gift()->PurchaseKey(), AssetKind::FREE).IsOk());
    ASSERT_FALSE(gift()->IsSoldOut()) << "the game hasn't heard of it";
    std::string told;
    // The callback appends to the text instead of setting it. Two refusals would read "nono", so
    // the comparison with "no" also proves that it was called exactly once.
    GameRegister::Get<PaymentController>().BuyProduct({.product = gift(), .priceKind = AssetKind::FREE},
                                                      [&](bool isBought) { told += isBought ? "yes" : "no"; });
    game.Run(2);
    EXPECT_EQ(told, "no");
    // The refusal has to bring the news along: the game now knows what it did not know before it
    // tried to buy.
    EXPECT_TRUE(gift()->IsSoldOut());
}

TEST(BankTest, WhatWasPlayedOnAnotherDeviceIsSeenAfterAPurchase) {
    OnlineGame game;
    OtherDevice other(game);
    // The stars change on the other device after the game has started, so the game still holds the
    // old number. Sync then carries the changed state to the server along with one action.
    other.profile->stars += 7;
    other.Sync({other.State({MergeActionType::Sell})});
    GameRegister::Get<CatalogService>().RequestCatalog();
    game.Run(1);
    const auto energy = game.player.GetCatalogSection(CatalogSectionId::Energy);
    bool isBought = false;
    GameRegister::Get<PaymentController>().BuyProduct(
        {.product = energy->ProductOfType(ProductType::DailyEnergyCredits), .priceKind = AssetKind::CREDITS},
        [&](bool isDone) { isBought = isDone; });
    game.Run(2);
    EXPECT_TRUE(isBought);
    // The purchase was paid in credits and has nothing to do with stars. If they agree now, the
    // game has taken over the other device's state together with the answer.
    EXPECT_EQ(game.player.Stars(), other.profile->stars);
    game.ExpectAtRest();
}

// All that is seen of an object and what lies below it.
std::string LookOf(const SceneObject& object) {
    // A hidden object gives nothing and ends the descent, so differences below it don't count:
    // nobody can see them.
    if (!object.IsSelfActive()) return "";
    std::string look = object.Name() + ":";
    if (const auto text = object.Get<Text>())
        look += " \"" + text->GetText() + "\" " + text->Style() + std::to_string(text->Alpha());
    // An image without a sprite is written as "-", which keeps it apart from an object that has no
    // image at all.
    if (const auto image = object.Get<Image>())
        look += " " + (image->GetSprite() ? image->GetSprite()->Name() : "-") + std::to_string(image->Alpha());
    if (const auto button = object.Get<Button>()) look += button->IsInteractableItself() ? " awake" : " asleep";
    look += "\n";
    // Children are added in their order in the scene, so two cells with the same parts in another
    // order look different.
    for (const auto& child : object.Children()) look += LookOf(*child);
    return look;
}

// Tries each ordered pair of products, also a product after itself: six products make 36
// comparisons for a layout. The order matters, because what b leaves behind for a is not what a
// leaves behind for b.
template <class Cell, class Product>
void ExpectNothingToBeKept(const char* layout, const std::vector<Product>& products) {
    const auto newCell = [&] {
        return Instantiate(*Templates::Get().Find(layout), Scene::Get().Find("MainMenu").Get()).template Get<Cell>();
    };
    const auto show = [](Cell& cell, const Product& product) {
        // A flash sale cell also takes an index when it is filled. The choice is made at compile
        // time, since the call with one form need not compile for a cell that has the other.
        if constexpr (std::same_as<Cell, FlashSaleCellBehaviour>)
            cell.Init(product, 0);
        else
            cell.Init(product);
    };
    for (std::size_t before = 0; before < products.size(); ++before) {
        for (std::size_t now = 0; now < products.size(); ++now) {
            // Both cells are new for each pair. The used one shows two products in turn and the
            // fresh one just the second, so a difference can only come from what the first product
            // left.
            const Ref<Cell> used = newCell(), fresh = newCell();
            show(*used, products[before]);
            show(*used, products[now]);
            show(*fresh, products[now]);
            EXPECT_EQ(LookOf(used->Object()), LookOf(fresh->Object())) << layout << " " << before << " " << now;
        }
    }
}

TEST(BankTest, ACellThatIsUsedAgainKeepsNothing) {
    ShopShell game;
    // The products differ in price kind and in content, so that parts shown for one have to vanish
    // for another. Apart from their keys, c and d repeat a and b with one more argument, which
    // tests that argument by itself.
    const std::vector<Shared<ProductStructure>> products{game.Product("a", AssetKind::CREDITS, 5, game.Energy),
                                                         game.Product("b", AssetKind::STARS, 50, game.Item),
                                                         game.Product("c", AssetKind::CREDITS, 5, game.Energy, 3),
                                                         game.Product("d", AssetKind::STARS, 50, game.Item, 3),
                                                         game.Product("e", AssetKind::ADVERTISING, 1, game.Energy),
                                                         game.Product("f", AssetKind::FREE, 0, game.Item)};
    ExpectNothingToBeKept<DailyDealsCellBehaviour>("daily_deals_cell", products);
    ExpectNothingToBeKept<FlashSaleCellBehaviour>("flash_sale_cell", products);
    ExpectNothingToBeKept<EnergyCellBehaviour>("energy_cell", products);
    ExpectNothingToBeKept<EnergyPurchaseCellBehaviour>("energy_purchase_cell", products);

    ResourceManager& resources = GameRegister::Get<ResourceManager>();
    const std::vector packs{resources.GetPayment("hearthfold.currency.credits.1"),
                            resources.GetPayment("hearthfold.currency.credits.2")};
    ExpectNothingToBeKept<DiamondsCellBehaviour>("diamonds_cell", packs);
}

// Its picture tells about an item, as the "i" on it does. Of energy there is nothing to tell.
TEST(BankTest, ALookAtAnItemBuysNothing) {
    ShopShell game;
    // Goes from the graphic under the place up to the button above it, whose name tells who would
    // get the tap. The cells carry their layout's name, so that name as the answer means a
    // purchase.
    const auto takerAt = [&](Vector2 place) {
        return Interface::Get().GraphicAt(place)->Object().GetAbove<Button>()->Object().Name();
    };
    const auto takerOfATap = [&](const SceneObject& cell, const char* part) {
        // A moment passes before the position is read, so that a cell that has just been filled is
        // laid out.
        game.Run(0.1);
        const RectTransform& rect = cell.FindAnywhere(part)->Rect();
        return takerAt(rect.ToWorld(rect.LocalBox().Center()));
    };
    for (const char* const layout : {"flash_sale_cell", "daily_deals_cell", "energy_cell"}) {
        BaseProductCellBehaviour& cell =
            *Instantiate(*Templates::Get().Find(layout), game.root).Get<BaseProductCellBehaviour>();
        cell.Init(game.Product("a", AssetKind::STARS, 50, game.Item));
        EXPECT_EQ(takerOfATap(cell.Object(), "Icon"), "Info") << layout;
        EXPECT_EQ(takerOfATap(cell.Object(), "Price"), layout);
        const RectTransform& field = cell.Object().Find("Field")->Rect();
        const Box box = field.LocalBox();
        // Two points 7 units outside the field, one beyond its left edge at half height and one
        // beyond its upper bound in the middle. They must lead to the information just as the
        // picture does.
        for (const Vector2 rim : {Vector2{box.min.x - 7, box.Center().y}, {box.Center().x, box.Max().y + 7}})
            EXPECT_EQ(takerAt(field.ToWorld(rim)), "Info") << "the white rim of " << layout;
        // The same cell is filled again, now with energy. The picture must give the tap back to
        // the cell, so filling has to switch the information off as well as on.
        cell.Init(game.Product("b", AssetKind::STARS, 50, game.Energy));
        EXPECT_EQ(takerOfATap(cell.Object(), "Icon"), layout);
    }
    auto& bundle = *Instantiate(*Templates::Get().Find("bundle_cell"), game.root).Get<BundleCellBehaviour>();
    bundle.Init(MakeShared<const PaymentResource>(PaymentConfigRecord{.paymentParams = "TOOLS_1, CREDITS:10"}));
    EXPECT_EQ(takerOfATap(bundle.Object(), "Award1/Icon"), "Info");
    // The bundle's own large picture belongs to the purchase; it is the picture inside an award
    // that leads to the information.
    EXPECT_EQ(takerOfATap(bundle.Object(), "Icon"), "bundle_cell");
}

TEST(BankTest, EnergyForAVideoIsNotThereWithoutAConnection) {
    ShopShell game;
    ScriptedDevice& device = ScriptedDevice::Use();
    SceneObject& place = *Scene::Get().Find("MainMenu");
    const auto product = game.Product("a", AssetKind::ADVERTISING, 1, game.Energy);
    for (const char* const layout : {"energy_cell", "energy_purchase_cell"}) {
        BaseProductCellBehaviour& cell =
            *Instantiate(*Templates::Get().Find(layout), &place).Get<BaseProductCellBehaviour>();
        // Offline comes first on purpose of the order: the same cell that has just hidden itself
        // must show itself again when it is filled with a connection.
        for (const bool isOnline : {false, true}) {
            device.isOnline = isOnline;
            cell.Init(product);
            EXPECT_EQ(cell.Object().IsActive(), isOnline) << layout;
        }
    }
}

TEST(BankTest, CrystalsForVideosAreThereWhenEnoughWereWatched) {
    ShopShell game;
    auto& cell = *Instantiate(*Templates::Get().Find("diamonds_cell"), Scene::Get().Find("MainMenu").Get())
                      .Get<DiamondsCellBehaviour>();
    const auto payment = MakeShared<const PaymentResource>(PaymentConfigRecord{
        .namePayment = "ads.credits", .codePayment = "1", .priceString = "ADS_VIEWS:5", .paymentParams = "CREDITS:10"});
    // Of five views needed, two give the count "2/5", and the fifth turns the price into the word
    // for taking. That word is fetched through the localization, so the expectation follows the
    // language in use.
    for (const auto& [views, price] : {std::pair{2, std::string("2/5")}, {5, LocalizedText::Localize("Take")}}) {
        // Set before the cell is filled, because that is when the cell compares the views with the
        // goal.
        game.player.SetAdsViews(views);
        cell.Init(payment);
        EXPECT_EQ(game.TextOf("diamonds_cell/Amount/Count"), "10");
        EXPECT_EQ(game.TextOf("diamonds_cell/Price"), price);
    }
}

// The old price looks like the new one beside it, whoever knows it.
TEST(BankTest, PricesAreWrittenAsPeopleWriteThem) {
    ShopShell game;
    const PaymentResource& pack = *GameRegister::Get<ResourceManager>().GetPayment("hearthfold.currency.credits.2");
    // Asks for the price before a cut of 50 percent. Half off means dividing by 0.5: 4.99 gives
    // 9.98, written as 10.00, and 5.49 gives 10.98, written as 11.00. So the old price is a round
    // amount and not the exact quotient.
    const auto written = [&] { return StorePrices::TextOf(pack) + ", not " + StorePrices::TextBefore(pack, 50); };
    EXPECT_EQ(written(), "$4.99, not $10.00");
    Localization::Get().SetCurrent("Russian");
    EXPECT_EQ(written(), "4,99 $, not 10,00 $");

    // This store hands over a finished text beside the number. The old price has to take its
    // currency sign and way of writing from that text.
    struct ForeignStore : LocalStoreGateway {
        std::optional<Price> PriceOf(const std::string&) override { return Price{"5,49 €", 5.49}; }
    };
    OutsideServices::Get().store = std::make_unique<ForeignStore>();
    EXPECT_EQ(written(), "5,49 €, not 11,00 €");
    // Without a discount there is no old price, and the text is empty instead of repeating the new
    // one.
    EXPECT_EQ(StorePrices::TextBefore(pack, 0), "");
}

TEST(BankTest, AnOfferBesideTheHomeSaysHowLongItLasts) {
    ShopShell game;
    const auto offer = game.Product("offer.one", AssetKind::CREDITS, 10, game.Energy);
    // 3725 seconds are one hour, two minutes and five seconds. After the first second of the loop
    // the clock must read 01:02:04, and one less after each further second.
    offer->purchaseMethodVariants[0]->expiryTime = static_cast<int>(GameRegister::Get<ServerClock>().Now()) + 3725;
    game.player.ApplyProductsCatalog({.catalogSections = {game.Section(CatalogSectionId::Offers, {offer})}});
    game.window.Hide(MergeMenu::HideOptions{});
    for (const char* clock : {"01:02:04", "01:02:03", "01:02:02"}) {
        game.Run(1);
        EXPECT_EQ(game.TextOf("TopRight/Offers/View/Window/Buttons"), clock);
    }
}

// A finger that was on its way to the board buys nothing.
TEST(BankTest, AShopThatOpensByItselfSellsNothingByMistake) {
    ShopShell game;
    // True only if the graphic at this place is part of the bank's content. Nothing there, or
    // something lying over the content, both count as a tap that isn't heard.
    const auto isTapHeard = [&] {
        const Ref<Graphic> under = Interface::Get().GraphicAt({300, 1000});
        return under && under->Object().IsBelow(game.bank.content->Object());
    };
    game.bank.ShowOffer(game.OfferKey("offer.one"));
    // The check is the body and the passing time is the step, so the shop is tried each 0.1 s for
    // as long as it moves.
    for (; game.bank.IsAnimating(); game.Run(0.1)) EXPECT_FALSE(isTapHeard());
    // Coming to rest isn't enough: the shop stays deaf for a moment longer and must hear again 0.4
    // s later.
    EXPECT_FALSE(isTapHeard());
    game.Run(0.4);
    EXPECT_TRUE(isTapHeard());
}

// Fetches the catalog before the bank opens and scrolls the sale into view, because the tests tap
// at screen positions. The result refers to an object in the scene and is good only as long as the
// game and this section exist.
FlashSaleSection& OpenSale(OnlineGame& game) {
    GameRegister::Get<CatalogService>().RequestCatalog();
    game.Run(1);
    game.menu->OpenBank();
    game.Run(1);
    BankMenu& bank = *Windows::Find<BankMenu>();
    FlashSaleSection& sale = *bank.content->Object().GetBelow<FlashSaleSection>();
    bank.ScrollToSection(sale);
    game.Run(1);
    return sale;
}

// Gives the place where the price is at this moment. The cell is counted among the flash sale
// cells below the section, and the result doesn't follow it if the shop scrolls or is laid out
// anew.
Vector2 PriceIn(const FlashSaleSection& sale, std::size_t cell) {
    const RectTransform& price = sale.Object().GetAllBelow<FlashSaleCellBehaviour>()[cell]->Price->Object().Rect();
    return price.ToWorld(price.LocalBox().Center());
}

// The next one opens in its place, with other things in it.
TEST(BankTest, ATapAtTheEndOfASaleBuysNothingElse) {
    OnlineGame game;
    game.OpenServerAgain([&] {
        ChangeTable(game.tables, "rules/shop.json", R"("flashSale": {"seconds": 21600)",
                    R"("flashSale": {"seconds": 20)");
    });
    game.LogInAgain();
    FlashSaleSection& sale = OpenSale(game);
    sale.OnRefreshByCreditsClick();
    game.Run(1);
    // Measured while the old sale is still on, and tapped when the new one lies there. That is
    // what a finger already on its way would do.
    const Vector2 place = PriceIn(sale, 0);
    const auto end = [&] { return game.player.GetCatalogSection(CatalogSectionId::FlashSale)->expiryTime; };
    // Goes on in steps of 0.05 s until the end time changes, so the tap falls right after the new
    // sale has come. The check inside stops the test if none has come 5 s after the old end.
    for (const int last = end(); end() == last; game.Run(0.05))
        ASSERT_LT(GameRegister::Get<ServerClock>().Now(), last + 5);
    // Read after the restock was paid, so that its cost isn't mistaken for a purchase.
    const int credits = game.player.Credits();
    game.Tap(place);
    game.Run(2);
    EXPECT_EQ(game.player.Credits(), credits);
    game.Tap(place);
    game.Run(2);
    EXPECT_LT(game.player.Credits(), credits) << "it could be read by then";
}

// "Restock" stays where it was, and others lie where the goods were.
TEST(BankTest, WhoeverGoesOnTappingPaysForNothingUnseen) {
    // The same must hold for smooth and for slow frames, since what is being measured is time and
    // not a number of frames.
    for (const double frame : {1.0 / 60, 1.0 / 8}) {
        // At 1.2 s the taps fall at 0, 1.2 and 2.4 and each one pays. At 0.8 s there are four, at
        // 0, 0.8, 1.6 and 2.4, but two pay. Somebody tapping each 0.2 s pays once in the whole
        // three seconds, so taps that come too fast are not simply paid at a steady rate.
        const struct {
            double pause, wait;
            int payments;  // in three seconds
        } cases[] = {{0.2, 0, 1}, {0.3, 1.5, 1}, {0.4, 1.2, 1}, {0.8, 0, 2}, {1.2, 0, 3}};
        for (const auto& [pause, wait, payments] : cases) {
            SCOPED_TRACE(Format("a tap each {0} s, {1:0.00} s a frame, the answer takes {2} s", pause, frame, wait));
            OnlineGame game;
            FlashSaleSection& sale = OpenSale(game);
            const Vector2 restock = sale.RefreshByCreditsButton->GetTransform().Position().Flat(),
                          price = PriceIn(sale, 0);
            // Presses and releases at the same instant and then runs with the chosen frame length,
            // so that the pauses between taps are those of the table.
            const auto tap = [&](Vector2 place, double seconds) {
                Input::Get().PressPointer(0, place);
                Input::Get().ReleasePointer(0, place);
                game.engine.RunFor(seconds, frame);
            };
            int credits = game.player.Credits();
            // The cost is read from the catalog, so the sums below hold whatever a restock costs
            // in the rules.
            const int cost = game.player.GetCatalogSection(CatalogSectionId::FlashSale)
                                 ->forcedRefreshProduct->PriceFor(AssetKind::CREDITS)
                                 ->count;
            if (wait > 0) game.server->Plan({.kind = Fault::Kind::Delay, .seconds = wait});
            for (double time = 0; time < 3; time += pause) tap(restock, pause);
            credits -= payments * cost;
            EXPECT_EQ(game.player.Credits(), credits);
            // After a pause of 1.1 s a tap counts as meant again, and the restock that follows
            // must be paid for.
            game.engine.RunFor(1.1, frame);
            tap(restock, 0);
            // Waits frame by frame and stops as soon as the credits change, so that the tap on the
            // price comes right upon the new goods. A hundred frames are the limit, so a payment
            // that never comes fails the check instead of hanging the test.
            for (int i = 0; i < 100 && game.player.Credits() == credits; ++i) game.engine.RunFor(frame, frame);
            credits -= cost;
            EXPECT_EQ(game.player.Credits(), credits) << "somebody who has looked";
            // The first tap on the price comes too soon after the goods have changed and must cost
            // nothing. The second comes a second later and buys.
            tap(price, 1);
            EXPECT_EQ(game.player.Credits(), credits) << "another thing lay there";
            tap(price, 2);
            EXPECT_LT(game.player.Credits(), credits);
        }
    }
}

// Each minute the open shop is made anew, and with it what lies under the finger. But a palm may rest on the screen.
TEST(BankTest, ATapOnAPriceOutlivesTheMinute) {
    for (const bool isPalm : {false, true}) {
        ShopShell game;
        game.TapOn("BottomPanel/Row/Shop");
        game.Run(1);
        const Ref<SceneObject> cell = game.Find("Crystals/Cells/diamonds_cell");
        int taps = 0;
        // The counter hangs on the button of this one cell. If the cell is replaced before the
        // finger is lifted, the tap no longer reaches it.
        cell->Get<Button>()->Clicked.Add([&] { ++taps; });
        const Vector2 place = cell->Rect().ToWorld(cell->Rect().LocalBox().Center());
        const auto sale = [&] { return game.TextOf("Crystals/Cells/diamonds_cell/Sale"); };
        // With the second before it this makes 58 s, so the minute ends during the 4 s in which
        // the finger is held down.
        game.Run(57);
        // Changes only the data and not the screen. The discount sign therefore stays until the
        // shop is made anew, which is how the test sees whether that has happened.
        game.player.offerPayments["hearthfold.discount.currency.credits.1"] = 1;  // it hasn't heard of that
        const std::string before = sale();
        if (isPalm) game.Press({540, 1000}, 1);
        game.Press(place);
        game.Run(4);
        // The minute is over, but the shop has waited for the finger, with or without the palm.
        EXPECT_EQ(sale(), before);
        // The palm never lets go, and the shop can't wait for it for good. In these further
        // seconds it is made anew under the finger.
        if (isPalm) game.Run(5);
        game.Release(place);
        game.Run(0.1);
        // One tap without the palm, none with it, as the cell that was pressed had been replaced
        // by then.
        EXPECT_EQ(taps, !isPalm);
        EXPECT_NE(sale(), before);
    }
}

TEST(BankTest, TheNextThingIsBoughtWhileTheLastOneFlies) {
    OnlineGame game;
    const FlashSaleSection& sale = OpenSale(game);
    for (std::size_t bought = 0; bought < 3; ++bought) {
        SCOPED_TRACE(bought);
        // The place is measured anew in each round, and the number of things bought so far is also
        // the index of the next cell, so each round buys a different one.
        game.Tap(PriceIn(sale, bought));
        game.Run(2);
        game.TapOn("Rewards/Panel/Take");
        // Shorter than the award needs to arrive, so the next tap comes while it is still flying.
        // The longer wait after the loop lets the last one land.
        game.Run(0.7);
    }
    game.Run(2);
    EXPECT_EQ(game.player.inbox.size(), 3u);
}

// The first pack gives more until it was bought, and the shop says how much.
TEST(BankTest, TheFirstPurchaseGivesMore) {
    ShopShell game;
    game.TapOn("BottomPanel/Row/Shop");
    game.Run(1);
    const auto seen = [&] {
        return game.TextOf("Crystals/Cells/diamonds_cell/Amount/Count") + " " +
               game.TextOf("Crystals/Cells/diamonds_cell/Sale");
    };
    // 1 620 is the pack's 1 080 and half as much again, which is the +50% written beside it.
    EXPECT_EQ(seen(), "1 620 +50%");
    game.player.offerPayments["hearthfold.discount.currency.credits.1"] = 1;
    // The entry above records the purchase without telling the shop, so the cells must be
    // refreshed before they are read again.
    game.bank.Refresh();
    EXPECT_EQ(seen(), "1 080 (not there)");
}

}  // namespace
}  // namespace hearth
