#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "protocol/record/AwardRecords.h"

namespace hearth {

// An award as the texts of levels and quests tell it. An item is named by its key there.
struct QuestAward {
    AssetKind assetKind{};
    int itemId = 0;
    std::string itemKey;
    int count = 0;

    bool operator==(const QuestAward&) const = default;
};

// "credits", "BP_EXP" or the kind's number; FREE for anything else.
AssetKind ParseAssetKind(std::string_view text);

// "STARS:5,mug_1": what is no kind is the key of an item, and a missing count is 1. Throws FormatError for a count that
// is no number.
std::vector<QuestAward> ParseAwardList(std::string_view text);

}  // namespace hearth
