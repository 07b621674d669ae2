#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "protocol/record/AwardRecords.h"

// The small texts in which the tables name items, awards and prices. Game and server both read them here: what one
// gives is what the other has shown.
namespace hearth {

// "mug_1:2" in a list: whatever stands after the colon is a count, a chance or an amount.
struct TextEntry {
    std::string_view name;
    std::optional<std::string_view> number;
};
// Without those that are empty. They point into `list`.
std::vector<TextEntry> SplitEntries(std::string_view list);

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

// "CREDITS:5, STARS" is {CREDITS, 5} and {STARS, 1}. A star in the text means nothing. Throws FormatError when a name
// comes twice.
std::vector<std::pair<std::string, std::string>> ParsePrice(std::string_view text, std::string_view cooldown = {});

// "ONCE", "DAILY", "30m", or hours: seconds until the next purchase, 0 without a rest, below 0 when there is only one.
// None when the text is nothing that anybody would have meant.
std::optional<int> ParseCooldown(std::string_view text);

}  // namespace hearth
