#pragma once

#include <string>

#include "engine/record/Record.h"

namespace hearth {

// An item and how many of it, as a designer notes it down in the layout of a quest's window.
struct QuestItemInfo {
    std::string ItemID;
    int Count = 1;
};
BOOST_DESCRIBE_STRUCT(QuestItemInfo, (), (ItemID, Count))

}  // namespace hearth
