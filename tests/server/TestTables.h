#pragma once

#include <filesystem>
#include <string>
#include <string_view>

#include "engine/base/ContentFolder.h"
#include "engine/base/Files.h"

// A test that relies on a row of the server's tables plays by a copy of them, and sees to it that the row is there:
// designers change the shipped ones every day.
namespace hearth {

inline std::filesystem::path CopyTables(const std::filesystem::path& to) {
    std::filesystem::copy(ContentFolder() / "server", to, std::filesystem::copy_options::recursive);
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

// Of all events this one stays. It begins at the next log-in or level.
inline void LeaveOneEvent(const std::filesystem::path& tables, int boardId) {
    const std::filesystem::path file = tables / "rules/events.json";
    const std::string all = *ReadFile(file);
    const std::size_t row = all.rfind('{', all.find("\"boardId\": " + std::to_string(boardId)));
    std::string event = all.substr(row, all.find("\n}", row) + 2 - row);
    const std::size_t level = event.find("\"fromLevel\": ");
    event.replace(level, event.find(',', level) - level, "\"fromLevel\": 1");
    ReplaceFile(file, "[" + event + "]");
}

}  // namespace hearth
