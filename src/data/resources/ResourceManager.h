#pragma once

#include <map>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "data/resources/BenchRecipeResource.h"
#include "data/resources/BubbleResource.h"
#include "data/resources/BuffResource.h"
#include "data/resources/CharacterWalkingRange.h"
#include "data/resources/DialogResource.h"
#include "data/resources/ItemTable.h"
#include "data/resources/LevelExpResource.h"
#include "data/resources/OfferResource.h"
#include "data/resources/PaymentResource.h"
#include "data/resources/QuestResource.h"
#include "data/resources/SceneParamsTable.h"
#include "data/resources/ScreenplayActResource.h"
#include "engine/base/Event.h"
#include "protocol/record/CatalogRecords.h"
#include "protocol/record/NamedParameters.h"

namespace hearth {

struct QuestParamsStructure;

// All that a designer has set, to be looked up: items, quests, levels, prices, dialogues.
//
// A configuration is registered table by table, items first, because the other tables name them, and ends with
// MarkLoaded. A table with a fault throws and leaves the one before in force. Tables that a configuration doesn't carry
// are not registered, and stay.
class ResourceManager {
public:
    ResourceManager();
    ~ResourceManager();

    void RegisterItems(const std::vector<ItemConfigRecord>& rows);
    void RegisterQuests(const std::vector<QuestConfigRecord>& rows);
    void RegisterLevels(const std::vector<LevelConfigRecord>& rows);
    // In the order of their ids. Of two with the same key the first one counts.
    void RegisterPayments(const std::vector<PaymentConfigRecord>& rows);
    // One more. Throws ArgumentError when its key is taken.
    void AddPayment(const PaymentResource& payment);
    // Gives payments that are there another price, other parameters, and puts them on sale or takes them off.
    void ApplyPaymentOverrides(const std::vector<PaymentConfigRecord>& rows);
    void RegisterOffers(std::vector<OfferResource> offers) { offers_ = std::move(offers); }
    void RegisterInventorySlots(const std::vector<InventorySlotPriceRecord>& rows);
    void RegisterWheelSectors(const std::vector<FortuneWheelSectorRecord>& rows);
    // These two join those that are there already.
    void RegisterDialogs(const std::vector<DialogConfigRecord>& rows);
    void RegisterPersons(const std::vector<PersonConfigRecord>& rows);
    void RegisterScreenplayActs(const std::vector<ScreenplayActRecord>& rows);
    void RegisterBubbles(const std::vector<BubbleConfigRecord>& rows);
    void RegisterBenchRecipes(const std::vector<BenchRecipeConfigRecord>& rows);
    void RegisterBuffs(const std::vector<BuffConfigRecord>& rows);
    void RegisterGiftMarathons(const std::vector<GiftMarathonConfigRecord>& rows);
    void RegisterWalkingRanges(const std::vector<CharacterRangeRecord>& rows);
    void SetSceneParams(const std::map<std::string, std::string>& parameters);
    // The items that the player has become items of the new configuration.
    void MarkLoaded();
    bool IsLoaded() const { return isLoaded_; }

    // What is not there is none, unless a line says otherwise.

    const ItemTable& Items() const { return items_; }
    const Shared<const ItemResource>& GetItem(int id) const { return items_.Get(id); }
    const Shared<const ItemResource>& GetItemByKey(std::string_view key) const { return items_.GetByKey(key); }
    const Shared<const ItemResource>& GetItemOfFamily(std::string_view family, int level) const {
        return items_.GetOfFamily(family, level);
    }
    const Shared<const ItemResource>& GetItemAbove(const ItemResource& item, int steps) const {
        return items_.GetOfFamily(item.family, item.level + steps);
    }
    // What a product of the shop gives first.
    const Shared<const ItemResource>& ItemConfig(const ProductStructure& product) const {
        return GetItem(product.content.empty() ? 0 : product.content.front().itemId);
    }
    const std::vector<Shared<const ItemResource>>& AllItems() const { return items_.All(); }

    Shared<const BenchRecipeResource> GetBenchRecipe(int id) const;
    const std::vector<Shared<const BenchRecipeResource>>& AllBenchRecipes() const { return benchRecipes_; }
    Shared<const BenchRecipeResource> GetRecipeProducing(const ItemResource& item) const;
    Shared<const BubbleResource> GetBubble(int id) const;
    const std::vector<Shared<const BubbleResource>>& AllBubbles() const { return bubbles_; }
    Shared<const BuffResource> GetBuff(int id) const;
    Shared<const BuffResource> GetBuffByName(std::string_view name) const;

    // An unknown quest is made up, and kept: progress may name one that this configuration has no more.
    Shared<QuestResource> GetQuest(int id);
    QuestTable& Quests() { return quests_; }
    bool HasQuests() const { return hasQuests_; }
    // Gives quests the prices and rewards that hold for this player. Their level stays the configuration's.
    void ApplyQuestParams(const std::vector<QuestParamsStructure>& params, QuestTable& quests) const;

    Shared<const LevelExpResource> GetLevel(int level) const;
    int GetLevelExperience(int level) const;  // 0 for an unknown level
    int MaxLevel() const;                     // throws ArgumentError when there are no levels

    Shared<const PaymentResource> GetPayment(std::string_view key) const;
    const std::vector<Shared<const PaymentResource>>& AllPayments() const { return payments_; }
    const std::vector<OfferResource>& Offers() const { return offers_; }
    std::vector<InventorySlotPriceRecord> InventorySlots() const;
    int GetInventorySlotCost(int slot) const;  // -1 when it can't be bought
    const std::vector<FortuneWheelSectorRecord>& WheelSectors() const { return wheelSectors_; }
    Maybe<GiftMarathonConfigRecord> GetGiftMarathon(int id) const;

    Shared<const DialogResource> GetDialog(int id) const;
    const PersonConfigRecord& GetPerson(const std::string& id) const;  // throws ArgumentError for an unknown one
    const std::vector<ScreenplayActResource>& ScreenplayActs() const { return screenplayActs_; }
    Event<> ScreenplayActsChanged;

    // Single numbers of the configuration.
    int WheelRewardMultiplier = NamedParameters::WheelRewardMultiplier.otherwise;
    int WheelPriceIncrement = 0, EnergyPriceMultiplier = 0, DailyQuestRequiredLevel = 0;
    float BubblePriceMultiplier = 1;  // for those who have paid before
    std::vector<CharacterWalkingRange> WalkingRanges;
    SceneParamsTable SceneParams;

private:
    bool isLoaded_ = false, hasQuests_ = false;
    ItemTable items_;
    std::vector<Shared<const BenchRecipeResource>> benchRecipes_;
    std::vector<Shared<const BubbleResource>> bubbles_;
    std::vector<Shared<const BuffResource>> buffs_;
    QuestTable quests_;
    std::map<int, Shared<const LevelExpResource>> levels_;
    std::vector<Shared<const PaymentResource>> payments_;
    std::map<std::string, Shared<const PaymentResource>> paymentsByKey_;
    std::vector<OfferResource> offers_;
    std::map<int, InventorySlotPriceRecord> inventorySlots_;
    std::vector<FortuneWheelSectorRecord> wheelSectors_;
    std::map<int, GiftMarathonConfigRecord> giftMarathons_;
    std::unordered_map<int, Shared<const DialogResource>> dialogs_;
    std::map<std::string, PersonConfigRecord> persons_;
    std::vector<ScreenplayActResource> screenplayActs_;
};

}  // namespace hearth
