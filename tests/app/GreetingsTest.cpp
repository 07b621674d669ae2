/*
 * Checks which windows greet the player after a log-in, in which order and how often. Greetings
 * runs the game, closes the windows on its list as they open and returns their names as one
 * string, which tests compare as a whole. The first tests hand Session a log-in response directly.
 * OpenGame runs the whole game with a server of its own instead: its tests let the clock jump over
 * a night and look at what the first touch afterwards brings. The last test scripts a server that
 * refuses the log-in.
 */
#include "app/start/LaterLogin.h"
#include "app/start/LoginSteps.h"
#include "board/rules/BoardController.h"
#include "board/rules/BubbleService.h"
#include "board/screen/ItemDragController.h"
#include "board/screen/SlotCell.h"
#include "data/platform/PlatformServices.h"
#include "data/resources/ResourceManager.h"
#include "data/sync/Session.h"
#include "economy/rules/BuyAfterVideo.h"
#include "economy/rules/PiggyBankController.h"
#include "economy/rules/PopupQueue.h"
#include "economy/screen/bank/BankMenu.h"
#include "engine/system/outside/LocalAdMediation.h"
#include "engine/system/outside/OutsideServices.h"
#include "events/rules/GameEventService.h"
#include "protocol/record/AccountRecords.h"
#include "protocol/record/ProfileRecords.h"
#include "quests/rules/QuestManager.h"
#include "server/core/AccountStore.h"
#include "tests/app/WayBack.h"
#include "tests/app/WholeGame.h"
#include "tests/board/OnlineGame.h"
#include "tests/data/sync/SyncGame.h"
#include "tests/server/TestServer.h"
#include "ui/hud/TopMenu.h"

