/*
 * Leads the whole game through its windows, boards and events, to compare layouts after the window
 * has changed its shape and, on request, to take pictures. Most tests first play a short game,
 * edit the account it left on disk and start again as the same player; those about events start
 * directly from changed tables. Screens come from shared lists of functions that are called in one
 * running game, with time to unfold and a general closing after each. The layout comparison runs
 * unasked, while the picture tests skip themselves unless an environment variable is set.
 */
#include <gtest/gtest.h>

#include <span>

#include "WholeGame.h"
#include "board/rules/BubbleService.h"
#include "board/screen/MergeHintController.h"
#include "board/screen/SlotCell.h"
#include "board/screen/infopanel/InfoPanel.h"
#include "board/screen/infopanel/SellDialog.h"
#include "board/screen/tasks/TasksPanel.h"
#include "core/Wait.h"
#include "data/resources/BenchRecipeResource.h"
#include "data/sync/ProgressSyncService.h"
#include "economy/screen/bank/BankMenu.h"
#include "engine/base/Text.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/world/WorldCamera.h"
#include "events/screen/pass/BattlePassItem.h"
#include "events/screen/pass/BattlePassMenuButton.h"
#include "events/screen/pass/BattlePassSide.h"
#include "events/screen/pass/BattlePassTrack.h"
#include "events/screen/race/ChestRewardsTooltip.h"
#include "location/scene/SceneObjectsContainer.h"
#include "notices/LoadingOverlay.h"
#include "notices/PopupMessage.h"
#include "quests/screen/GoToQuest.h"
#include "server/core/AccountStore.h"
#include "services/rules/ads/AdvertisingBehaviour.h"
#include "tests/engine/system/TestFolder.h"
#include "tests/hub/EveryWindow.h"
#include "tests/server/TestTables.h"
#include "ui/hud/AppMenu.h"
#include "ui/hud/BuffFlight.h"
#include "ui/popups/BackActionRegistry.h"
#include "ui/widgets/CommonButton.h"
#include "ui/widgets/RewardPresentation.h"

namespace hearth {
namespace {

// A player for whom all of it is open already, during this event.
std::filesystem::path OpenEverything(const std::filesystem::path& folder, int event = 2) {
    // The copy has to come first, since the changes below are made to the files in this folder.
    CopyTables(folder, ShippedTables());
    LeaveOneEvent(folder, event, ShippedTables());
    ChangeTable(folder, "rules/newPlayer.json", R"("level": 1)", R"("level": 8)");
    // The pattern stops before the value, so the new digits are put in front of the old ones: 50
    // would become 9050. The idle time below grows in the same way, from 60 to 100060 for example.
    ChangeTable(folder, "rules/newPlayer.json", R"("stars": )",
                R"("stars": 90)");  // before the digits that stand there
    ChangeTable(folder, "configs/parameters.json", R"("tutorial.main.available": "1")",
                R"("tutorial.main.available": "0")");
    ChangeTable(folder, "configs/parameters.json", R"("tutorial.event.available": "1")",
                R"("tutorial.event.available": "0")");
    // Nobody touches anything here for minutes, and the shop would open by itself.
    ChangeTable(folder, "configs/parameters.json", R"("offerReminder.idleDurationSec": ")",
                R"("offerReminder.idleDurationSec": "1000)");
    return folder;
}

// In these days there is something in every window.
struct AutumnGame : WholeGame {
    AutumnGame(const Options& options, const char* language) : WholeGame(options) {
        // Set once the base has built the game and before anything runs, so the first game and the
        // one that follows it both begin on 30 October 2027.
        Clock::Get().SetNow(std::chrono::sys_days(std::chrono::year(2027) / 10 / 30));
        Preferences::Get().SetText("Language", language);
    }

