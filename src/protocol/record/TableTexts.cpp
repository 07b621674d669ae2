/*
 * Turns the short texts of the tables into values. The list parsers cut at commas first and at
 * colons after that, and ParseAwardList leans on ParseAssetKind to tell kinds from item keys. Bad
 * input is answered in different ways: ParseAwardList and ParsePrice throw FormatError,
 * ParseAssetKind falls back to FREE, and ParseCooldown gives no value.
 */
#include "protocol/record/TableTexts.h"

#include <algorithm>
#include <limits>
#include <regex>

#include "engine/base/Error.h"
#include "engine/base/Text.h"
#include "engine/record/EnumOrNumber.h"

namespace hearth {

std::vector<TextEntry> SplitEntries(std::string_view list) {
    std::vector<TextEntry> entries;
    for (const std::string_view piece : Split(list, ',')) {
        // Without a colon this is npos, and substr(0, npos) takes the whole piece, so the name
        // comes out right in both cases.
        const std::size_t colon = piece.find(':');
        const std::string_view name = Trim(piece.substr(0, colon));
        // A piece with a colon stays even when its name is empty: ":5" gives "" and "5". The
        // number is not trimmed.
        if (colon != piece.npos)
            entries.push_back({name, piece.substr(colon + 1)});
        else if (!name.empty())
            entries.push_back({name});
    }
    return entries;
}

AssetKind ParseAssetKind(std::string_view text) {
    text = Trim(text);
    if (const auto kind = ParseEnumOrNumber<AssetKind>(text, Letters::AnyCase)) return *kind;
    if (EqualsIgnoreCase(text, "BP_EXP")) return AssetKind::GameBoardEvent_BpExperience;
    if (EqualsIgnoreCase(text, "SPEED_UP")) return AssetKind::GENERATOR_SPEED_UP;
    return AssetKind::FREE;
}

std::vector<QuestAward> ParseAwardList(std::string_view text) {
    std::vector<QuestAward> awards;
    if (text.empty()) return awards;
    for (const std::string_view piece : Split(text, ',')) {
        const std::vector<std::string_view> parts = Split(piece, ':');
        QuestAward award{.assetKind = ParseAssetKind(parts[0]), .count = 1};
        if (parts.size() > 1) {
            const auto count = ParseInt(parts[1]);
            if (!count) throw FormatError("no count in \"" + std::string(piece) + "\"");
            award.count = *count;
        }
        // FREE means here that no kind was recognised, so the text becomes an item's key: "mug_1"
        // ends as ITEM with key "mug_1" and count 1, while itemId stays 0.
        if (award.assetKind == AssetKind::FREE) {
            award.assetKind = AssetKind::ITEM;
            award.itemKey = Trim(parts[0]);
        }
        awards.push_back(std::move(award));
    }
    return awards;
}

std::vector<std::pair<std::string, std::string>> ParsePrice(std::string_view text, std::string_view cooldown) {
    std::string packed(text);
    // With these gone first, the names below need no trimming: "CREDITS:5, STARS*" is read as
    // "CREDITS:5,STARS".
    std::erase_if(packed, [](char letter) { return letter == ' ' || letter == '*'; });
    // A promotion that is called after its price: "CREDITS_15_x2" costs 15.
    static const std::regex track("CREDITS_(\\d{1,2})_x2");
    std::smatch price;
    // Without "Track" in the cooldown, the same "CREDITS_15_x2" would go on as a plain name with
    // the amount 1.
    if (cooldown.find("Track") != cooldown.npos && std::regex_search(packed, price, track))
        return {{"CREDITS", price[1]}};

    std::vector<std::pair<std::string, std::string>> prices;
    for (const std::string_view piece : Split(packed, ',')) {
        if (piece.empty()) continue;
        const std::vector<std::string_view> parts = Split(piece, ':');
        if (std::ranges::find(prices, parts[0], &std::pair<std::string, std::string>::first) != prices.end())
            throw FormatError("the price names " + std::string(parts[0]) + " twice");
        prices.emplace_back(parts[0], parts.size() > 1 ? parts[1] : "1");
    }
    return prices;
}

std::optional<int> ParseCooldown(std::string_view text) {
    constexpr std::int64_t hour = 3600, day = 86400;
    static constexpr std::pair<char, std::int64_t> units[] = {{'s', 1}, {'m', 60}, {'h', hour}, {'d', day}};
    text = Trim(text);
    if (EqualsIgnoreCase(text, "ONCE")) return -day;
    if (EqualsIgnoreCase(text, "DAILY")) return day;
    // A track of promotions has no rest between them.
    if (text.empty() || text.find('*') != text.npos || text.find("Track") != text.npos) return 0;
    // A bare number counts as hours, so "2" is 7200. For "30m" the loop below parses again without
    // the letter and gives 1800.
    std::optional<std::int64_t> number = ParseInt(text);
    std::int64_t unit = hour;
    for (const auto& [letter, seconds] : units)
        if (text.ends_with(letter)) {
            number = ParseInt(text.substr(0, text.size() - 1));
            unit = seconds;
        }
    if (!number) return std::nullopt;
    // The product is made in 64 bits and then capped: "30000d" would be 2592000000 seconds and
    // becomes 2147483647.
    return static_cast<int>(std::min<std::int64_t>(*number * unit, std::numeric_limits<int>::max()));
}

}  // namespace hearth
