#pragma once

#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "protocol/message/ConfigsPush.h"
#include "protocol/record/NamedParameters.h"
#include "server/core/ContentRecords.h"

namespace hearth::server {

// All that a designer sets: the tables that the game is sent, and those by which the server plays.
// docs/content-server.md tells which file holds what.
class Content {
public:
    // Throws TableError for whatever nobody could play by, with file, line and field; unless slips are taken as they
    // are.
    explicit Content(const std::filesystem::path& folder, bool takesSlips = false);

    const ConfigsPush& Configs() const { return configs_; }
    // The same tables under a new version, for a game that is to take them while it runs.
    ConfigsPush NextVersion(ConfigUpdateType type);
    template <class T>
    T Parameter(const NamedParameter<T>& parameter) const {
        const std::optional<int> number = ParameterNumber(parameter.name);
        if (!number) return parameter.otherwise;
        if constexpr (std::is_same_v<T, bool>)
            return *number == 1;
        else
            return *number;
    }

    // These give none for what there isn't.
    const ItemConfigRecord* Item(int id) const;
    const ItemConfigRecord* Item(std::string_view key) const;
    const ItemConfigRecord* ItemOf(std::string_view family, int level) const;
    const PaymentConfigRecord* Payment(std::string_view key) const;
    const LevelConfigRecord* Level(int level) const;
    // Of the main board (0) or an event board.
    const std::vector<QuestConfigRecord>* Quests(int boardId) const;
    const QuestConfigRecord* Quest(int boardId, int questId) const;
    const GameBoardConfigRecord* Board(int boardId) const;
    const BenchRecipeConfigRecord* Recipe(int id) const;

    // "CREDITS:5, TOOLS_2, SuspendEnergyUse:10": kinds or items, each with a count, and buffs with their minutes.
    // Throws FormatError for what is none of these.
    std::vector<GenericAwardStructure> Awards(std::string_view text, int boardId = 0) const;
    // "CREDITS:10, ADVERTISING": one way to pay each. The cooldown of a payment can change its price.
    std::vector<GenericAwardStructure> Prices(std::string_view text, std::string_view cooldown = {}) const;
    // "TOOLS_1:70, PAINT_1:30": items, each with its chance.
    std::vector<std::pair<int, float>> WeightedItems(std::string_view text) const;
    // "TOOLS_1:2, PAINT_1": items, each as often as it says.
    std::vector<int> ItemIds(std::string_view text) const;

    // The quest as a player gets it who may begin it.
    QuestParamsStructure ParamsOf(const QuestConfigRecord& quest, int boardId = 0) const;

    const GameRules& Rules() const { return rules_; }

private:
    std::optional<int> ParameterNumber(const std::string& name) const;  // none when it isn't there, or no number
    const ItemConfigRecord& Named(std::string_view key) const;
    std::string SuggestionFor(std::string_view key) const;

    ConfigsPush configs_;
    GameRules rules_;
    std::map<int, const ItemConfigRecord*> itemsById_;
    std::map<std::string, const ItemConfigRecord*, std::less<>> itemsByKey_;
    std::map<std::string, const PaymentConfigRecord*, std::less<>> payments_;
};

}  // namespace hearth::server