    // Goes from the gentlest way of closing to the roughest: the windows' own calls and the Back
    // action first, then switching off whatever is left. It takes game time, at least a second and
    // a half.
    void CloseAll() {
        Hud& hud = Hud::Get();
        if (const auto pass = Windows::Find<BattlePassPopup>(); Windows::IsOpen(pass)) pass->HideCore();
        const auto isAnyOpen = [&] {
            return Windows::IsOpen("MessageBox") || !hud.Object().GetAllBelow<PopupWindow>().empty();
        };
        // Back is tried four times at most, so a window that does not react to it cannot hold the
        // loop for ever.
        for (int i = 0; i < 4 && isAnyOpen(); ++i) {
            GameRegister::Get<BackActionRegistry>().RunBackAction();
            Run(1);
        }
        if (const auto shop = Windows::Find<BankMenu>(); Windows::IsOpen(shop)) shop->Hide();
        if (const auto talk = Windows::Find<DialogBox>(); Windows::IsOpen(talk)) talk->CloseWindow(true);
        // Gives the windows closed above a second to go, before those that remain are switched off
        // without any closing of their own.
        Run(1);
        // Some can only be answered.
        for (const Ref<PopupWindow>& open : hud.Object().GetAllBelow<PopupWindow>()) open->Object().SetActive(false);
        Windows::Find<GdprPopup>()->Object().SetActive(false);
        GameRegister::Get<MessageBoxService>().Hide();
        // Shown by hand, so that the next screen begins with the same buttons whichever way the
        // last one was closed.
        hud.MainMenuButtonsController.SetVisible(true);
        Run(0.5);
    }
};

// This player has lived here for some weeks: half of the home is repaired and there are photos of that, the board is
// half open and the bag half full.
void LiveThere(const WholeGame::Options& options, const char* language) {
    // Only the id leaves the block. The first game must have ended before its account is opened
    // and rewritten below, or two owners would work on the same files.
    int id = 0;
    {
        AutumnGame first(options, language);
        // Waiting for the server matters as much as playing: the account edited below is the
        // server's copy, not the one in the game.
        ASSERT_TRUE(first.WaitUntilPlaying() && first.WaitUntilServerKnowsAll());
        id = GameRegister::Get<PlayerProfile>().Id();
    }
    server::AccountStore accounts(DataFolder() / "server" / "players");
    // Both references point to what the store holds in memory, so nothing reaches the disk before
    // Save at the end.
    server::Account& account = *accounts.Find(id);
    ProfileStructure& profile = *account.profile;
    profile.piggyBank = MakeShared(PiggyBankStructure{
        .maxBorder = 300, .minBorder = 100, .currentAmount = 180, .paymentId = "hearthfold.piggy.bank.1"});
    // These are 13 quests, 1001 to 1013; the screen with everything repaired goes on to 1020, so
    // some remain open here.
    for (int quest = 1001; quest <= 1013; ++quest) profile.completedQuestIds->insert(quest);
    profile.exp = 40;
    account.daily.done = {{ProductType::DailyQuest_MergeItems, 41}, {ProductType::DailyQuest_CompleteTasks, 5}};
    account.collections = {{"TOOLS", CollectionStatus::LOCKED, {4, 5}, {1, 2, 3}},
                           {"PAINT", CollectionStatus::LOCKED, {2}, {1}}};
    // Times are counted from the registration and not from a clock read here, so the diary and the
    // offer agree with the account whenever this runs.
    const int now = account.registered;
    for (const int quest : {1001, 1003, 1005, 1007, 1009, 1011})
        account.diary.push_back({DiaryEvent::quest_complete, quest, now, quest == 1005 ? 0 : now});
    account.shop.instantOfferEnds = now + 3600;

    // The first 14 cells keep their flags. From there on each item loses them and counts as
    // unlocked, while empty cells are passed over.
    for (const Shared<GridItemStructure>& item : std::span(profile.mergeGrid).subspan(14)) {
        if (!item) continue;
        item->flags = 0;
        profile.unlockedItemIds->insert(item->itemId);
    }
    // The resize guarantees the slots that at() is about to reach; with fewer than five it would
    // throw.
    profile.inventory->resize(8);
    // Swapped, not copied, so that each item stays in exactly one place: bag slots 0 to 4 trade
    // with cells 56 to 60.
    for (std::size_t i = 0; i < 5; ++i) std::swap(profile.inventory->at(i), profile.mergeGrid[56 + i]);
    account.history = {};  // so what the device has kept is older
    accounts.Save(account);
}

// The content is moved a second after the opening, so of the two pictures taken of a screen, at
// 0.15 and 2.15 seconds, only the later one shows the height asked for.
void OpenShopAt(float height) {
    Hud::Get().OpenBank();
    Wait::ForSeconds(1, [height] { Windows::Find<BankMenu>()->content->SetAnchoredPosition({0, height}); });
}

void ReachNextLevel() {
    // The experience is given before the box is shown. The click comes at 1.4 seconds, between the
    // two pictures, so one shows the box before it and the other what follows.
    WholeGame::GainExperience(60);
    Windows::Find<LevelUpBox>()->Show();
    Wait::ForSeconds(1.4, [] { Windows::Find<LevelUpBox>()->HandleLevelUpClick(); });
}

// What else windows can show, and what is none.
const std::pair<const char*, void (*)()> MoreToSee[] = {
    {"languages", [] { Windows::Find<SettingsMenu>()->ShowLanguages(); }},
    {"consent to change", [] { Windows::Find<SettingsMenu>()->ShowGDRP(); }},
    {"beginning anew", [] { Windows::Find<SettingsMenu>()->OnWipeBtnClick(); }},
    {"repairs", [] { Windows::Find<TasksBox>()->ShowQuests(); }},
    {"quest", [] { GoToQuest(GameRegister::Get<QuestManager>().ActiveQuests().front(), false); }},
    {"dear quest", [] { GoToQuest(GameRegister::Get<QuestManager>().ActiveQuests().back(), false); }},
    {"family that gives", [] { Hud::Get().ShowMergeOrRewardsBox(ItemOf("TOOL_BOX", 4)); }},
    {"family of chests", [] { Hud::Get().ShowMergeOrRewardsBox(ItemOf("CHEST", 2)); }},
    {"family of bees", [] { Hud::Get().ShowMergeOrRewardsBox(ItemOf("HIVE", 3)); }},
    {"family of presents", [] { Hud::Get().ShowMergeOrRewardsBox(ItemOf("REWARD_BOX", 2)); }},
    {"family of boxes", [] { Hud::Get().ShowMergeOrRewardsBox(ItemOf("CHOICE_BOX", 2)); }},
    {"family of a wand", [] { Hud::Get().ShowMergeOrRewardsBox(ItemOf("TIER_UP_BOOSTER", 1)); }},
    {"recipe", [] { Hud::Get().ShowMergeOrRewardsBox(ItemOf("BAKERY", 2)); }},
    {"much at once",
     [] {
         std::vector<GenericAwardStructure> awards = SomeAwards();
         for (const char* family : {"TOOL_BOX", "PLANTER", "CHEST", "TOOLS", "PAINT", "SACK"})
             awards.push_back({.assetKind = AssetKind::ITEM, .count = 1, .itemId = ItemOf(family, 2)->id});
         Windows::Find<PurchaseRewardsPopup>()->Show(awards);
     }},
    {"help for a while",
     [] {
         // Started a second late, the flight is about 1.15 seconds old when the second picture is
         // taken.
         Wait::ForSeconds(1, [] {
             BuffFlight::Start({.assetKind = AssetKind::ACTIVATE_BUFF, .count = 15, .itemId = 6003}, {500, 900});
         });
     }},
    {"race, what is next",
     [] {
         Windows::Find<BoardLessEventPopup>()->Show();
         Wait::ForSeconds(1, [] { Windows::Find<BoardLessEventPopup>()->ShowRewards(); });
     }},
    {"full piggy bank",
     [] {
         // 300 is the upper border that LiveThere gave this piggy bank. The amount is not put
         // back, so later screens in the same game find it full as well.
         GameRegister::Get<PlayerProfile>().piggyBank->currentAmount = 300;
         Windows::Find<PiggyBankPopup>()->Show();
     }},
    {"letter with a gnome",
     [] {
         Windows::Find<CompensationPopup>()->Show(
             {.messageLocKey = "gift.firstGnome",
              .reward = std::vector{
                  GenericAwardStructure{.assetKind = AssetKind::ITEM, .count = 1, .itemId = ItemOf("GNOME", 1)->id}}});
     }},
    {"videos, and one more",
     [] {
         Windows::Find<AdvertisingRewardsPopup>()->Show(
             {.productType = BankProductType::COINS_ADS, .hasNext = true, .collected = "+5", .added = "+10"});
     }},
    {"personal offer without a clock", [] { Windows::Find<PersonalOfferPopup>()->ShowCoinsOffer(false); }},
    {"shop, further down", [] { OpenShopAt(1100); }},
    {"shop, at its end", [] { OpenShopAt(3000); }},
    {"next level", ReachNextLevel},
    {"short word",
     [] {
         // The 2.5 outlasts the second picture at 2.15 seconds, so the word is still there to be
         // seen.
         GameRegister::Get<PopupMessage>().ShowFixed(LocalizedText::Localize("ConnectionLost"), PopupTextColors::Red,
                                                     2.5);
     }},
    {"waiting",
     [] {
         GameRegister::Get<LoadingOverlay>().Show();
         // The overlay covers both pictures and then hides itself while CloseAll lets time run, so
         // the next screen is not covered.
         Wait::ForSeconds(2.5, [] { GameRegister::Get<LoadingOverlay>().Hide(); });
     }},
    {"all repaired",
     [] {
         std::set<int>& completed = GameRegister::Get<PlayerProfile>().completedQuestIds;
         // A copy of the set, put back as soon as ShowQuests returns; without it the screens that
         // follow would find every quest completed.
         const std::set<int> before = completed;
         for (int quest = 1001; quest <= 1020; ++quest) completed.insert(quest);
         Windows::Find<TasksBox>()->ShowQuests();
         completed = before;
     }},
    {"advertisement",
     [] {
         GameRegister::Get<AdvertisingBehaviour>().ShowRewardedVideo(AdPlacementKind::DailyDealsAds, nullptr);
         // Back is sent at 2.5 seconds, after both pictures, so that the advertisement does not
         // last into the next screen.
         Wait::ForSeconds(2.5, [] { GameRegister::Get<BackActionRegistry>().RunBackAction(); });
     }},
};

// The order counts: the screens run one after another in a single game, and some of the later ones
// change the player, such as the one that reaches the next level.
std::vector<std::pair<const char*, void (*)()>> Screens() {
    std::vector<std::pair<const char*, void (*)()>> screens;
    for (const WindowOpening& window : EveryWindow) screens.emplace_back(window.name, window.open);
    screens.insert(screens.end(), std::begin(MoreToSee), std::end(MoreToSee));
    return screens;
}

// Something that can be seen of the interface, and where, in pixels.
struct SeenThing {
    std::string path;
    Box place;

