/*
 * Builds tables from rows of the configuration and finds their entries by id or key. Several of
 * the Register methods fill a new table aside and put it in place at the end, so a row that throws
 * leaves the old one standing. Items and bench recipes refer to each other, which is why
 * registering either links the benches again. Dialogs and persons are added to those already
 * there. MarkLoaded hands the whole to the player's profile.
 */
#include "data/resources/ResourceManager.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "core/collections/CollectionUtils.h"
#include "data/model/PlayerProfile.h"
#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "protocol/record/ProfilePartRecords.h"

namespace hearth {

namespace {

// Gives the list's end when nothing has the id, so callers must compare before they read.
auto FindById(auto& list, int id) {
    return std::ranges::find(list, id, [](const auto& value) { return value->id; });
}

template <class Value>
Shared<const Value> GetById(const std::vector<Shared<const Value>>& list, int id) {
    const auto found = FindById(list, id);
    return found == list.end() ? nullptr : *found;
}

// A replaced entry keeps its place: after ids 1, 2 and again 1, the list holds the later 1 and
// then 2.
template <class Value>
void AddOrReplace(std::vector<Shared<const Value>>& list, Shared<const Value> value) {
    const auto found = FindById(list, value->id);
    if (found == list.end())
        list.push_back(std::move(value));
    else
        *found = std::move(value);
}

}  // namespace

ResourceManager::ResourceManager() = default;
ResourceManager::~ResourceManager() = default;

void ResourceManager::RegisterItems(const std::vector<ItemConfigRecord>& rows) {
    std::vector<Shared<ItemResource>> items;
    items.reserve(rows.size());
    for (const ItemConfigRecord& row : rows) items.push_back(ItemResource::FromConfigRecord(row));
    // The new table is complete before it is assigned, so a double id or a broken text leaves the
    // old items in use.
    items_ = ItemTable(items);
    // The new benches know only the ids of their recipes until this call. The recipes are linked
    // as they stand; their rows aren't read again.
    items_.LinkRecipes(benchRecipes_);
}

// The recipes are made with the current items at hand, so RegisterItems has to come first. Of two
// rows with the same id the later wins.
void ResourceManager::RegisterBenchRecipes(const std::vector<BenchRecipeConfigRecord>& rows) {
    std::vector<Shared<const BenchRecipeResource>> recipes;
    for (const BenchRecipeConfigRecord& row : rows)
        AddOrReplace<BenchRecipeResource>(recipes, MakeShared<BenchRecipeResource>(row, items_));
    benchRecipes_ = std::move(recipes);
    items_.LinkRecipes(benchRecipes_);
}

Shared<const BenchRecipeResource> ResourceManager::GetBenchRecipe(int id) const {
    return GetById(benchRecipes_, id);
}

// Gives the first recipe in the table's order that has the item among its results. A bench gets
// none, even if a recipe makes it.
Shared<const BenchRecipeResource> ResourceManager::GetRecipeProducing(const ItemResource& item) const {
    if (item.IsBench()) return nullptr;
    for (const auto& recipe : benchRecipes_)
        for (const GenericAwardStructure& result : recipe->resultItems)
            if (result.itemId == item.id) return recipe;
    return nullptr;
}

void ResourceManager::RegisterBubbles(const std::vector<BubbleConfigRecord>& rows) {
    std::vector<Shared<const BubbleResource>> bubbles;
    for (const BubbleConfigRecord& row : rows) {
        auto bubble = MakeShared<BubbleResource>(row);
        // Unlike recipes and buffs, bubbles may not share an id. The throw comes before bubbles_
        // is touched.
        if (GetById(bubbles, bubble->id)) throw ArgumentError("two bubbles have the id " + std::to_string(bubble->id));
        bubbles.push_back(std::move(bubble));
    }
    bubbles_ = std::move(bubbles);
}

Shared<const BubbleResource> ResourceManager::GetBubble(int id) const {
    return GetById(bubbles_, id);
}

void ResourceManager::RegisterBuffs(const std::vector<BuffConfigRecord>& rows) {
    buffs_.clear();
    for (const BuffConfigRecord& row : rows) AddOrReplace<BuffResource>(buffs_, MakeShared<BuffResource>(row));
}

Shared<const BuffResource> ResourceManager::GetBuff(int id) const {
    return GetById(buffs_, id);
}

// Names aren't checked for being unique; the first buff with the name is taken.
Shared<const BuffResource> ResourceManager::GetBuffByName(std::string_view name) const {
    const auto found = std::ranges::find(buffs_, name, [](const auto& buff) -> std::string_view { return buff->name; });
    return found == buffs_.end() ? nullptr : *found;
}

void ResourceManager::RegisterQuests(const std::vector<QuestConfigRecord>& rows) {
    QuestTable quests;
    // A later row replaces an earlier one with the same id, so ten rows with one id repeated are
    // logged as 10 loaded and 9 in all.
    for (const QuestConfigRecord& row : rows) quests.insert_or_assign(row.id, MakeShared<QuestResource>(row));
    quests_ = std::move(quests);
    hasQuests_ = true;
    LogMessage(Format("Loaded {0} quest. Global count {1}", rows.size(), quests_.size()));
}

// Never gives null. An unknown id is entered into the table as a quest with nothing but its id, so
// the warning comes at the first request and not at the next ones, until the quests are registered
// anew.
Shared<QuestResource> ResourceManager::GetQuest(int id) {
    Shared<QuestResource>& quest = quests_[id];
    if (!quest) {
        quest = MakeShared<QuestResource>(QuestConfigRecord{{.id = id}});
        LogWarning(Format("Quest {0} not found", id));
    }
    return quest;
}

// Works on the table it is given, which need not be the manager's own. The quests are shared, so
// the new stars and rewards show wherever the same objects are held. Entries for quests that
// aren't in the table are skipped.
void ResourceManager::ApplyQuestParams(const std::vector<QuestParamsStructure>& params, QuestTable& quests) const {
    for (const QuestParamsStructure& entry : params) {
        const auto found = quests.find(entry.id);
        if (found == quests.end()) continue;
        QuestResource& quest = *found->second;
        quest.requireStars = entry.requiredStars;
        quest.rewards.clear();
        for (const GenericAwardStructure& award : entry.reward) {
            // Looked up for every kind of award, but the key is used only for items, as an id of
            // another kind could match an item by chance.
            const Shared<const ItemResource>& item = GetItem(award.itemId);
            const bool hasKey = award.assetKind == AssetKind::ITEM && item;
            quest.rewards.push_back({award.assetKind, award.itemId, hasKey ? item->Key() : "", award.count});
        }
    }
}

void ResourceManager::RegisterLevels(const std::vector<LevelConfigRecord>& rows) {
    // Filled aside, so that a level that comes twice throws without harming the levels in use.
    std::map<int, Shared<const LevelExpResource>> levels;
    for (const LevelConfigRecord& row : rows)
        if (!levels.emplace(row.level, MakeShared<LevelExpResource>(row)).second)
            throw ArgumentError("level " + std::to_string(row.level) + " comes twice");
    levels_ = std::move(levels);
}

Shared<const LevelExpResource> ResourceManager::GetLevel(int level) const {
    return CollectionUtils::getOrNull(levels_, level);
}

// A level that isn't configured counts as 0 experience.
int ResourceManager::GetLevelExperience(int level) const {
    const auto found = GetLevel(level);
    return found ? found->experience : 0;
}

int ResourceManager::MaxLevel() const {
    if (levels_.empty()) throw ArgumentError("there are no levels");
    // The map is ordered by level, so its last entry is the highest.
    return levels_.rbegin()->first;
}

void ResourceManager::RegisterPayments(const std::vector<PaymentConfigRecord>& rows) {
    std::vector<Shared<const PaymentResource>> payments;
    // Rows with a broken price or category throw here, before the old payments are cleared.
    for (const PaymentConfigRecord& row : rows) payments.push_back(MakeShared<PaymentResource>(row));
    // Sorting first decides who wins a shared key: if the ids 7 and 3 have the same one, 3 is
    // added and 7 is only logged.
    CollectionUtils::sort(payments, {}, [](const auto& payment) { return payment->id; });

    payments_.clear();
    paymentsByKey_.clear();
    for (const auto& payment : payments) {
        try {
            AddPayment(*payment);
        } catch (const ArgumentError& taken) {
            LogError(taken.Message());
        }
    }
}

void ResourceManager::AddPayment(const PaymentResource& payment) {
    // Looks up and reserves the key in one step. If it is taken, nothing has changed when the
    // error is thrown.
    const auto [place, isNew] = paymentsByKey_.try_emplace(payment.paymentKey);
    if (!isNew)
        throw ArgumentError("An element with the same key[" + payment.paymentKey +
                            "] already exists in the dictionary.");
    // The list and the map must hold the very same object, because ApplyPaymentOverrides finds the
    // list's entry by the map's pointer.
    payments_.push_back(place->second = MakeShared<PaymentResource>(payment));
}

void ResourceManager::ApplyPaymentOverrides(const std::vector<PaymentConfigRecord>& rows) {
    for (const PaymentConfigRecord& row : rows) {
        const std::string key = row.namePayment + "." + row.codePayment;
        const auto known = paymentsByKey_.find(key);
        if (known == paymentsByKey_.end()) {
            LogError("An element with the key[" + key + "] NOT exists in the dictionary.");
            continue;
        }
        // A copy is changed, not the shared payment, so whoever still holds the old one sees no
        // change in it.
        auto changed = MakeShared<PaymentResource>(*known->second);
        changed->priceString = row.priceString;
        changed->paymentParams = row.paymentParams;
        changed->isActive = row.isActive;
        // Derives the price in money from the new text. If this throws, both the list and the map
        // still hold the old payment.
        changed->Initialise();
        *std::ranges::find(payments_, known->second) = changed;
        // Has to follow the search of the list, which needs the old pointer. After this both hold
        // the new object again.
        known->second = changed;
    }
}

Shared<const PaymentResource> ResourceManager::GetPayment(std::string_view key) const {
    return CollectionUtils::getOrNull(paymentsByKey_, std::string(key));
}

void ResourceManager::RegisterInventorySlots(const std::vector<InventorySlotPriceRecord>& rows) {
    inventorySlots_.clear();
    for (const InventorySlotPriceRecord& row : rows) inventorySlots_.insert_or_assign(row.slot, row);
}

std::vector<InventorySlotPriceRecord> ResourceManager::InventorySlots() const {
    std::vector<InventorySlotPriceRecord> slots;
    for (const auto& [number, slot] : inventorySlots_) slots.push_back(slot);
    return slots;
}

// -1 stands for a slot that isn't configured, which keeps it apart from one that costs 0.
int ResourceManager::GetInventorySlotCost(int slot) const {
    const auto found = inventorySlots_.find(slot);
    return found == inventorySlots_.end() ? -1 : found->second.cost;
}

// The triggers are parsed in the stored copy, since the given rows are const.
void ResourceManager::RegisterGiftMarathons(const std::vector<GiftMarathonConfigRecord>& rows) {
    giftMarathons_.clear();
    for (const GiftMarathonConfigRecord& row : rows)
        giftMarathons_.insert_or_assign(row.id, row).first->second.ParseTriggers();
}

Maybe<GiftMarathonConfigRecord> ResourceManager::GetGiftMarathon(int id) const {
    const auto found = giftMarathons_.find(id);
    if (found == giftMarathons_.end()) return {};
    return found->second;
}

// Nothing is cleared, so several calls add up, and a dialog with a known id replaces the earlier
// one.
void ResourceManager::RegisterDialogs(const std::vector<DialogConfigRecord>& rows) {
    for (const DialogConfigRecord& row : rows) dialogs_.insert_or_assign(row.id, MakeShared<DialogResource>(row));
}

Shared<const DialogResource> ResourceManager::GetDialog(int id) const {
    return CollectionUtils::getOrNull(dialogs_, id);
}

void ResourceManager::RegisterPersons(const std::vector<PersonConfigRecord>& rows) {
    for (const PersonConfigRecord& row : rows) persons_.insert_or_assign(row.id, row);
}

// Gives a reference and so can't stand for a missing person; an unknown id throws instead.
const PersonConfigRecord& ResourceManager::GetPerson(const std::string& id) const {
    const auto found = persons_.find(id);
    if (found == persons_.end()) throw ArgumentError("there is no person \"" + id + "\"");
    return found->second;
}

void ResourceManager::RegisterScreenplayActs(const std::vector<ScreenplayActRecord>& rows) {
    screenplayActs_ = std::vector<ScreenplayActResource>(rows.begin(), rows.end());
    // Raised after the acts were replaced, so that listeners already read the new ones.
    ScreenplayActsChanged.Raise();
}

void ResourceManager::RegisterWheelSectors(const std::vector<FortuneWheelSectorRecord>& rows) {
    wheelSectors_ = rows;
}

void ResourceManager::SetSceneParams(const std::map<std::string, std::string>& parameters) {
    SceneParams = SceneParamsTable(parameters);
}

// A row whose character is no known CharacterId is left out without a message.
void ResourceManager::RegisterWalkingRanges(const std::vector<CharacterRangeRecord>& rows) {
    WalkingRanges.clear();
    for (const CharacterRangeRecord& row : rows)
        if (const auto character = ParseEnum<CharacterId>(row.character))
            WalkingRanges.emplace_back(*character, row.range, row.rangesDeniedWalking);
}

void ResourceManager::MarkLoaded() {
    // The profile takes over the resources before the flag is set, so if that throws, the manager
    // doesn't count as loaded. The profile must be in GameRegister by then.
    GameRegister::Get<PlayerProfile>().AdoptResources(*this);
    isLoaded_ = true;
}

}  // namespace hearth
