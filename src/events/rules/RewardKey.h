#pragma once

#include <utility>
#include <vector>

#include "protocol/record/AwardRecords.h"

namespace hearth {

// Which award it is, whoever got it.
struct RewardKey {
    int count = 0, itemId = 0;
    AssetKind assetKind{};

    RewardKey() = default;
    explicit RewardKey(const GenericAwardStructure& award)
        : count(award.count), itemId(award.itemId), assetKind(award.assetKind) {}
    bool operator==(const RewardKey&) const = default;
};

std::vector<RewardKey> KeysOf(const std::vector<GenericAwardStructure>& awards);
// Each of them once and how often it comes, in the order in which they first come.
std::vector<std::pair<RewardKey, int>> GetCountAwards(const std::vector<RewardKey>& keys);
// Whether the awards are what a sector of the wheel promises: one, or three in any order. Kinds aren't compared.
bool IsAwardEqual(const std::vector<RewardKey>& sector, const std::vector<GenericAwardStructure>& awards);

}  // namespace hearth