    // Paths must be equal, while place and size may each be off by less than one pixel in length:
    // a shift of 0.7 both ways, about 0.99, passes, and 0.8 both ways, about 1.13, does not.
    bool IsLike(const SeenThing& other) const {
        const auto isNear = [](Vector2 a, Vector2 b) { return (a - b).Length() < 1; };
        return path == other.path && isNear(place.min, other.place.min) && isNear(place.size, other.place.size);
    }
    friend std::ostream& operator<<(std::ostream& out, const SeenThing& thing) {
        const auto [min, size] = thing.place;
        return out << thing.path << " at " << min.x << "," << min.y << ", " << size.x << "x" << size.y;
    }
};
using SeenThings = std::vector<SeenThing>;

// Walks depth first, parents before children, so that equal scenes give equal lists. The
// comparison by index depends on this order.
void AddSeen(const SceneObject& object, SeenThings& things) {
    // Ends the whole branch, so the children of an object that is switched off are not listed,
    // even if they are active themselves.
    if (!object.IsSelfActive()) return;
    // An object without a Graphic is not listed, but its children are still visited.
    if (object.Get<Graphic>()) things.push_back({object.Path(), HudVisibility::GetWorldRect(object.Rect())});
    for (const auto& child : object.Children()) AddSeen(*child, things);
}

SeenThings WhatIsSeen() {
    GameRegister::Get<MergeHintController>().Reset();  // chance picks what it swells
    // The view of the home's camera is the first entry, so a home framed differently fails the
    // comparison just as a button out of place does.
    SeenThings things{{"the home", GameRegister::Get<AppMenu>().Home->GetAbove<WorldCamera>()->View()}};
    // Roots without a Canvas below them are left out; the home is represented by the camera's view
    // alone.
    for (const auto& root : Scene::Get().Roots())
        if (root->GetBelow<Canvas>()) AddSeen(*root, things);
    return things;
}

// Also the board, and a bubble that rises there.
std::vector<std::pair<const char*, void (*)()>> Moments() {
    std::vector moments = Screens();
    moments.emplace_back("board", [] { MergeMenu::Get().ShowMainBoard(); });
    moments.emplace_back("bubble", [] {
        // With the same seed both runs need the same number of tries and get the same path. The
        // loop ends only when a bubble has come, so the tables must allow one for this item.
        Random::Get().Seed(1);  // chance picks where it rises to
        while (!GameRegister::Get<BubbleService>().TrySpawnBubble(24, ItemOf("TOOLS", 6))) {
        }
    });
    return moments;
}

// The window takes its last shape while each screen opens, and is pulled back and forth once more when it stands there.
std::vector<SeenThings> SeenInAWindow(Vector2 first, Vector2 last) {
    // Each call has its own folder, account and game, so the two runs that are compared share no
    // saved state.
    const TestFolder folder;
    const WholeGame::Options options{.tables = OpenEverything(folder.path / "tables"), .screen = first};
    LiveThere(options, "English");
    AutumnGame game(options, "English");
    EXPECT_TRUE(game.WaitUntilPlaying());
    game.Run(2);
    game.CloseAll();
    // Closed twice because another window may follow when the first ones have gone.
    game.CloseAll();
    std::vector<SeenThings> seen;
    for (const auto& [name, open] : Moments()) {
        open();
        game.Run(0.15);
        // Adds two entries for each moment: the first after two seconds in the last shape, the
        // second after a short return to the first shape and one more second in the last.
        for (const double seconds : {2, 1}) {
            Screen::Get().SetSize(Screen::SizeFor(last));
            game.Run(seconds);
            seen.push_back(WhatIsSeen());
            // Also leaves the window in its first shape after the second look, so the next screen
            // begins to open in that shape again.
            Screen::Get().SetSize(Screen::SizeFor(first));
            game.Run(0.05);
        }
        game.CloseAll();
    }
    return seen;
}

struct WindowShape : testing::TestWithParam<std::pair<Vector2, Vector2>> {};

TEST_P(WindowShape, IsForEachThingAsIfTheGameHadBegunInIt) {
    const auto [first, last] = GetParam();
    // The expected run passes through the same function with equal shapes, so it takes the same
    // steps at the same times and only the change of shape is missing.
    const std::vector<SeenThings> expected = SeenInAWindow(last, last), found = SeenInAWindow(first, last);
    for (std::size_t i = 0; i < expected.size(); ++i) {
        // Two entries belong to each moment: entry 5 is the pulled look at moment 2, entry 4 the
        // look at its opening.
        SCOPED_TRACE(std::string(Moments()[i / 2].first) + (i % 2 ? ", pulled" : ", opening"));
        EXPECT_EQ(expected[i].size(), found[i].size());
        // Goes only as far as the shorter list, so a missing thing is reported by the sizes above
        // and not by reading past an end. Things after a missing one are compared with their
        // neighbours and fail too.
        for (std::size_t thing = 0; thing < std::min(expected[i].size(), found[i].size()); ++thing)
            EXPECT_TRUE(expected[i][thing].IsLike(found[i][thing]))
                << expected[i][thing] << "\nfound " << found[i][thing];
    }
}

INSTANTIATE_TEST_SUITE_P(, WindowShape,
                         testing::Values(std::pair(Vector2{1080, 1920}, Vector2{1920, 1080}),
                                         std::pair(Vector2{1920, 1080}, Vector2{1080, 2400})));

// Its pictures are sorted as they were taken.
struct Album {
    // Reads the size from the Screen, so the game has to exist already. An album in English at
    // 1080x1920 that begins with 300 names its first picture "En 1080x1920 300 generator".
    Album(WholeGame& game, std::string_view language, int first)
        : game(game),
          shape(Format("{0} {1}x{2}", language.substr(0, 2), static_cast<int>(Screen::Get().Size().x),
                       static_cast<int>(Screen::Get().Size().y))),
          next(first) {}
    void Add(const std::string& name) { game.TakePicture(Format("{0} {1} {2}", shape, next++, name)); }

