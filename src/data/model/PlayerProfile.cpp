/*
 * Holds the live state of the player and carries it to and from ProfileStructure. Apply turns a
 * record into items and counters, play then changes them through small methods that keep their
 * limits, and ToStructure makes a record of the result. AdoptResources moves the items over to
 * another configuration. The list of unlocked quests and the set of their ids belong together and
 * are changed in one place. The Find and Get methods only read.
 */
#include "data/model/PlayerProfile.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "core/NumberUtils.h"
#include "core/collections/CollectionUtils.h"
#include "data/model/GameBoardParams.h"
#include "data/resources/ResourceManager.h"
#include "engine/base/Error.h"
#include "engine/base/Text.h"
#include "engine/record/Enum.h"
#include "engine/system/Device.h"
#include "engine/system/Localization.h"
#include "protocol/record/ProfileRecords.h"

namespace hearth {

namespace {

// Only for a profile that has just been made: Reset keeps the number of slots, and Apply can
// change it.
constexpr std::size_t firstInventorySlots = 5;

// Adds in 64 bits, so the sum can't overflow before toInt gets it: 2147483647 and 1 arrive there
// as 2147483648.
int Sum(int a, int b) {
    return NumberUtils::toInt(std::int64_t(a) + b);
}

}  // namespace

// The sizes are set here because Reset empties the slots of the inventory but makes none.
PlayerProfile::PlayerProfile() : mergeGrid(gridSize), inventory(firstInventorySlots) {
    Reset();
}

// The header only declares GameBoardParams. Here it is complete, where the list of boards is
// destroyed.
PlayerProfile::~PlayerProfile() = default;

void PlayerProfile::Reset() {
    level_ = 1;
    exp_ = 0;
    energy_ = 100;
    energyUpdateTime_ = 0;
    stars_ = 1;
    credits_ = 100;
    adsViews_ = 0;
    offerPayments.clear();
    gridItemUidSeq = 0;
    // Filled and not cleared, as the size is the number of slots that the player owns: seven slots
    // stay seven, all empty.
    std::ranges::fill(inventory, nullptr);
    inbox.clear();
    bubbles.clear();
    buffStates.clear();
    gameBoards.clear();
    piggyBank = nullptr;
    giftMarathon = nullptr;
    // Goes through the setter so that the set of quest ids is emptied along with the list.
    SetUnlockedQuestsParams({});
    completedQuestIds.clear();
    questStages.clear();
    unlockedItemIds.clear();
    globalDropCount.clear();
    obtainedGenerators.clear();
}

ProfileStructure PlayerProfile::ToStructure() const {
    ProfileStructure record;
    record.id = id_;
    record.lang = Localization::Get().Current();
    record.name = name;
    record.level = level_;
    record.exp = exp_;
    record.stars = stars_;
    record.credits = credits_;
    record.energy = energy_;
    record.energyUpdateTime = static_cast<int>(energyUpdateTime_);
    record.adsViews = adsViews_;
    record.gridItemUidSeq = gridItemUidSeq;
    record.mergeGrid = GridItem::ToStructures(mergeGrid);
    record.inventory = GridItem::ToStructures(inventory);
    record.inbox = GridItem::ToStructures(inbox);
    record.bubbles = GridItem::ToBubbleStructures(bubbles);
    record.unlockedQuestsParams = unlockedQuestsParams_;
    record.completedQuestIds = completedQuestIds;
    record.unlockedItemIds = unlockedItemIds;
    record.globalDropCount = globalDropCount;
    // An empty list is left out of the record, and Apply keeps what it has when the list is
    // absent.
    if (!buffStates.empty()) record.buffStates = buffStates;
    if (!obtainedGenerators.empty()) record.obtainedGenerators = obtainedGenerators;
    for (const Shared<GameBoardParams>& board : gameBoards) record.gameBoards.push_back(board->ToRecord());
    record.piggyBank = piggyBank;
    record.giftMarathon = giftMarathon;
    return record;
}

void PlayerProfile::Apply(const ProfileStructure& record, bool full) {
    // A record without an inventory says nothing about slots, so the present number stands.
    const std::size_t slots = record.inventory ? record.inventory->size() : inventory.size();
    if (full) {
        // What can fail comes first; from there on everything is only moved into place.
        GridCells newGrid = GridItem::FromStructures(record.mergeGrid);
        GridCells newInventory = record.inventory ? GridItem::FromStructures(*record.inventory) : GridCells();
        GridCells newInbox = GridItem::FromStructures(record.inbox);
        GridCells newBubbles = GridItem::FromStructures(record.bubbles);
        std::vector<Shared<GameBoardParams>> newBoards;
        for (const GameBoardStructure& board : record.gameBoards)
            newBoards.push_back(GameBoardParams::FromRecord(board));

        // The board has 63 cells whatever the record holds: 60 records leave three empty cells at
        // the end, and what lies beyond the 63rd is cut off.
        newGrid.resize(gridSize);
        CloseGaps(newInventory);
        // Whatever CloseGaps does to the length, there is one cell for each slot again.
        newInventory.resize(slots);
        // The inbox and the bubbles are plain queues without fixed places, so records that gave no
        // item leave no hole. On the board an empty cell has to stay, or the items after it would
        // move.
        std::erase(newInbox, nullptr);
        std::erase(newBubbles, nullptr);
        mergeGrid = std::move(newGrid);
        inventory = std::move(newInventory);
        inbox = std::move(newInbox);
        bubbles = std::move(newBubbles);
        gameBoards = std::move(newBoards);
        piggyBank = record.piggyBank;
        giftMarathon = record.giftMarathon;

        SetLevel(record.level);
        exp_ = record.exp;
        SetStars(record.stars);
        credits_ = record.credits;
        SetEnergy(record.energy);
        energyUpdateTime_ = record.energyUpdateTime;
        adsViews_ = record.adsViews;
        gridItemUidSeq = record.gridItemUidSeq;
        if (record.globalDropCount) globalDropCount = *record.globalDropCount;
        if (record.buffStates) buffStates = *record.buffStates;
        SetUnlockedQuestsParams(record.unlockedQuestsParams);
    }
    id_ = record.id;
    name = record.name;
    // Slots are never taken away here: with 8 slots a partial record of 6 leaves 8, with 5 it
    // gives 6. After a full one the size already fits.
    if (inventory.size() < slots) inventory.resize(slots);
    if (record.completedQuestIds) completedQuestIds = *record.completedQuestIds;
    // These also grow in play, and a record that comes in part doesn't know of the latest.
    const auto take = [&](std::set<int>& mine, const Maybe<std::set<int>>& theirs) {
        if (!theirs) return;
        // With 1, 2 here and 2, 3 in the record, a full one leaves 2, 3 and a partial one 1, 2, 3.
        if (full) mine.clear();
        mine.insert(theirs->begin(), theirs->end());
    };
    take(unlockedItemIds, record.unlockedItemIds);
    take(obtainedGenerators, record.obtainedGenerators);
}

void PlayerProfile::AdoptResources(const ResourceManager& resources) {
    const auto adopt = [&](GridCells& cells) {
        for (Shared<GridItem>& item : cells) {
            const Shared<const ItemResource>& resource = item ? resources.GetItem(item->itemId) : nullptr;
            // Passes over empty cells, kinds that this configuration doesn't know either, and
            // items that already have this very resource.
            if (!resource || resource == item->ItemRes) continue;
            if (item->unknown)
                item = GridItem::FromStructure(GridItem::ToStructure(item));
            else
                item->AdoptResource(resource);
        }
    };
    adopt(mergeGrid);
    adopt(inventory);
    adopt(inbox);
    adopt(bubbles);
    for (const Shared<GameBoardParams>& board : gameBoards) {
        adopt(board->mergeGrid);
        adopt(board->inbox);
        if (board->bubbles) adopt(*board->bubbles);
    }
}

void PlayerProfile::SetStars(int stars) {
    stars_ = std::max(0, stars);
}

void PlayerProfile::AddStars(int stars) {
    SetStars(Sum(stars_, stars));
}

void PlayerProfile::AddCredits(int credits) {
    credits_ = std::max(0, Sum(credits_, credits));
    // Raised after the change, so listeners already see the new sum. With 30 credits, adding -50
    // leaves 0 and still reports -50.
    CreditsChanged.Raise(credits);
}

void PlayerProfile::SetEnergy(int energy) {
    energy_ = std::max(0, energy);
}

// SetEnergy keeps the floor: 20 with -30 added gives 0.
void PlayerProfile::AddEnergy(int energy) {
    SetEnergy(Sum(energy_, energy));
}

void PlayerProfile::AddExp(int exp) {
    exp_ = Sum(exp_, exp);
}

Shared<GridItem> PlayerProfile::AssignUid(Shared<GridItem> item) {
    // Counts up first, so the sequence holds the last uid given and the first after a Reset is 1.
    // It is stored with the profile, so a reloaded one goes on from there. The item must not be
    // none.
    item->uid = gridItemUidSeq = Sum(gridItemUidSeq, 1);
    return item;
}

void PlayerProfile::AddInventorySlots(int count) {
    // A negative count is taken as 0. Cast to an unsigned size as it is, it would become a huge
    // number.
    inventory.resize(inventory.size() + static_cast<std::size_t>(std::max(0, count)));
}

void PlayerProfile::TrimInventory(int count) {
    // Only shortens: a count above the present size changes nothing. Items in the slots cut off
    // leave the inventory with them.
    inventory.resize(std::min(inventory.size(), static_cast<std::size_t>(std::max(0, count))));
}

std::vector<GridItemHolder> PlayerProfile::FindInventoryItems(int itemId) const {
    std::vector<GridItemHolder> found;
    for (const Shared<GridItem>& item : inventory)
        if (item && item->itemId == itemId) found.push_back({.Item = item, .IsOnBoard = false});
    return found;
}

std::vector<GridItemHolder> PlayerProfile::FindInventoryItems(std::string_view key) const {
    return FindInventoryItems(GameRegister::Get<ResourceManager>().GetItemByKey(key)->id);
}

int PlayerProfile::GetGlobalDropCount(int itemId) const {
    return CollectionUtils::getOrNull(globalDropCount, itemId);
}

void PlayerProfile::CountGlobalDrop(int itemId) {
    // A kind that isn't in the map yet starts from 0, so its first drop makes it 1.
    ++globalDropCount[itemId];
}

void PlayerProfile::AddObtainedGenerator(int itemId) {
    obtainedGenerators.insert(itemId);
}

// The only place that writes either member, so the ids match the list.
void PlayerProfile::SetUnlockedQuestsParams(std::vector<QuestParamsStructure> params) {
    unlockedQuestsParams_ = std::move(params);
    unlockedQuestIds_.clear();
    for (const QuestParamsStructure& quest : unlockedQuestsParams_) unlockedQuestIds_.insert(quest.id);
}

int PlayerProfile::GetQuestStage(int questId) const {
    // The map holds completed stages, so with 2 of them done the player is at stage 3.
    return CollectionUtils::getOrNull(questStages, questId) + 1;
}

void PlayerProfile::ApplyProductsCatalog(const ProductsCatalogStructure& catalog) {
    catalogSections = catalog.catalogSections;
    offerPayments = catalog.offerPayments;
    donationCategory = catalog.donationCategory;
    adsPlacementStatus = catalog.adsPlacementStatus;
    // Comes last, so that listeners find all four parts replaced.
    CatalogChanged.Raise();
}

Shared<CatalogSectionStructure> PlayerProfile::GetCatalogSection(CatalogSectionId id) const {
    for (const auto& section : catalogSections)
        if (section && section->sectionId == id) return section;
    return nullptr;
}

PlayerProfile::FlashSaleProduct PlayerProfile::FindFlashSaleProduct(int itemId) const {
    const auto section = GetCatalogSection(CatalogSectionId::FlashSale);
    if (!section) return {};
    for (std::size_t i = 0; i < section->products.size(); ++i) {
        const auto& product = section->products[i];
        // Only the first award of a product counts. The check for empty content has to come before
        // front(), which needs an element. The index counts skipped products too, so it is the
        // place in section->products.
        if (product && !product->content.empty() && product->content.front().itemId == itemId)
            return {.product = product, .index = static_cast<int>(i)};
    }
    return {};
}

bool PlayerProfile::IsAdPlacementEnabled(AdPlacementKind placement, std::string_view extra) const {
    // Bubbles with coins, with crystals and with anything else are three different things here.
    if (placement == AdPlacementKind::BubbleItemRedeemAds && !extra.empty() && extra != "COINS" && extra != "CRYSTALS")
        extra = "ITEMS";

    // The first entry that fits decides, so their order matters. One without extraParam fits every
    // `extra` of its placement. When none fits, the placement is enabled.
    const auto status = std::ranges::find_if(adsPlacementStatus, [&](const AdPlacementStatusStructure& candidate) {
        return candidate.adPlacement == placement && (candidate.extraParam == extra || candidate.extraParam.empty());
    });
    return status == adsPlacementStatus.end() || (!status->disabled && status->extraParam.empty());
}

Shared<GameBoardParams> PlayerProfile::FindGameBoard(int boardId) const {
    for (const Shared<GameBoardParams>& board : gameBoards)
        if (board->boardId == boardId) return board;
    return nullptr;
}

Maybe<BuffStateStructure> PlayerProfile::FindBuffState(BuffKind kind) const {
    const ResourceManager& resources = GameRegister::Get<ResourceManager>();
    for (const BuffStateStructure& state : buffStates) {
        // A state knows only the id of its buff, and the kind is found by name in the
        // configuration. States of buffs that it doesn't know are passed over.
        const auto buff = resources.GetBuff(state.buffId);
        if (buff && buff->name == EnumName(kind)) return state;
    }
    return {};
}

// The chosen name goes first, then the id, as in Player_42. Before the server has given an id, the
// first five characters of the device's id stand in.
std::string PlayerProfile::DefaultName() const {
    if (!name.empty()) return name;
    if (id_ > 0) return Format("Player_{0}", id_);
    return "Player_" + Device::Get().UniqueId().substr(0, 5);
}

}  // namespace hearth
