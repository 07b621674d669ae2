/*
 * Loads the tables that the game is sent and the server's own rules, and answers questions about
 * them. The constructor first completes the item rows, then indexes items and payments by pointers
 * into the tables, so those rows must not move afterwards. Only then can the check for slips run,
 * since it is handed this finished object; its findings are thrown together. The readers of award,
 * price, chance and count texts build on the lookups and throw FormatError for what they can't
 * resolve.
 */
#include "server/core/Content.h"

#include <algorithm>

#include "engine/base/Suggestion.h"
#include "engine/base/Text.h"
#include "engine/record/Enum.h"
#include "engine/record/EnumNames.h"
#include "engine/record/ImplementRecord.h"
#include "protocol/record/TableTexts.h"
#include "server/core/Digest.h"
#include "server/core/TableCheck.h"
#include "server/core/TablePlaces.h"

namespace hearth {

IMPLEMENT_RECORD(server::NewPlayer)
IMPLEMENT_RECORD(server::OrderTemplate)
IMPLEMENT_RECORD(server::Orders)
IMPLEMENT_RECORD(server::ShopProduct)
IMPLEMENT_RECORD(server::FlashSale)
IMPLEMENT_RECORD(server::InstantOffer)
IMPLEMENT_RECORD(server::Shop)
IMPLEMENT_RECORD(server::PiggyBank)
IMPLEMENT_RECORD(server::MarathonStep)
IMPLEMENT_RECORD(server::Marathon)
IMPLEMENT_RECORD(server::EventBoard)
IMPLEMENT_RECORD(server::Gift)
IMPLEMENT_RECORD(server::GameRules)

namespace server {

namespace {

// Makes a version from the first twelve hex digits of the digest, four to a part: "00ff0a10ffff"
// gives "1.255.2576.65535". The same text thus has the same version after each start.
std::string VersionOf(std::string_view text) {
    const std::string digest = Digest(text);
    const auto part = [&](std::size_t i) { return std::to_string(std::stoi(digest.substr(i, 4), nullptr, 16)); };
    return "1." + part(0) + "." + part(4) + "." + part(8);
}

// More of one thing in one row is a slip of the pen; a million items would also fill the memory.
constexpr int MostItems = 1000, MostOfABalance = 1'000'000;

// Hands the count back, so that it can be checked in the middle of an expression.
int CheckedCount(std::string_view name, int count, int most) {
    if (count >= 1 && count <= most) return count;
    throw FormatError(std::to_string(count) + " of " + std::string(name) + ": it must be 1 to " + std::to_string(most));
}

}  // namespace

Content::Content(const std::filesystem::path& folder, bool takesSlips) {
    // Only the text of the game's tables goes into the version; a change in the rules alone leaves
    // it as it was.
    const std::string all = ReadTables(folder, "configs", RecordTypeOf<ConfigsPush>(), &configs_);
    ReadTables(folder, "rules", RecordTypeOf<GameRules>(), &rules_);

    // An item's key says how its picture and its texts are called, unless a row says otherwise.
    for (ItemConfigRecord& item : *configs_.items) {
        // Comes first, because the names below are made from it. Family "TOOLS" at level 2 gives
        // the key "TOOLS_2", the icon "tools_2" and the name "item.TOOLS_2.name"; the description
        // "item.TOOLS.description" is the same for the whole family.
        item.key = item.family + "_" + std::to_string(item.level);
        const auto orElse = [](std::string& field, std::string value) {
            if (field.empty()) field = std::move(value);
        };
        orElse(item.iconKey, LowerCase(item.key));
        orElse(item.nameKey, "item." + item.key + ".name");
        orElse(item.descriptionKey, "item." + item.family + ".description");
        // With two rows of one id or key, emplace keeps the first.
        itemsById_.emplace(item.id, &item);
        itemsByKey_.emplace(item.key, &item);
    }
    for (const PaymentConfigRecord& payment : *configs_.payments) {
        // A reference to the map's own slot, null when the key is new, so assigning to it replaces
        // the entry. The lowest id wins in whatever order the rows come: 7 and then 3 leaves 3.
        const PaymentConfigRecord*& known = payments_[payment.namePayment + "." + payment.codePayment];
        if (!known || payment.id < known->id) known = &payment;  // as the game does with two of one key
    }
    configs_.configVersion = VersionOf(all);

    if (takesSlips) return;
    const auto slips = FindSlips(*this);
    if (slips.empty()) return;
    // Needed only to say where the slips are, so it is not made when there are none.
    const TablePlaces places(folder);
    std::vector<TableMistake> mistakes;
    for (const auto& [place, what] : slips) mistakes.push_back(places.Mistake(place, place + ": " + what));
    throw TableError(folder, std::move(mistakes));
}

ConfigsPush Content::NextVersion(ConfigUpdateType type) {
    // The longer version stays in this object, so Configs() gives it from now on too, and each
    // further call adds another ".1". The type is set in the copy alone.
    configs_.configVersion += ".1";
    ConfigsPush push = configs_;
    push.type = type;
    return push;
}

std::optional<int> Content::ParameterNumber(const std::string& name) const {
    const auto found = configs_.parameters->find(name);
    return found == configs_.parameters->end() ? std::nullopt : ParseInt(found->second);
}

namespace {

// For maps whose values are pointers; null stands for a missing key. The maps by text compare with
// std::less<>, so a string_view finds its entry without being copied.
template <class Map, class Key>
auto FindIn(const Map& map, const Key& key) -> typename Map::mapped_type {
    const auto found = map.find(key);
    return found == map.end() ? nullptr : found->second;
}

// Goes through the rows one by one and gives the first that fits. The table is anything that
// dereferences to a list, a plain pointer included, as Quest needs.
template <class Table, class Value, class Field>
auto* RowOf(const Table& table, const Value& value, Field field) {
    const auto found = std::ranges::find(*table, value, field);
    return found == table->end() ? nullptr : &*found;
}

}  // namespace

const ItemConfigRecord* Content::Item(int id) const {
    return FindIn(itemsById_, id);
}
const ItemConfigRecord* Content::Item(std::string_view key) const {
    return FindIn(itemsByKey_, key);
}
const ItemConfigRecord* Content::ItemOf(std::string_view family, int level) const {
    // Must put the key together just as the constructor does.
    return Item(std::string(family) + "_" + std::to_string(level));
}
const PaymentConfigRecord* Content::Payment(std::string_view key) const {
    return FindIn(payments_, key);
}
const LevelConfigRecord* Content::Level(int level) const {
    return RowOf(configs_.levels, level, &LevelConfigRecord::level);
}
const GameBoardConfigRecord* Content::Board(int boardId) const {
    return RowOf(configs_.gameBoardConfigs, boardId, &GameBoardConfigRecord::boardId);
}
const BenchRecipeConfigRecord* Content::Recipe(int id) const {
    return RowOf(configs_.benchRecipes, id, &BenchRecipeConfigRecord::id);
}
const std::vector<QuestConfigRecord>* Content::Quests(int boardId) const {
    // The main board has its quests in a table of their own; an event's lie in the row of its
    // board.
    if (boardId == 0) return &*configs_.quests;
    const GameBoardConfigRecord* board = Board(boardId);
    return board ? &board->quests : nullptr;
}
const QuestConfigRecord* Content::Quest(int boardId, int questId) const {
    const std::vector<QuestConfigRecord>* quests = Quests(boardId);
    return quests ? RowOf(quests, questId, &QuestConfigRecord::id) : nullptr;
}

std::vector<GenericAwardStructure> Content::Awards(std::string_view text, int boardId) const {
    std::vector<GenericAwardStructure> awards;
    for (const QuestAward& named : ParseAwardList(text)) {
        GenericAwardStructure award{.assetKind = named.assetKind, .count = named.count, .boardId = boardId};
        if (named.assetKind == AssetKind::ITEM) {
            if (named.itemKey.empty()) throw FormatError("an award without a name in \"" + std::string(text) + "\"");
            // Items are tried before buffs, so an item wins over a buff of the same name.
            // "SuspendEnergyUse:10" becomes ACTIVATE_BUFF with the buff's id and count 10, which
            // Give turns into 600 seconds.
            if (const ItemConfigRecord* const item = Item(named.itemKey)) {
                award.itemId = item->id;
            } else if (const BuffConfigRecord* buff = RowOf(configs_.buffs, named.itemKey, &BuffConfigRecord::name)) {
                award.assetKind = AssetKind::ACTIVATE_BUFF;
                award.itemId = buff->id;
            } else {
                throw FormatError("\"" + named.itemKey + "\" is neither an item nor a buff nor a kind of award" +
                                  SuggestionFor(named.itemKey));
            }
        }
        // Asked again only here, since a buff has changed its kind above and now falls under the
        // limit for balances: "TOOLS_2:1001" is refused, "CREDITS:1001" is not.
        const bool isItem = award.assetKind == AssetKind::ITEM;
        const std::string_view name = isItem ? named.itemKey : EnumName(award.assetKind);
        if (name.empty()) throw FormatError("there is no such kind of award in \"" + std::string(text) + "\"");
        CheckedCount(name, award.count, isItem ? MostItems : MostOfABalance);
        awards.push_back(award);
    }
    return awards;
}

std::vector<GenericAwardStructure> Content::Prices(std::string_view text, std::string_view cooldown) const {
    std::vector<GenericAwardStructure> prices;
    for (const auto& [name, amount] : ParsePrice(text, cooldown)) {
        const auto kind = ParseEnum<AssetKind>(name);
        if (!kind) throw FormatError("nobody can pay with \"" + name + "\"");
        // Read as a double because CASH may have a fraction, while other kinds must be whole. The
        // count keeps only the whole part: CASH of 4.99 gives 4. A price of 0 is allowed.
        const auto number = ParseDouble(amount);
        if (!number || *number < 0 || *number > MostOfABalance || (*kind != AssetKind::CASH && !ParseInt(amount)))
            throw FormatError("\"" + amount + "\" is no amount of " + name);
        prices.push_back({.assetKind = *kind, .count = static_cast<int>(*number)});
    }
    return prices;
}

QuestParamsStructure Content::ParamsOf(const QuestConfigRecord& quest, int boardId) const {
    return {quest.id, quest.requiredLevel, quest.requiredStars, Awards(quest.reward, boardId)};
}

// For texts where the item has to exist; Item gives null instead.
const ItemConfigRecord& Content::Named(std::string_view key) const {
    if (const ItemConfigRecord* const item = Item(key)) return *item;
    throw FormatError("there is no item \"" + std::string(key) + "\"" + SuggestionFor(key));
}

std::string Content::SuggestionFor(std::string_view key) const {
    // Kinds of award are suggested as well as item keys, since an award text may name either.
    std::vector<std::string_view> names = EnumNames<AssetKind>();
    for (const auto& [known, item] : itemsByKey_) names.push_back(known);
    return Suggestion(key, names);
}

std::vector<std::pair<int, float>> Content::WeightedItems(std::string_view text) const {
    std::vector<std::pair<int, float>> items;
    for (const auto& [key, number] : SplitEntries(text)) {
        // Without a number the chance is 100, as a weight and not a percentage: "TOOLS_1,
        // PAINT_1:50" draws the first two times in three.
        const auto chance = number ? ParseFloat(*number) : 100.f;
        // Put as a negated range so that NaN, for which both comparisons are false, is refused
        // too.
        if (!chance || !(*chance >= 0 && *chance <= MostOfABalance))
            throw FormatError("\"" + std::string(*number) + "\" is no chance for " + std::string(key));
        items.emplace_back(Named(key).id, *chance);
    }
    return items;
}

std::vector<int> Content::ItemIds(std::string_view text) const {
    std::vector<int> ids;
    for (const auto& [key, number] : SplitEntries(text)) {
        const auto count = number ? ParseInt(*number) : 1;
        if (!count) throw FormatError("\"" + std::string(*number) + "\" is no count of " + std::string(key));
        // The check comes before the cast, which would turn a negative count into a huge one.
        // "TOOLS_1:2, PAINT_1" gives three ids, the first two alike.
        ids.insert(ids.end(), static_cast<std::size_t>(CheckedCount(key, *count, MostItems)), Named(key).id);
    }
    return ids;
}

}  // namespace server
}  // namespace hearth