    WholeGame& game;
    const std::string shape;
    int next;
};

// For whoever wants to see everything at once: HEARTHFOLD_PICTURES names a folder for them.
struct Pictures : testing::TestWithParam<std::tuple<const char*, Vector2>> {};

TEST_P(Pictures, OfEveryScreen) {
    if (!std::getenv("HEARTHFOLD_PICTURES")) GTEST_SKIP() << "nobody looks";
    const auto [language, shape] = GetParam();
    const TestFolder folder;
    const WholeGame::Options options{.tables = OpenEverything(folder.path / "tables"), .screen = shape};
    // Must come before the game below, which is given the same options and so finds the account
    // prepared here.
    LiveThere(options, language);
    AutumnGame game(options, language);
    Album album(game, language, 99);
    // Short enough to catch the game while it is still starting; the wait for play comes only
    // after this picture.
    game.Run(0.2);
    album.Add("start");
    ASSERT_TRUE(game.WaitUntilPlaying());
    game.Run(2);  // until the curtain has risen
    album.Add("greeting");
    game.CloseAll();
    game.CloseAll();  // an offer may follow
    MergeMenu::Get().ShowMainBoard();
    game.Run(3);
    album.Add("board");
    game.Tap(*MergeMenu::Get().Object().GetAllBelow<SlotCell>()[17]);
    game.Run(1);
    album.Add("board, an item");
    MergeMenu::Get().Hide();
    game.Run(3);
    game.CloseAll();
    album.Add("home");
    // Scrolls at the middle of the screen and lets a moment pass, so that the turn has been
    // handled before the next picture.
    const auto turnWheel = [&](float lines) {
        Input::Get().Scroll(Screen::Get().Size() * 0.5f, lines);
        game.Run(0.1);
    };
    turnWheel(-20);
    album.Add("home from farthest away");
    // Comes part of the way back from the farthest view; the home behind the screens below is seen
    // from there.
    turnWheel(5);
    for (const auto& [name, open] : Screens()) {
        SCOPED_TRACE(name);
        open();
        // The first picture catches the window in motion at 0.15 seconds, the second shows it 2
        // seconds later. The delays in MoreToSee are measured against these two moments.
        game.Run(0.15);
        album.Add(std::string(name) + " opens");
        game.Run(2);
        album.Add(name);
        game.CloseAll();
    }
}

// What the panel under the board says about a thing, and what is asked before one is sold.
TEST_P(Pictures, OfThingsOnTheBoard) {
    if (!std::getenv("HEARTHFOLD_PICTURES")) GTEST_SKIP() << "nobody looks";
    const auto [language, shape] = GetParam();
    const TestFolder folder;
    const WholeGame::Options options{.tables = OpenEverything(folder.path / "tables"), .screen = shape};
    LiveThere(options, language);
    AutumnGame game(options, language);
    ASSERT_TRUE(game.WaitUntilPlaying());
    for (const Ref<PopupWindow>& open : Hud::Get().Object().GetAllBelow<PopupWindow>()) open->Object().SetActive(false);
    PlayerProfile& player = GameRegister::Get<PlayerProfile>();
    // Replaces what the cell held and returns a handle to the same item, so changes made through
    // the list of things below show on the board.
    const auto put = [&](std::size_t cell, std::string_view family, int level, const GridItemOptions& options = {}) {
        return player.mergeGrid.at(cell) = player.AssignUid(GridItem::Create(ItemOf(family, level), options));
    };
    const std::pair<const char*, Shared<GridItem>> things[] = {
        {"generator", put(21, "TOOL_BOX", 4)},
        {"hive", put(22, "HIVE", 4)},
        {"chest", put(23, "CHEST", 2)},
        {"stars", put(24, "COINS", 2)},
        {"in a web", put(25, "BAKERY", 5, {.isLocked = true})},
        {"wand", put(26, "TIER_UP_BOOSTER", 1)},
        {"choice box", put(27, "CHOICE_BOX", 1)},
        {"gnome", put(28, "GNOME", 2)},
        {"empty bench", put(29, "STOVE", 3)},
        {"bench", put(30, "STOVE", 3)},
        {"bench at work", put(31, "STOVE", 3)},
        {"bench that is done", put(32, "STOVE", 3)},
    };
    // Entries 8 to 11 are the same STOVE in four states: 8 stays empty, 9 receives an ingredient,
    // 10 has 180 seconds left to work, and 11 holds its results.
    things[9].second->TryPutIntoBench(GridItem::Create(ItemOf("HARVEST", 2)));
    // The recipe is set before RecipeRes is asked for its results two lines below.
    things[10].second->benchRecipeId = things[11].second->benchRecipeId = 4;
    things[10].second->onRechargeTill = static_cast<int>(GameRegister::Get<ServerClock>().Now()) + 180;
    things[11].second->guaranteedItems = things[11].second->RecipeRes()->resultItems;
    things[11].second->storedItems = 2;
    MergeMenu& board = MergeMenu::Get();
    board.ShowMainBoard();
    game.Run(3);
    const InfoPanel& panel = *board.Object().GetBelow<InfoPanel>(true);
    Album album(game, language, 300);
    for (std::size_t i = 0; i < std::size(things); ++i) {
        // The things were put into cells 21 to 32 in the order of the list, so entry i lies in
        // cell 21 + i; a new entry has to keep to that.
        board.UpdateSelectedSlot(static_cast<int>(21 + i));
        game.Run(1);
        album.Add(things[i].first);
        // Which of the two buttons explains the item depends on the item, so the one that is
        // active is tapped.
        panel.TooltipBtn->Object().IsActive() ? game.Tap(*panel.TooltipBtn) : game.Tap(*panel.BigInfoBtn);
        game.Run(1);
        album.Add(std::string(things[i].first) + " explained");
    }
    // These are the gnome and the bench with an ingredient in it.
    for (const std::size_t i : {7, 9}) {
        board.sellDialog->Show(*things[i].second);
        game.Run(1);
        album.Add(Format("selling a {0}", things[i].first));
    }
    // Switched off so that the dialog does not stand before the orders in the last picture.
    board.sellDialog->Object().SetActive(false);
    board.TasksPanel->ScrollTo(1, 0);
    game.Run(1);
    album.Add("the last orders");
}

// An event is running, and the player is at its board if it has one.
struct EventInAutumn : TestFolder, AutumnGame {
    // TestFolder is the first base, so its path exists when the tables are written for the second
    // one, and the folder goes only after the game has ended.
    EventInAutumn(int event, const char* language, Vector2 screen)
        : AutumnGame({.tables = OpenEverything(path / "tables", event), .screen = screen}, language) {
        EXPECT_TRUE(WaitUntilPlaying());
        for (const Ref<PopupWindow>& open : Hud::Get().Object().GetAllBelow<PopupWindow>())
            open->Object().SetActive(false);
        // The tables were left with a single event, so the first board is the one that belongs to
        // it.
        board = GameRegister::Get<PlayerProfile>().gameBoards.front();
        // Such an event has no board to open; the caller still gets its parameters in board.
        if (board->type == GameBoardType::BoardLess) return;
        MergeMenu::Get().Hide({.staysOnBoard = true});
        MergeMenu::Get().Show(event, PopupAnimationKind::DownUpBounce);
        Run(6);  // until nothing stands before what is written there
    }

