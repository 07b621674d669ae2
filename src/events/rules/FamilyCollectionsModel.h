#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/record/Shared.h"
#include "protocol/record/ShopConfigRecords.h"

namespace hearth {

struct FamilyAwardPush;
struct FamilyAwardRequest;
struct FamilyAwardStateStructure;

// An item of a family that is collected. Its award waits from the moment of its discovery until the player takes it.
struct FamilyCollectionItemEntry {
    int ItemId = 0, Level = 0;
    std::string Family;
    bool HasAward = false, IsDiscovered = false;
};

// A family that is collected, with what the configuration says about it. It has an award of its own, once all of its
// items were discovered.
struct FamilyCollectionEntry : FamilyCollectionConfigRecord {
    bool HasAward = false;
    std::vector<Shared<FamilyCollectionItemEntry>> Items;  // the lowest level first
};

// What the player has collected, as the server has told it, in the order of the configuration. Families stand in
// groups; a group is open when the player has the level of any of its families.
//
// A family may stand in several groups. What the server says then counts for the first one alone, so that no award is
// counted twice.
class FamilyCollectionsModel {
public:
    // What was known before stays known.
    void Build(const std::vector<FamilyCollectionConfigRecord>& rows);
    bool IsBuilt() const { return isBuilt_; }
    // For another player.
    void Forget();

    // Families that the list doesn't name stay as they are, and an empty one only ends all awards of items.
    // `answered` is what the server was asked for: that award is taken.
    void ApplyStates(const std::vector<FamilyAwardStateStructure>& states,
                     const FamilyAwardRequest* answered = nullptr);
    void ApplyItemUpdate(const FamilyAwardPush& push);
    void MarkTaken(const FamilyAwardRequest& request);

    // What isn't collected has no awards.

    bool IsItemDiscovered(int itemId) const;
    bool HasItemAward(int itemId) const;
    bool HasCollectionAward(std::string_view family) const;
    bool HasAnyFamilyAward(std::string_view family) const;  // its own, or that of an item
    int GetFirstItemId(std::string_view family) const;      // -1 without one

    const std::vector<Shared<FamilyCollectionEntry>>& GetGroupFamilies(int group) const;
    std::vector<int> GetGroupIds() const;
    std::vector<int> GetUnlockedGroupIds() const;
    int CountGroupAwards(int group) const;
    bool HasGroupAward(int group) const { return CountGroupAwards(group) > 0; }
    int CountAllAwards() const;
    // The lowest open one, if possible with an award. -1 when none is open.
    int GetStartGroupId() const;

private:
    struct Group {
        int id;
        std::vector<Shared<FamilyCollectionEntry>> families;
    };

    FamilyCollectionEntry* Find(std::string_view family) const;
    FamilyCollectionItemEntry* Find(int itemId) const;

    bool isBuilt_ = false;
    std::vector<Group> groups_;
    std::map<std::string, Shared<FamilyCollectionEntry>, std::less<>> families_;
    std::map<int, Shared<FamilyCollectionItemEntry>> items_;
};

}  // namespace hearth
