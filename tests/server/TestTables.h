#pragma once

#include <algorithm>
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/ContentFolder.h"
#include "engine/base/Files.h"
#include "engine/record/Json.h"
#include "server/core/ContentRecords.h"

// Designers change the shipped tables every day. So tests play by others, or by a copy in which they change what they
// rely on; only those that prove the shipped game play by the shipped ones.
namespace hearth {

inline std::filesystem::path ShippedTables() {
    return ContentFolder() / "server";
}

// All that has a price, an award or a chance comes from tests/tables/. The rest, which is the story, goes with the home
// and is the shipped one.
inline const std::filesystem::path& TestTables() {
    struct Folder {
        Folder() {
            using enum std::filesystem::copy_options;
            std::string name = (std::filesystem::temp_directory_path() / "hearthfold-tables-XXXXXX").string();
            path = mkdtemp(name.data());
            for (const std::filesystem::path& tables : {ShippedTables(), std::filesystem::path("tests/tables")})
                std::filesystem::copy(tables, path, recursive | overwrite_existing);
        }
        ~Folder() {
            std::error_code ignored;
            std::filesystem::remove_all(path, ignored);
        }
        std::filesystem::path path;
    };
    static const Folder folder;
    return folder.path;
}

inline std::filesystem::path CopyTables(const std::filesystem::path& to,
                                        const std::filesystem::path& from = TestTables()) {
    std::filesystem::copy(from, to, std::filesystem::copy_options::recursive);
    return to;
}

// The first `from` in this file becomes `to`.
inline void ChangeTable(const std::filesystem::path& tables, const std::string& file, std::string_view from,
                        std::string_view to) {
    std::string text = *ReadFile(tables / file);
    text.replace(text.find(from), from.size(), to);
    ReplaceFile(tables / file, text);
}

// Two products whose prices stay: 100 energy for 10 crystals, as often as one likes, and a box for 25 stars.
inline void SellForTests(const std::filesystem::path& tables) {
    ChangeTable(tables, "rules/shop.json", R"("products": [)", R"("products": [
        {"section": 1, "type": 11, "name": "test.energy", "content": "ENERGY:100", "prices": "CREDITS:10", "limit": 1000},
        {"section": 1, "type": 22, "name": "test.box", "content": "ENERGY_3", "prices": "STARS:25", "limit": 3},)");
}

// What there is to do each day: five orders, 60 merges, and five crystals to be spent. A player has a task from its
// level on.
inline void SetDailyQuests(const std::filesystem::path& tables, int crystalsFromLevel = 3) {
    const std::filesystem::path file = tables / "rules/shop.json";
    auto shop = FromJson<server::Shop>(*ReadFile(file));
    std::erase_if(shop.products,
                  [](const server::ShopProduct& product) { return product.section == CatalogSectionId::DailyQuests; });
    const auto add = [&](ProductType type, const char* name, const char* content, int required, int fromLevel = 3) {
        shop.products.push_back({.section = CatalogSectionId::DailyQuests,
                                 .type = type,
                                 .name = name,
                                 .content = content,
                                 .prices = "FREE",
                                 .limit = 1,
                                 .fromLevel = fromLevel,
                                 .required = required});
    };
    add(ProductType::DailyQuest_CompleteTasks, "daily.quest.orders", "ENERGY:15", 5);
    add(ProductType::DailyQuest_MergeItems, "daily.quest.merges", "CREDITS:3", 60);
    add(ProductType::DailyQuest_SpentCredits, "daily.quest.credits", "CHEST_1", 5, crystalsFromLevel);
    add(ProductType::DailyQuest_Main, "daily.quest.main", "STARS:7", 0);
    ReplaceFile(file, ToJson(shop, JsonForm::ReadableStore));
}

// Of the events that are in `from` these take turns, races for three days and others for four. The first one begins at
// the next log-in or level.
inline void LeaveEvents(const std::filesystem::path& tables, const std::vector<int>& boardIds,
                        const std::filesystem::path& from = TestTables()) {
    const std::string events = *ReadFile(from / "rules/events.json");
    const auto all = FromJson<server::GameRules>("{\"events\": " + events + "}").events;
    std::string rows;
    for (const int boardId : boardIds) {
        server::EventBoard event = *std::ranges::find(all, boardId, &server::EventBoard::boardId);
        event.fromLevel = 1;
        event.days = event.type == GameBoardType::BoardLess ? 3 : 4;
        rows += (rows.empty() ? "" : ", ") + ToJson(event, JsonForm::Store);
    }
    ReplaceFile(tables / "rules/events.json", "[" + rows + "]");
}

inline void LeaveOneEvent(const std::filesystem::path& tables, int boardId,
                          const std::filesystem::path& from = TestTables()) {
    LeaveEvents(tables, {boardId}, from);
}

}  // namespace hearth