    Shared<GameBoardParams> board;
};

TEST_P(Pictures, OfEventsWithABoard) {
    if (!std::getenv("HEARTHFOLD_PICTURES")) GTEST_SKIP() << "nobody looks";
    const auto [language, shape] = GetParam();
    for (const int event : {1, 3}) {
        EventInAutumn game(event, language, shape);
        // Begins at 410 for event 1 and at 430 for event 3; with four pictures each, the numbers
        // never meet.
        Album album(game, language, 400 + 10 * event);
        const Shared<GameBoardParams>& board = game.board;
        board->level = 4;
        board->experience = 28;
        board->battlePassAwardStates = std::vector{BattlePassAwardStateStructure{.level = 3, .free = 1}};
        // The level and experience were written straight into the board's parameters, so the
        // button is told to build itself anew before its picture.
        MergeMenu::Get().BattlePassButton->Rebuild();
        album.Add("event's board");
        MergeMenu::Get().BattlePassButton.As<BattlePassMenuButton>()->OnClick();
        game.Run(2);
        album.Add("pass, new levels");
        game.Run(5);
        album.Add("pass");
        Windows::Find<BattlePassPurchasePopup>()->Show(nullptr, nullptr);
        game.Run(2);
        album.Add("pass bought");
    }
}

// What the race and the passes give flies out of what it lay in.
TEST_P(Pictures, OfAwardsOfEvents) {
    if (!std::getenv("HEARTHFOLD_PICTURES")) GTEST_SKIP() << "nobody looks";
    const auto [language, shape] = GetParam();
    for (const int event : {1, 2}) {
        EventInAutumn game(event, language, shape);
        Album album(game, language, 500 + 20 * event);
        const bool isRace = game.board->type == GameBoardType::BoardLess;
        const AssetKind points = isRace ? AssetKind::EVENT_CURRENCY : AssetKind::GameBoardEvent_BpExperience;
        // Each point is added to the track here and also recorded as a merge with the same
        // balance, so that the server hears of what the game already shows.
        for (int point = 0; point < 40; ++point) {  // as merges bring them
            EventTrack::AddPoints(*game.board, 1);
            GameRegister::Get<ProgressSyncService>().RecordAction(
                {.action = MergeActionType::Merge, .balance = {{.assetKind = points, .count = 1}}});
        }
        if (isRace) {
            Windows::Find<BoardLessEventPopup>()->Show();
            game.Run(2.6);
        } else {
            MergeMenu::Get().BattlePassButton.As<BattlePassMenuButton>()->OnClick();
            game.Run(9);
            game.Tap(*Windows::Find<BattlePassPopup>()->track->Items().front()->free->collect);
        }
        // Fourteen pictures at steps of 0.15 follow about 2.1 seconds of the flight. For the race
        // they start without a tap, for the pass right after the tap on its first free award.
        for (int i = 0; i < 14; ++i) {
            album.Add(isRace ? "award of the race" : "award of the pass");
            game.Run(0.15);
        }
        if (!isRace) continue;
        Windows::Find<BoardLessEventPopup>()->rewardsTooltip->Show(
            RewardPresentation::ParseRewards("ENERGY:10, DoublingEventCurrency:15"));
        game.Run(1);
        album.Add("race, two things are next");
    }
}

INSTANTIATE_TEST_SUITE_P(, Pictures,
                         testing::Combine(testing::Values("English", "Russian"),
                                          testing::Values(Vector2{1080, 1920}, Vector2{1080, 2400}, Vector2{1536, 2048},
                                                          Vector2{1920, 1080})),
                         [](const auto& info) {
                             // Test names may hold only letters, digits and underscores, so the
                             // parts are joined without the spaces an Album uses:
                             // English1080x1920.
                             const Vector2 shape = std::get<1>(info.param);
                             return Format("{0}{1}x{2}", std::get<0>(info.param), static_cast<int>(shape.x),
                                           static_cast<int>(shape.y));
                         });

}  // namespace
}  // namespace hearth