namespace hearth {
namespace {

// The windows that opened by themselves, in their order; the player looks at each for a while.
std::string Greetings(auto& game) {
    std::string greetings;
    // Only the half seconds of this loop are counted, 120 looks in all; the time spent on an open
    // window comes on top. A window that opens twice is named twice, so comparing the string also
    // proves that each came once.
    for (double time = 0; time < 60; time += 0.5) {
        game.Run(0.5);
        for (const char* name : {"Rewards", "Letter", "Bank", "Race", "MarathonPopup", "PiggyBankPopup"}) {
            if (!Windows::IsOpen(name)) continue;
            greetings += std::string(name) + " ";
            game.Run(3);
            GameRegister::Get<BackActionRegistry>().RunBackAction();
            while (Windows::IsOpen(name)) game.Run(0.1);
        }
    }
    return greetings;
}

TEST(Greetings, EachWindowComesOnceAndInItsTurn) {
    OnlineGame game;
    GameSettings::PiggyBankUnlockLevel = 1;
    game.player.piggyBank =
        MakeShared(PiggyBankStructure{.maxBorder = 300, .minBorder = 100, .currentAmount = 300, .paymentId = "x"});
    auto offer = MakeShared(ProductStructure{.productType = ProductType::Offer, .meta = R"({"showOnLogin": true})"});
    offer->purchaseMethodVariants = {MakeShared(PurchaseVariantStructure{
        .purchaseKey = "hearthfold.offer.starter", .limit = 1, .expiryTime = 2'000'000'000, .productName = "starter"})};
    auto catalog = MakeShared<ProductsCatalogStructure>();
    catalog->catalogSections = {MakeShared(CatalogSectionStructure{
        .sectionId = CatalogSectionId::Offers, .expiryTime = 2'000'000'000, .products = {offer}})};

    // Has to be added before OnLoginResponse, which is what sets the log-in steps going.
    GameRegister::Get<Session>().LoggedIn.Add(RunLoginSteps);
    const GenericAwardStructure crystals{.assetKind = AssetKind::CREDITS, .count = 3},
        chest{.assetKind = AssetKind::ITEM, .count = 1, .itemId = SampleBoard::Make("CHEST_1")->itemId};
    // Two rewards have no message and one has. The string expected below names Rewards once, for
    // the two together, and Letter once, for the one with words.
    GameRegister::Get<Session>().OnLoginResponse(
        {.productsCatalog = catalog,
         .onLoginRewards = {{.reward = {crystals}}, {.reward = {chest}}, {.messageEn = "Hello", .reward = {chest}}}});
    EXPECT_EQ(Greetings(game), "Rewards Letter Bank PiggyBankPopup ");
    // Nothing may be left waiting, or a window could still open after the minute that was watched.
    EXPECT_EQ(GameRegister::Get<PopupQueue>().Count(), 0u);
    game.ExpectAtRest();
}

// In a game that stays open.
TEST(Greetings, EachLoginBringsWhatThereIsOnceInARun) {
    OnlineGame game;
    GameRegister::Get<Session>().LoggedIn.Add(RunLoginSteps);
    // The chance of 1 makes each try succeed, and the 100 allowed at once are far from reached, so
    // that only the limit of 2 in a session can stop the spawning.
    GameRegister::Get<ResourceManager>().RegisterBubbles({{.id = 1,
                                                           .contentType = BubbleContentType::CREDITS,
                                                           .concurrentLimit = 100,
                                                           .initialSpawnChance = 1,
                                                           .expireSeconds = 60,
                                                           .awardStr = "CRYSTALS_1",
                                                           .limitPerSession = 2}});
    const auto merged = GameRegister::Get<ResourceManager>().GetItemByKey("TOOLS_3");
    for (int day = 0; day < 3; ++day) {
        SCOPED_TRACE(day);
        // An empty response is enough here: what is tested is that a log-in starts the counts of
        // the session again, not what it brings.
        GameRegister::Get<Session>().OnLoginResponse({});
        const std::size_t before = game.player.bubbles.size();
        for (int i = 0; i < 5; ++i) GameRegister::Get<BubbleService>().TrySpawnBubble(31, merged);
        // Five tries give two bubbles on each of the three days. If the log-in didn't reset the
        // count, the second day would add none.
        EXPECT_EQ(game.player.bubbles.size(), before + 2);
        EXPECT_FALSE(Windows::Find<BankMenu>()->HasBeenShowed()) << "its badge tells of today's presents";
        game.menu->OpenBank();
        game.Run(1);
        EXPECT_TRUE(Windows::Find<BankMenu>()->HasBeenShowed());
        game.Back();
        game.Run(2);
    }
}

// The game is never closed, and the machine sleeps each night.
struct OpenGame : TestFolder, WholeGame {
    static std::filesystem::path Tables(const std::filesystem::path& folder) {
        CopyTables(folder);
        LeaveEvents(folder, {2, 1});
        // One daily gift with a message is the only one left, so that each new day shows exactly
        // one Letter and the tests can expect just that.
        ReplaceFile(folder / "rules/gifts.json",
                    R"([{"daily": true, "awards": "ENERGY_1", "messageLocKey": "gift.today"}])");
        return folder;
    }
    // TestFolder has to stay the first base: path must exist when the tables are copied, which
    // happens before WholeGame is built.
    OpenGame() : WholeGame({.tables = Tables(path / "tables")}) {
        EXPECT_TRUE(WaitUntilPlaying());
        // Clears away the windows of the first start, so that a test sees only those of later
        // log-ins.
        Greetings(*this);
    }
    // Answers whether it did anything.
    bool TapStars() {
        Tap(*TopMenu::Get().stars);
        Run(1);
        const bool isOpen = Windows::IsOpen("StarInfo");
        if (isOpen) Input::Get().PressKey(Key::Back);
        Run(1);
        return isOpen;
    }
    int Logins() const {
        const int id = GameRegister::Get<PlayerProfile>().Id();
        // Opens the store anew for each call and so reads what the server has written down, not
        // what the game believes.
        return server::AccountStore(DataFolder() / "server" / "players").Find(id)->profile->loginCount;
    }
};

TEST(Greetings, ComeEachMorningToAGameThatStaysOpen) {
    constexpr double Hour = 3600;
    OpenGame game;
    int logins = game.Logins();
    for (int day = 1; day <= 8; ++day) {
        SCOPED_TRACE(day);
        // Six rounds of 3 hours make 18, and with the 6 hours of sleep below each pass is one full
        // day.
        for (int hour = 0; hour < 16; hour += 3) {  // until after midnight
            EXPECT_TRUE(game.TapStars());
            Clock::Get().Advance(3 * Hour);
        }
        EXPECT_TRUE(game.TapStars());
        // Midnight went by while the player kept tapping, and that alone must not cause a log-in.
        EXPECT_EQ(game.Logins(), logins);

        Clock::Get().Advance(6 * Hour);
        game.Run(10);
        EXPECT_EQ(game.Logins(), logins) << "nobody is there yet";
        EXPECT_FALSE(game.TapStars()) << "the screen may have been dark";
        // The touch that opened nothing was taken for the log-in. Counting up here also sets the
        // number that the next day starts from.
        EXPECT_EQ(game.Logins(), ++logins);
        EXPECT_EQ(Greetings(game), "Letter ");
        EXPECT_EQ(GameRegister::Get<PlayerProfile>().gameBoards.size(), 1u) << "there is always an event";
    }
}

// What lies under it may cost something.
TEST(Greetings, ComeAfterATouchThatDoesNothingElse) {
    OpenGame game;
    ASSERT_TRUE(ReturnToBoard(game));
    Input& input = Input::Get();
    const BoardController& board = GameRegister::Get<BoardController>();
    const auto& slots = MergeMenu::Get().SlotCells;
    // The item must be one that a drag could really move; with a locked or hidden one the check
    // that it stayed would prove nothing.
    const auto movable = std::ranges::find_if(slots, [](const Ref<SlotCell>& slot) {
        return !slot->IsEmpty() && !slot->ItemCell()->Item()->isLocked && !slot->ItemCell()->Item()->isHidden;
    });
    const int uid = (*movable)->Uid();
    const Vector2 from = (*movable)->GetTransform().Position().Flat(),
                  to = MergeMenu::Get().SlotPosition(board.Geometry().EmptyCells().front()).Flat();
    const auto stars = [] { return TopMenu::Get().starsIcon->Position().Flat(); };
    // The first finger rests on the item while the second taps the stars, and is lifted last. With
    // apart at 0 they come down together, with 0.1 the second follows when the first has already
    // been noticed.
    const auto touchWithTwo = [&](double apart) {
        input.PressPointer(1, from);
        game.Run(apart);
        input.PressPointer(2, stars());
        game.Run(0.1);
        input.ReleasePointer(2, stars());
        game.Run(0.1);
        input.ReleasePointer(1, from);
    };
    const std::pair<const char*, std::function<void()>> touches[] = {
        {"a finger drags", [&] { game.Drag(from, to); }},
        {"it rests",
         [&] {
             input.PressPointer(0, from);
             game.Run(4);
             input.ReleasePointer(0, from);
         }},
        {"two taps within a frame of a slow machine",
         [&] {
             // The game doesn't run between these calls, so both taps wait for the same frame, and
             // the second can't count on the first having been dealt with.
             for (int i = 0; i < 2; ++i) input.PressPointer(0, stars()), input.ReleasePointer(0, stars());
         }},
        {"two fingers", [&] { touchWithTwo(0); }},
        {"the second a little later", [&] { touchWithTwo(0.1); }},
    };
    std::string seen;
    // Looks at each drawn frame, so that something that only flashes up is noticed too, even if it
    // is gone when the touch is over.
    game.engine.At(Phase::Draw, [&] {
        const Ref<SceneObject> loading = Scene::Get().Find("LoadingOverlay");
        // The overlay may be active and yet fully transparent, which the player doesn't see.
        if (loading && loading->IsActive() && loading->Get<CanvasGroup>()->Alpha() > 0) seen += "loading ";
        if (GameRegister::Get<ItemDragController>().IsDragging) seen += "a drag ";
        if (Windows::IsOpen("StarInfo")) seen += "a window ";
    });
    for (const bool isInShop : {false, true}) {
        for (const auto& [what, touch] : touches) {
            SCOPED_TRACE(Format("{0}, {1}", what, isInShop ? "in the shop" : "on the board"));
            if (isInShop) Hud::Get().OpenBank(), game.Run(2);
            Clock::Get().Advance(12 * 3600);
            // Has to come after the shop was opened and the clock moved on, so that only what the
            // touch itself causes is noted.
            seen.clear();
            touch();
            game.Run(1);
            EXPECT_EQ(seen, "");
            // The item still lies in its slot, so neither the drag nor the long touch has moved
            // it.
            EXPECT_EQ((*movable)->Uid(), uid);
            // Closes the windows that the log-in brought, and then goes back to the board, so that
            // the next touch starts from the same place.
            Greetings(game);
            EXPECT_TRUE(ReturnToBoard(game));
        }
    }
}

// Whatever was open, and whatever goes wrong at the first touch.
TEST(Greetings, ComeInTheEndWhateverTheNightWasLike) {
    using Kind = Fault::Kind;
    const auto plan = [](Kind kind) { Engine::Part<WholeGame::OwnServer>().server->Plan({.kind = kind}); };
    // The evening is played before the clock jumps by a day, the morning right after the first
    // touch. What follows is the same for each night, so a morning has to clear away whatever
    // would keep the greetings from coming.
    const struct {
        const char* what;
        std::function<void(OpenGame&)> evening, morning;
    } nights[] = {
        {"the connection isn't there yet", [&](OpenGame&) { plan(Kind::Drop); }, [](OpenGame&) {}},
        {"a window is open",
         [](OpenGame& game) {
             game.Tap(*TopMenu::Get().stars);
             game.Run(1);
         },
         [](OpenGame& game) {
             game.Run(2);
             EXPECT_TRUE(Windows::IsOpen("StarInfo"));
             // Greetings closes only the windows on its own list, and this one isn't on it.
             Input::Get().PressKey(Key::Back);
         }},
        {"the answer is lost", [&](OpenGame&) { plan(Kind::LoseAnswer); }, [](OpenGame&) {}},
        {"the event ends on whose board the player stands",
         [](OpenGame& game) {
             const auto fair = GameRegister::Get<GameEventService>().GetActiveEventBoard(GameBoardType::Generic);
             ASSERT_TRUE(fair);
             MergeMenu::Get().Show(fair->boardId, PopupAnimationKind::DownUpBounce);
             game.Run(2);
             // Together with the 24 hours that follow each evening this makes six days. The board
             // of the event is then expected to be closed by itself.
             Clock::Get().Advance(5 * 86400);
         },
         [](OpenGame& game) {
             game.Run(3);
             EXPECT_FALSE(Windows::IsOpen<MergeMenu>());
         }},
        {"the answer to what was played is lost",
         [&](OpenGame& game) {
             // Gives the game something to report, so that the lost answer belongs to what was
             // played.
             game.GainExperience(1);
             plan(Kind::LoseAnswer);
         },
         [](OpenGame&) {}},
        {"it went on on another device",
         [](OpenGame& game) {
             EXPECT_TRUE(ReturnToBoard(game));
             const PlatformCredentials& credentials = GameRegister::Get<PlatformServices>().Credentials();
             // Signs in to the same account with its own key, as a second device would. It empties
             // every cell that is taken and sends that to the server, while the open game still
             // shows the old board.
             TestPlayer phone(*Engine::Part<WholeGame::OwnServer>().server, credentials.accountId, "phone");
             phone.key = credentials.authKey;
             phone.Login();
             for (const Ref<SlotCell>& slot : MergeMenu::Get().SlotCells)
                 if (!slot->IsEmpty()) phone.profile->mergeGrid.at(static_cast<std::size_t>(slot->Ix())) = nullptr;
             EXPECT_TRUE(phone.Sync({phone.State({MergeActionType::Sell})}).IsOk());
         },
         [](OpenGame& game) {
             game.Run(0.2);
             // The board must now be the one the other device left behind, with no item shown in
             // any slot.
             for (const Ref<SlotCell>& slot : MergeMenu::Get().SlotCells)
                 EXPECT_FALSE(slot->ItemCell()->Object().IsActive()) << slot->Ix();
         }},
        {"people wait for an answer",
         [](OpenGame& game) {
             if (Windows::IsOpen<MergeMenu>()) Input::Get().PressKey(Key::Back);
             game.Run(2);
             GameRegister::Get<PlayerProfile>().AddStars(50);
             // The profile and the record for the server must name the same 50 stars, or the two
             // would disagree about what the quest can be paid with.
             GameRegister::Get<ProgressSyncService>().RecordAction(
                 {.action = MergeActionType::Sell, .balance = {{.assetKind = AssetKind::STARS, .count = 50}}});
             QuestManager& quests = GameRegister::Get<QuestManager>();
             const auto quest = GameRegister::Get<ResourceManager>().GetQuest(1001);
             quests.CompleteQuest(quest, [&quests, quest](bool) { quests.PlayCompletion(quest); });
             // Waits up to 100 times 0.2, so 20 seconds, for the people to begin talking. The
             // night has to fall in the middle of that.
             for (int i = 0; i < 100 && !Windows::IsOpen("DialogBox"); ++i) game.Run(0.2);
             game.Run(1);
         },
         [](OpenGame& game) {
             game.Run(2);
             // A reference and not a copy, so that the loop below sees when the talk ends. It
             // gives up after 30 rounds, and then the last check fails instead of the test
             // hanging.
             const bool& isTalking = GameRegister::Get<QuestManager>().IsCompletingQuest;
             EXPECT_TRUE(isTalking);
             for (int line = 0; isTalking && line < 30; ++line) {
                 if (const Ref<SceneObject> next = Scene::Get().Find("Next"); next && next->IsActive()) game.Tap(*next);
                 game.Run(1);
             }
             EXPECT_FALSE(isTalking);
         }},
        {"the clock was set", [](OpenGame&) { Clock::Get().SetNow(Clock::Get().Now() + std::chrono::days(300)); },
         [](OpenGame&) {}},
        {"the clock was set back", [](OpenGame&) { Clock::Get().SetNow(Clock::Get().Now() - std::chrono::days(300)); },
         [](OpenGame&) {}},
    };
    OpenGame game;
    for (const auto& [what, evening, morning] : nights) {
        SCOPED_TRACE(what);
        const int logins = game.Logins();
        evening(game);
        Clock::Get().Advance(24 * 3600);
        // This is the first touch after the night, the one that is to bring the log-in.
        game.Tap({540, 5});
        morning(game);
        EXPECT_EQ(Greetings(game), "Letter ");
        // More than one is allowed, as a log-in whose answer was lost may be counted by the server
        // and then asked for again.
        EXPECT_GE(game.Logins(), logins + 1);
        EXPECT_TRUE(game.TapStars());
    }
}

// The server takes a log-in for a new start of the game, which would have forgotten what it wanted to send again.
TEST(Greetings, BringNothingTwiceThatWasWatchedFor) {
    OpenGame game;
    PlayerProfile& player = GameRegister::Get<PlayerProfile>();
    const auto product = player.GetCatalogSection(CatalogSectionId::Energy)->ProductOfType(ProductType::DailyEnergyAds);
    const int before = player.Energy();
    LocalAdMediation& ads = OutsideServices::Local<LocalAdMediation>();
    ads.Opened.Add([](const LocalAdMediation::ShownAd&) {});  // the player closes it
    BuyAfterVideo({.product = product, .placement = AdPlacementKind::EnergyAds}, nullptr);
    game.Run(6);
    LocalServer& server = *Engine::Part<WholeGame::OwnServer>().server;
    // Both faults are planned before the video is closed, since closing it is what sends the
    // purchase. The answer is lost first, and the repeat is dropped as well, so the purchase is
    // still open when the log-in comes.
    server.Plan({.kind = Fault::Kind::LoseAnswer});
    server.Plan({.kind = Fault::Kind::Drop, .exchange = 3});  // the one that asks again
    ads.Close();
    // Only a moment passes before the day does, so that the game has no time to settle the
    // purchase first.
    game.Run(0.05);
    Clock::Get().Advance(24 * 3600);
    game.Tap({540, 5});
    EXPECT_EQ(Greetings(game), "Letter ");
    // The reward counts exactly once: with 50 before and 20 in the product it must be 70. 90 would
    // mean it was booked again after the log-in, 50 that it was forgotten.
    EXPECT_EQ(player.Energy(), before + product->content.front().count);
}

// As a server elsewhere may do it: then there is nothing more to wait for.
struct RefusedLogin : ScriptedSyncTest {};

TEST_F(RefusedLogin, IsNotAskedForAgainAndAgain) {
    GameRegister::Get<Session>().OnProfileUpdated(true, true);
    GameRegister::Get<Ticker>().Add(GameRegister::Get<LaterLogin>());
    // Gives the same refusal to each request, so a game that kept asking would leave several
    // log-ins in received.
    Reply([](const GameRequest& request) -> Answer {
        return {ResponseTo<InitialSyncResponse>(request, ServerResultCode::SYNC_ERROR)};
    });
    Clock::Get().Advance(5 * 3600);
    Input::Get().PressPointer(0, {});
    // The finger stays down for half a second, so that frames pass in which the touch can be seen.
    // The 30 seconds after it leave time for further attempts.
    game->engine.RunFor(0.5);
    Input::Get().ReleasePointer(0, {});
    game->engine.RunFor(30);
    // The cast gives null for a request of another kind, which counts as no, so other requests
    // don't disturb the count.
    const auto isLogin = [](const auto& request) { return dynamic_cast<const InitialSyncRequest*>(request.get()); };
    EXPECT_EQ(std::ranges::count_if(received, isLogin), 1);
}

}  // namespace
}  // namespace hearth
