/*
 * Compares awards by what they are: they are turned into keys, equal keys are counted together,
 * and the result is matched against a sector.
 */
#include "events/rules/RewardKey.h"

#include <algorithm>

#include "data/resources/AssetKinds.h"

namespace hearth {

namespace {

bool IsSameReward(const RewardKey& a, const RewardKey& b) {
    // The sides aren't interchangeable: only the kind of `b`, the award that was won, is looked
    // at.
    return (InfoOf(b.assetKind).isCounted || b.assetKind == AssetKind::ITEM) && a.count == b.count &&
           a.itemId == b.itemId;
}

}  // namespace

std::vector<RewardKey> KeysOf(const std::vector<GenericAwardStructure>& awards) {
    return {awards.begin(), awards.end()};
}

std::vector<std::pair<RewardKey, int>> GetCountAwards(const std::vector<RewardKey>& keys) {
    std::vector<std::pair<RewardKey, int>> counted;
    for (const RewardKey& key : keys) {
        const auto known = std::ranges::find(counted, key, &std::pair<RewardKey, int>::first);
        if (known == counted.end())
            counted.emplace_back(key, 1);
        else
            ++known->second;
    }
    return counted;
}

bool IsAwardEqual(const std::vector<RewardKey>& sector, const std::vector<GenericAwardStructure>& awards) {
    auto left = GetCountAwards(KeysOf(awards));
    // The number of different awards counts here. Three awards of which two are equal make 2
    // entries and never match.
    if (left.size() != sector.size() || (left.size() != 1 && left.size() != 3)) return false;
    for (const RewardKey& promised : sector) {
        const auto same =
            std::ranges::find_if(left, [&](const auto& won) { return IsSameReward(promised, won.first); });
        // A matched award is removed, so it can't fulfil two promises.
        if (same != left.end()) left.erase(same);
    }
    return left.empty();
}

}  // namespace hearth
