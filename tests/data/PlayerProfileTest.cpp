/*
 * Checks that a player's state survives the way into its stored record and back, and what becomes
 * of it when a record is short, partial, faulty or names items that the configuration lacks.
 * Furnish fills the profile of a SmallGame, ToStructure turns it into a record, ToJson and
 * FromJson carry that through text, and Apply brings it into a profile. Comparing whole JSON texts
 * also catches differences in fields that no test names. Where the configuration changes, the
 * items are registered first and MarkLoaded comes last, after which items already in the profile
 * follow the new rows.
 */
#include "data/model/PlayerProfile.h"

#include <gtest/gtest.h>

#include <boost/json/parse.hpp>
#include <boost/mp11/algorithm.hpp>
#include <limits>

#include "SmallGame.h"
#include "data/model/CurrentBoardContext.h"
#include "data/model/GameBoardParams.h"
#include "engine/base/Error.h"
#include "engine/record/Json.h"
#include "protocol/record/ProfileRecords.h"

namespace hearth {
namespace {

TEST(PlayerProfile, CountersStayWithinTheirLimits) {
    SmallGame game;
    PlayerProfile& profile = game.profile;
    std::vector<int> heard;
    profile.CreditsChanged.Add([&](int credits) { heard.push_back(credits); });
    profile.SetCredits(30);
    profile.AddCredits(-50);
    EXPECT_EQ(profile.Credits(), 0);
    profile.AddCredits(5);
    // 5 plus the largest int would overflow, so the sum has to stop at that largest value.
    profile.AddCredits(std::numeric_limits<int>::max());
    EXPECT_EQ(profile.Credits(), std::numeric_limits<int>::max());
    // Listeners hear the amount asked for, not the change that came of it: 30 less 50 stops at 0,
    // yet -50 is reported. SetCredits tells this listener nothing, so 30 isn't in the list.
    EXPECT_EQ(heard, (std::vector{-50, 5, std::numeric_limits<int>::max()}));

    profile.AddStars(-9);
    profile.AddEnergy(-1000);
    profile.AddExp(-1);
    profile.SetLevel(300);
    // Stars and energy stop at zero, whereas experience may go down to -1. A level of 300 comes
    // back as 300 - 256 = 44.
    EXPECT_EQ((std::vector{profile.Stars(), profile.Energy(), profile.Exp(), profile.Level()}),
              (std::vector{0, 0, -1, 44}));
}

// One of everything that a player may have after some weeks.
void Furnish(SmallGame& game) {
    PlayerProfile& profile = game.profile;
    profile.SetId(42);
    profile.SetExp(17);
    profile.SetAdsViews(3);
    profile.SetEnergyUpdateTime(99);
    profile.name = "Ida";
    profile.mergeGrid[0] = game.Make("cupboard_3");
    // 62 is the last of the 63 cells, so both ends of the grid are in use.
    profile.mergeGrid[62] = game.Make("mug_2", {.isLocked = true, .isHidden = true});
    // This brings the inventory to seven slots, the number that the tests of Reset and Apply count
    // on.
    profile.AddInventorySlots(2);
    profile.inventory[0] = game.Make("bench_1");
    profile.inbox.push_back(game.Make("flower_1"));
    profile.bubbles.push_back(game.Make("cupboard_3", {.bubbleResId = 2}));
    profile.CountGlobalDrop(11101);
    profile.completedQuestIds = {1, 2};
    profile.unlockedItemIds = {10001};
    profile.SetUnlockedQuestsParams({{.id = 3, .requiredStars = 2, .reward = {{AssetKind::CREDITS, 5}}}});
    profile.buffStates = {{.buffId = 6002, .expired = 99}};
    profile.piggyBank = MakeShared<PiggyBankStructure>(100, 10, 55);
    profile.giftMarathon = MakeShared<GiftMarathonStructure>(1, 99);
    auto board = MakeShared<GameBoardParams>();
    board->boardId = 7;
    board->type = GameBoardType::Generic;
    board->finish = 99;
    board->level = 2;
    board->experience = 120;
    board->skinName = "fair";
    board->titleKey = "event.7.title";
    board->inbox = {game.Make("flower_1")};
    board->mergeGrid.resize(PlayerProfile::gridSize);
    board->mergeGrid[5] = game.Make("flower_2");
    board->bubbles = GridCells{game.Make("flower_2", {.bubbleResId = 2})};
    board->completedQuestIds = {1};
    board->unlockedQuestsParams = {{.id = 2}};
    board->unlockedItemIds = {10001};
    // The award states are optional, so emplace has to create the list before a row can go into
    // it.
    board->battlePassAwardStates.emplace().push_back({.level = 1, .free = 1});
    board->hasBattlePass = true;
    // The second board stays bare, so that the way there and back also covers optional parts that
    // were never set, such as its bubbles.
    profile.gameBoards = {board, MakeShared<GameBoardParams>()};
}

// What was never filled in.
template <class Record>
std::set<std::string> FieldsMissingIn(const Record& record) {
    const boost::json::object stored = boost::json::parse(ToJson(record, JsonForm::Store)).as_object();
    std::set<std::string> missing;
    // The names come from Boost.Describe, so a new field is checked without being listed here,
    // provided that the record describes it. Inherited members would need mod_inherited as well.
    boost::mp11::mp_for_each<boost::describe::describe_members<Record, boost::describe::mod_any_access>>(
        [&](const auto& field) {
            // A field is missing if the JSON lacks its name or holds an empty array there. A zero
            // or an empty text that is written out counts as present.
            const boost::json::value* const value = stored.if_contains(field.name);
            if (!value || (value->is_array() && value->get_array().empty())) missing.insert(field.name);
        });
    return missing;
}

// Whoever adds a field to these records names it also in PlayerProfile and GameBoardParams, there and back, and in
// Furnish. Otherwise the player would lose at the next start what it holds.
TEST(PlayerProfile, FillsInEveryFieldOfItsRecord) {
    SmallGame game;
    Furnish(game);
    const ProfileStructure record = game.profile.ToStructure();
    using Fields = std::set<std::string>;
    Fields missing = FieldsMissingIn(record);
    missing.erase("lang");  // there may be none yet
    // The comparison is exact: it fails when another field goes missing, and also when one of
    // these five gets filled in.
    EXPECT_EQ(missing, (Fields{"lastPaymentTime", "loginCount", "skins", "splitBooster", "syncTime"}))
        << "only the server keeps these";
    EXPECT_EQ(FieldsMissingIn(record.gameBoards[0]), Fields{"tutorialStages"}) << "the same";
}

TEST(PlayerProfile, ComesBackFromItsRecordAsItWas) {
    SmallGame game;
    Furnish(game);
    const ProfileStructure record = game.profile.ToStructure();
    const auto stored = FromJson<ProfileStructure>(ToJson(record, JsonForm::Store));
    // The board's experience goes by another name in the record, so a slip between the two would
    // show here.
    EXPECT_EQ(record.gameBoards[0].bpExperience, 120);
    EXPECT_FALSE(record.gameBoards[1].bubbles);

    PlayerProfile other;
    // With true the record is taken as the whole state, board and all. With false, as a later test
    // shows, the grid and the credits stay as they were.
    other.Apply(stored, true);
    EXPECT_EQ(ToJson(other.ToStructure()), ToJson(record));
    // Nobody sets these ids directly: they follow from the quest parameters, of which Furnish gave
    // one, with id 3.
    EXPECT_EQ(other.UnlockedQuestIds(), std::set{3});
}

TEST(PlayerProfile, WhoBeginsAnewHasWhatANewPlayerHas) {
    SmallGame game;
    Furnish(game);
    game.profile.Reset();
    const ProfileStructure left = game.profile.ToStructure();
    ProfileStructure fresh = PlayerProfile().ToStructure();
    // Reset keeps the id, the name, the grid and the number of slots. These lines give the new
    // player the same, and everything else must then match by itself.
    fresh.id = 42;
    fresh.name = "Ida";
    fresh.mergeGrid = left.mergeGrid;  // until the server's has come
    fresh.inventory->resize(7);
    EXPECT_EQ(ToJson(left), ToJson(fresh));
}

TEST(PlayerProfile, AnOrderlyRecordMayBringLessThanEverything) {
    SmallGame game;
    Furnish(game);
    ProfileStructure record;
    // Two cells are enough: Apply fills the grid up to 63, and what lay beyond them, such as the
    // mug in cell 62, is gone.
    record.mergeGrid = {nullptr, GridItem::ToStructure(game.Make("mug_1"))};
    record.inbox = {MakeShared<GridItemStructure>()};  // no configuration knows it
    game.profile.Apply(record, true);
    EXPECT_EQ(game.profile.mergeGrid.size(), 63u);
    EXPECT_EQ(game.profile.mergeGrid[1]->itemId, 10001);
    EXPECT_FALSE(game.profile.mergeGrid[62]);
    EXPECT_TRUE(game.profile.inbox.empty());
    EXPECT_EQ(game.profile.inventory, GridCells(7)) << "the slots stay, their items don't";
    // An absent set means that nothing was said about it, so the old ids stay. An empty set would
    // be a different message.
    EXPECT_EQ(game.profile.completedQuestIds, (std::set{1, 2}));

    record.inventory = GridItems(3);
    record.inventory->back() = GridItem::ToStructure(game.Make("mug_1"));  // older servers left gaps
    game.profile.Apply(record, true);
    EXPECT_EQ(game.profile.inventory.size(), 3u);
    // The only item came in the last of three slots and ends up in the first, so Apply closes the
    // gaps. The slot count follows the record, from 7 down to 3.
    EXPECT_TRUE(game.profile.inventory[0]);
}

TEST(PlayerProfile, APartialRecordLeavesTheBoardAlone) {
    SmallGame game;
    Furnish(game);
    ProfileStructure record;
    record.id = 43;
    record.credits = 999;
    record.inventory = GridItems(9);
    record.completedQuestIds = std::set{5};
    // The cells are copied before Apply, as a reference would only compare the grid with itself.
    const GridCells grid = game.profile.mergeGrid;
    game.profile.Apply(record, false);
    EXPECT_EQ(game.profile.Id(), 43);
    EXPECT_EQ(game.profile.Credits(), 100);
    EXPECT_EQ(game.profile.mergeGrid, grid);
    // The slots grow from 7 to 9, but the bench in the first one stays although the record's slots
    // are all empty. The set of quests, in contrast, is replaced and not merged.
    EXPECT_EQ(game.profile.inventory.size(), 9u);
    EXPECT_TRUE(game.profile.inventory[0]);
    EXPECT_EQ(game.profile.completedQuestIds, std::set{5});
}

TEST(PlayerProfile, AFaultyRecordChangesNothing) {
    SmallGame game;
    Furnish(game);
    const std::string before = ToJson(game.profile.ToStructure());
    ProfileStructure record;
    // The id is valid and differs from the present one, so it would give away an Apply that had
    // begun to write before it came upon the faulty board.
    record.id = 99;
    record.gameBoards.emplace_back().boardId = 7;  // without its sets of ids
    EXPECT_THROW(game.profile.Apply(record, true), FormatError);
    EXPECT_EQ(ToJson(game.profile.ToStructure()), before);
}

TEST(PlayerProfile, ItemsGoOnInANewConfiguration) {
    SmallGame game;
    Furnish(game);
    auto rows = SmallGame::Items();
    for (auto& row : rows) {
        if (row.id == 11003) row.speedUpPrice = 12;
        if (row.id == 11401) row.benchCapacity = 3;
    }
    std::erase_if(rows, [](const auto& row) { return row.id == 10101; });
    for (auto& row : rows)
        row.guaranteedItemsStr = row.id == 11301 ? "mug_1" : row.id == 11201 ? "" : row.guaranteedItemsStr;
    // The pointer is held across the change, which shows that the same object takes the new price
    // and keeps its own state, here the one stored item.
    const auto cupboard = game.profile.mergeGrid[0];
    cupboard->storedItems = 1;
    game.resources.RegisterBenchRecipes({});
    game.resources.RegisterItems(rows);
    game.resources.MarkLoaded();
    EXPECT_EQ(cupboard->SpeedUpPrice(), 12);
    EXPECT_EQ(cupboard->storedItems, 1);
    // The bench had been made before its capacity became 3, so its places have to follow the new
    // row.
    EXPECT_EQ(game.profile.inventory[0]->containedItems.size(), 3u);
    EXPECT_EQ(game.profile.inbox[0]->ItemRes->Key(), "flower_1") << "an item that is no more stays what it was";
}

// A configuration that lacks a kind by mistake must not cost the players theirs.
TEST(PlayerProfile, AnItemThatNoConfigurationKnowsLiesThereClosedAndGoesBackAsItCame) {
    SmallGame game;
    Furnish(game);
    const std::string json = ToJson(game.profile.ToStructure());
    const auto rows = SmallGame::Items();
    auto without = rows;
    // These are the rows of the cupboard in the first cell and of the bench in the inventory.
    std::erase_if(without, [](const auto& row) { return row.id == 11003 || row.id == 11401; });
    game.resources.RegisterItems(without);
    game.profile.Apply(FromJson<ProfileStructure>(json), true);
    EXPECT_TRUE(game.profile.mergeGrid[0]->isHidden);
    EXPECT_TRUE(game.profile.inventory[0]);
    // The item is hidden only while its row is lacking. That must not get into the record, or the
    // player's item would stay hidden for good once it was saved.
    EXPECT_EQ(ToJson(game.profile.ToStructure()), json);

    game.resources.RegisterItems(rows);
    game.resources.MarkLoaded();
    EXPECT_EQ(game.profile.mergeGrid[0]->ItemRes->Key(), "cupboard_3");
    // With its row back, the item shows the state it was recorded with, without another Apply.
    EXPECT_FALSE(game.profile.mergeGrid[0]->isHidden);
    EXPECT_EQ(ToJson(game.profile.ToStructure()), json);
}

TEST(PlayerProfile, KnowsWhichAdvertisementsAreOff) {
    PlayerProfile profile;
    const auto bubble = AdPlacementKind::BubbleItemRedeemAds;
    EXPECT_TRUE(profile.IsAdPlacementEnabled(bubble, "mug"));
    profile.adsPlacementStatus = {{.adPlacement = bubble, .extraParam = "ITEMS"},
                                  {.adPlacement = AdPlacementKind::EnergyAds, .disabled = true},
                                  {.adPlacement = AdPlacementKind::CoinsAds}};
    // The entry with ITEMS turns the bubble off for an item such as mug, but neither for COINS nor
    // for an empty parameter. The energy entry is off through its flag, and the last one, with
    // neither, changes nothing.
    EXPECT_FALSE(profile.IsAdPlacementEnabled(bubble, "mug"));
    EXPECT_TRUE(profile.IsAdPlacementEnabled(bubble, "COINS"));
    EXPECT_TRUE(profile.IsAdPlacementEnabled(bubble, ""));
    EXPECT_FALSE(profile.IsAdPlacementEnabled(AdPlacementKind::EnergyAds, ""));
    EXPECT_TRUE(profile.IsAdPlacementEnabled(AdPlacementKind::CoinsAds, "any"));
}

TEST(PlayerProfile, FindsBuffsAndSales) {
    SmallGame game;
    game.profile.buffStates = {{.buffId = 1}, {.buffId = 6002, .expired = 99}};
    EXPECT_EQ(game.profile.FindBuffState(BuffKind::SuspendEnergyUse)->expired, 99);
    // The buff with id 1 is no match for either kind, so the search must pass over it and may find
    // nothing.
    EXPECT_FALSE(game.profile.FindBuffState(BuffKind::Bag));

    const auto section = MakeShared<CatalogSectionStructure>();
    section->sectionId = CatalogSectionId::FlashSale;
    section->products = {MakeShared<ProductStructure>(), MakeShared<ProductStructure>()};
    section->products[1]->content = {{.assetKind = AssetKind::ITEM, .itemId = 10002}};
    EXPECT_EQ(game.profile.FindFlashSaleProduct(10002).index, -1);
    game.profile.ApplyProductsCatalog({.catalogSections = {section}});
    // The index is the place within the section: the first product has no content and is passed
    // over, so the second gives 1. Before any catalog has come it is -1.
    EXPECT_EQ(game.profile.FindFlashSaleProduct(10002).index, 1);
    EXPECT_FALSE(game.profile.FindFlashSaleProduct(10001).product);
}

TEST(CurrentBoardContext, ShowsTheBoardThatThePlayerIsOn) {
    SmallGame game;
    Furnish(game);
    auto& board = GameRegister::Get<CurrentBoardContext>();
    // The addresses are compared because the context has to hand out the profile's own grid.
    // Changes made to a copy would be lost.
    EXPECT_EQ(&board.Grid(), &game.profile.mergeGrid);
    board.BoardId = 7;
    EXPECT_EQ(board.Grid()[5]->itemId, 10102);
    EXPECT_EQ(board.Experience(), 120);
    // The main board's inventory holds a bench, but it must not show through on an event board.
    EXPECT_TRUE(board.Inventory().empty());
    board.BoardId = 8;  // its event is over
    EXPECT_TRUE(board.Grid().empty());
    // Without a board there is still a list to write to, so callers needn't ask first. What they
    // put there is gone at the next call.
    board.Inbox().push_back(nullptr);
    EXPECT_TRUE(board.Inbox().empty());
    EXPECT_FALSE(board.Quests());
}

}  // namespace
}  // namespace hearth
