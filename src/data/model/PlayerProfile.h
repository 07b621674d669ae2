#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "data/model/GridItem.h"
#include "engine/base/Event.h"
#include "engine/record/Shared.h"
#include "protocol/record/CatalogRecords.h"
#include "protocol/record/ProfilePartRecords.h"

namespace hearth {

class ResourceManager;
struct GameBoardParams;
struct GiftMarathonStructure;
struct PiggyBankStructure;
struct ProfileStructure;

// All that the player has, as it is at this moment. There is one; it begins as that of a new player, and is filled from
// the local store and from the server's answers.
class PlayerProfile {
public:
    static constexpr int gridSize = 63;  // 9 rows of 7

    PlayerProfile();
    ~PlayerProfile();

    // Becomes a new player's, but for who that is, the number of slots and the cells of the board.
    void Reset();
    // What the server and the local store keep of it.
    ProfileStructure ToStructure() const;
    // Takes over a whole profile, or only what goes on in play elsewhere: the player's name, more slots, and what is
    // done and discovered. Throws for a faulty record, and is then unchanged.
    void Apply(const ProfileStructure& record, bool full);
    // All items go on as those of this configuration. Items that it doesn't know stay what they were.
    void AdoptResources(const ResourceManager& resources);

    // Counters. Stars, credits and energy never fall below 0; Add takes negative numbers too.
    int Id() const { return id_; }  // 0 until the server has given one
    void SetId(int id) { id_ = id; }
    int Level() const { return level_; }
    void SetLevel(int level) { level_ = static_cast<std::uint8_t>(level); }
    int Stars() const { return stars_; }
    void SetStars(int stars);
    void AddStars(int stars);
    int Credits() const { return credits_; }
    void SetCredits(int credits) { credits_ = credits; }
    void AddCredits(int credits);
    Event<int> CreditsChanged;  // with what AddCredits was asked to add
    int Energy() const { return energy_; }
    void SetEnergy(int energy);
    void AddEnergy(int energy);
    std::int64_t EnergyUpdateTime() const { return energyUpdateTime_; }  // server time
    void SetEnergyUpdateTime(std::int64_t time) { energyUpdateTime_ = time; }
    int Exp() const { return exp_; }
    void SetExp(int exp) { exp_ = exp; }
    void AddExp(int exp);
    int AdsViews() const { return adsViews_; }
    void SetAdsViews(int views) { adsViews_ = views; }

    // Items.

    GridCells mergeGrid;  // of the main board
    GridCells inventory;  // a cell for each slot that the player owns
    GridCells inbox;      // waiting for a place on the board
    GridCells bubbles;    // of the main board
    int gridItemUidSeq = 0;

    // Gives the item the next uid of the profile.
    Shared<GridItem> AssignUid(Shared<GridItem> item);
    void AddInventorySlots(int count = 1);
    void TrimInventory(int count);
    std::vector<GridItemHolder> FindInventoryItems(int itemId) const;
    std::vector<GridItemHolder> FindInventoryItems(std::string_view key) const;
    // Generators of one kind may share their place in the sequence of drops.
    int GetGlobalDropCount(int itemId) const;
    void CountGlobalDrop(int itemId);
    std::map<int, int> globalDropCount;
    bool HasObtainedGenerator(int itemId) const { return obtainedGenerators.contains(itemId); }
    void AddObtainedGenerator(int itemId);
    std::set<int> obtainedGenerators;
    std::set<int> unlockedItemIds;  // kinds that were seen

    // Quests.

    const std::vector<QuestParamsStructure>& UnlockedQuestsParams() const { return unlockedQuestsParams_; }
    void SetUnlockedQuestsParams(std::vector<QuestParamsStructure> params);
    const std::set<int>& UnlockedQuestIds() const { return unlockedQuestIds_; }
    std::set<int> completedQuestIds;
    std::map<int, int> questStages;        // completed stages by quest
    int GetQuestStage(int questId) const;  // the one that the player is at, from 1

    // The shop and advertisements.

    void ApplyProductsCatalog(const ProductsCatalogStructure& catalog);
    Event<> CatalogChanged;
    std::vector<Shared<CatalogSectionStructure>> catalogSections;
    std::map<std::string, int> offerPayments;  // purchases by key
    int donationCategory = 0;
    bool IsNonPayer() const { return donationCategory <= 0; }
    std::vector<AdPlacementStatusStructure> adsPlacementStatus;
    Shared<CatalogSectionStructure> GetCatalogSection(CatalogSectionId id) const;
    // The product that sells this kind of item, with its place in the section.
    struct FlashSaleProduct {
        Shared<ProductStructure> product;
        int index = -1;
    };
    FlashSaleProduct FindFlashSaleProduct(int itemId) const;
    // `extra` says more about what the advertisement is for, such as the family of the item in a bubble.
    bool IsAdPlacementEnabled(AdPlacementKind placement, std::string_view extra) const;

    // The rest.

    std::vector<BuffStateStructure> buffStates;
    Maybe<BuffStateStructure> FindBuffState(BuffKind kind) const;
    std::vector<Shared<GameBoardParams>> gameBoards;  // of events
    Shared<GameBoardParams> FindGameBoard(int boardId) const;
    Shared<PiggyBankStructure> piggyBank;
    Shared<GiftMarathonStructure> giftMarathon;

    std::string name;                 // chosen by the player, else empty
    std::string DefaultName() const;  // what the player is called until then
    std::string platformUserId;       // empty while no platform account is bound
    std::string country;
    int wipesRemaining = 0;
    int loginCount = 0;

private:
    int id_ = 0, stars_ = 0, credits_ = 0, energy_ = 0, exp_ = 0, adsViews_ = 0;
    std::uint8_t level_ = 0;
    std::int64_t energyUpdateTime_ = 0;
    std::vector<QuestParamsStructure> unlockedQuestsParams_;
    std::set<int> unlockedQuestIds_;
};

}  // namespace hearth
