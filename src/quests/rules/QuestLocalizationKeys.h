/*
 * Builds the text keys of a quest from its id and has them localized: quest 12 asks for
 * "Quest/12.name" and "Quest/12.description".
 */
#pragma once

#include "core/LocalizedText.h"
#include "data/resources/QuestResource.h"

namespace hearth {

// What a quest is called.
namespace QuestLocalizationKeys {

inline std::string GetName(const QuestResource& quest) {
    return LocalizedText::Localize("Quest/" + std::to_string(quest.id) + ".name");
}
inline std::string GetDescription(const QuestResource& quest) {
    return LocalizedText::Localize("Quest/" + std::to_string(quest.id) + ".description");
}
// For statistics.
inline std::string GetStatsName(const QuestResource& quest) {
    // Not localized, so the name is the same in each language.
    return "Quest_" + std::to_string(quest.id);
}

}  // namespace QuestLocalizationKeys

}  // namespace hearth
