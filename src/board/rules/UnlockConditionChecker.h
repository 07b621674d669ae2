#pragma once

#include <algorithm>
#include <map>

#include "core/GameRegister.h"
#include "data/model/PlayerProfile.h"
#include "protocol/record/ShopConfigRecords.h"

namespace hearth {

// Whether the player has come far enough for something. Rooms and quests keep nobody out.
struct UnlockConditionChecker {
    static bool IsMet(UnlockTriggerKind kind, int value) {
        if (kind == UnlockTriggerKind::Level) return GameRegister::Get<PlayerProfile>().Level() >= value;
        return kind == UnlockTriggerKind::Room || kind == UnlockTriggerKind::Quest;
    }
    static bool AllMet(const std::map<UnlockTriggerKind, int>& conditions) {
        return std::ranges::all_of(conditions,
                                   [](const auto& condition) { return IsMet(condition.first, condition.second); });
    }
};

}  // namespace hearth
