#include "server/core/Content.h"

#include <openssl/evp.h>

#include <algorithm>
#include <functional>

#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "engine/record/Enum.h"
#include "engine/record/ImplementRecord.h"
#include "engine/record/Json.h"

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

// Reads every table of a folder into the field of the same name. Gives all their text, to tell one content from
// another.
std::string ReadTables(const std::filesystem::path& folder, const RecordType& type, void* record) {
    std::error_code missing;
    for (const auto& entry : std::filesystem::directory_iterator(folder, missing)) {
        std::size_t next = 0;
        if (entry.path().extension() == ".json" && !type.Find(entry.path().stem().string(), next))
            throw FormatError(entry.path().string() + ": there is no table of this name");
    }
    std::string all;
    for (const RecordType::Field& field : type.fields) {
        const DataType::Kind kind = field.Type().kind;
        if (kind == DataType::Kind::Whole || kind == DataType::Kind::Text) continue;  // of the message, not a table
        const std::string name(field.name);
        const std::filesystem::path file = folder / (name + ".json");
        const std::optional<std::string> json = ReadFile(file);
        if (!json) throw FormatError("there is no " + file.string() + "; a table without rows says []");
        try {
            ReadJson("{\"" + name + "\": " + *json + "}", type, record);
        } catch (const FormatError& error) {
            throw FormatError(file.string() + ": " + error.Message());
        }
        all += *json;
    }
    return all;
}

std::string VersionOf(std::string_view text) {
    unsigned char digest[32];
    EVP_Digest(text.data(), text.size(), digest, nullptr, EVP_sha256(), nullptr);
    const auto part = [&](int i) { return std::to_string(digest[i] * 256 + digest[i + 1]); };
    return "1." + part(0) + "." + part(2) + "." + part(4);
}

// Calls `add` with each name of "a:1, b", and its count or chance.
void ForEachEntry(std::string_view text, const std::function<void(std::string_view, std::optional<float>)>& add) {
    while (!text.empty()) {
        const std::string_view piece = text.substr(0, text.find(','));
        text.remove_prefix(std::min(text.size(), piece.size() + 1));
        const std::string_view name = Trim(piece.substr(0, piece.find(':')));
        if (name.empty()) continue;
        std::optional<float> number;
        if (piece.find(':') != piece.npos) {
            number = ParseFloat(piece.substr(piece.find(':') + 1));
            if (!number) throw FormatError("no number in \"" + std::string(piece) + "\"");
        }
        add(name, number);
    }
}

}  // namespace

Content::Content(const std::filesystem::path& folder) {
    std::string all = ReadTables(folder / "configs", RecordTypeOf<ConfigsPush>(), &configs_);
    ReadTables(folder / "rules", RecordTypeOf<GameRules>(), &rules_);

    // An item's key says how its picture and its texts are called, unless a row says otherwise.
    for (ItemConfigRecord& item : *configs_.items) {
        item.key = item.family + "_" + std::to_string(item.level);
        const auto orElse = [](std::string& field, std::string value) {
            if (field.empty()) field = std::move(value);
        };
        orElse(item.iconKey, LowerCase(item.key));
        orElse(item.nameKey, "item." + item.key + ".name");
        orElse(item.descriptionKey, "item." + item.family + ".description");
        if (!itemsById_.emplace(item.id, &item).second || !itemsByKey_.emplace(item.key, &item).second)
            throw FormatError("items.json: " + std::to_string(item.id) + " " + item.key + " is there twice");
    }
    for (const PaymentConfigRecord& payment : *configs_.payments)
        payments_.emplace(payment.namePayment + "." + payment.codePayment, &payment);
    configs_.configVersion = VersionOf(all);
}

ConfigsPush Content::NextVersion(ConfigUpdateType type) {
    configs_.configVersion += ".1";
    ConfigsPush push = configs_;
    push.type = type;
    return push;
}

int Content::Parameter(const std::string& name) const {
    const auto found = configs_.parameters->find(name);
    return found == configs_.parameters->end() ? 0 : ParseInt(found->second).value_or(0);
}

namespace {

template <class Map, class Key>
auto FindIn(const Map& map, const Key& key) -> typename Map::mapped_type {
    const auto found = map.find(key);
    return found == map.end() ? nullptr : found->second;
}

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
    ForEachEntry(text, [&](std::string_view name, std::optional<float> number) {
        GenericAwardStructure award{.count = static_cast<int>(number.value_or(1)), .boardId = boardId};
        if (const ItemConfigRecord* item = Item(name)) {
            award.assetKind = AssetKind::ITEM;
            award.itemId = item->id;
        } else if (const auto kind = ParseEnum<AssetKind>(name)) {
            award.assetKind = *kind;
        } else if (const BuffConfigRecord* buff = RowOf(configs_.buffs, name, &BuffConfigRecord::name)) {
            award.assetKind = AssetKind::ACTIVATE_BUFF;
            award.itemId = buff->id;
        } else {
            throw FormatError("\"" + std::string(name) + "\" is neither an item nor a buff nor a kind of award");
        }
        awards.push_back(award);
    });
    return awards;
}

QuestParamsStructure Content::ParamsOf(const QuestConfigRecord& quest, int boardId) const {
    return {quest.id, quest.requiredLevel, quest.requiredStars, Awards(quest.reward, boardId)};
}

std::vector<std::pair<int, float>> Content::WeightedItems(std::string_view text) const {
    std::vector<std::pair<int, float>> items;
    ForEachEntry(text, [&](std::string_view name, std::optional<float> number) {
        const ItemConfigRecord* item = Item(name);
        if (!item) throw FormatError("there is no item \"" + std::string(name) + "\"");
        items.emplace_back(item->id, number.value_or(100));
    });
    return items;
}

std::vector<int> Content::ItemIds(std::string_view text) const {
    std::vector<int> ids;
    ForEachEntry(text, [&](std::string_view name, std::optional<float> number) {
        const ItemConfigRecord* item = Item(name);
        if (!item) throw FormatError("there is no item \"" + std::string(name) + "\"");
        ids.insert(ids.end(), static_cast<std::size_t>(std::max(0.0f, number.value_or(1))), item->id);
    });
    return ids;
}

}  // namespace server
}  // namespace hearth
