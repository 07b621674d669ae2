#pragma once

#include <filesystem>
#include <string>

#include "engine/base/Files.h"

namespace hearth {

// Of all events this one stays in a copy of the tables. It begins at the next log-in or level.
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
