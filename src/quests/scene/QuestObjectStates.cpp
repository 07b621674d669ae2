#include "quests/scene/QuestObjectStates.h"

#include <algorithm>

#include "core/logging/MobileLogger.h"
#include "engine/scene/SceneObject.h"
#include "quests/rules/QuestManager.h"

namespace hearth {

void QuestObjectStates::Apply(const References& references, bool resetToDefaults) {
    if (defaults_.empty()) KeepDefaults(references);
    if (resetToDefaults)
        for (const auto& [key, object] : defaults_)
            if (object.object) object.object->SetActive(object.isActive);

    // What stands on another quest's things can only be there when those are. They may come later in this pass, so
    // whoever has seen something that changed since is asked once more; a longer chain waits for the next time.
    std::vector<std::pair<Shared<QuestResource>, std::vector<Seen>>> seen;
    for (const Shared<QuestResource>& quest : quests_.AllQuests()) {
        const auto found = references.find(quest->id);
        if (found != references.end() && found->second && !quests_.IsChangeToCome(quest->id))
            seen.emplace_back(quest, ApplyOne(*quest, *found->second));
    }
    std::erase_if(seen, [](const auto& entry) {
        return std::ranges::all_of(entry.second, [](const Seen& one) { return one.other->State() == one.state; });
    });
    if (seen.empty()) return;
    MobileLogger::Warning(Format("Number of rechecked questsObjectReference - {0}", seen.size()), true);
    for (const auto& [quest, others] : seen) ApplyOne(*quest, *references.at(quest->id));
}

// Answers the states on which its own has depended.
std::vector<QuestObjectStates::Seen> QuestObjectStates::ApplyOne(const QuestResource& quest,
                                                                 IQuestObjectsReference& reference) const {
    std::vector<Seen> seen;
    for (const Ref<IQuestObjectsReference>& other : reference.DependsOn()) {
        seen.push_back({other, other->State()});
        if (seen.back().state == QuestObjectState::Enabled) continue;
        reference.ChangeToNewStateInstant(QuestObjectState::Disabled, true);
        return seen;
    }
    reference.ChangeToNewStateInstant(
        quests_.IsCompleted(quest) ? QuestObjectState::Enabled : QuestObjectState::Disabled, true);
    return seen;
}

void QuestObjectStates::KeepDefaults(const References& references) {
    for (const Shared<QuestResource>& quest : quests_.AllQuests()) {
        const auto found = references.find(quest->id);
        if (found == references.end() || !found->second) continue;
        for (const auto& [object, isActive] : found->second->GetDefaultObjectsState())
            if (object) defaults_.emplace(object.Get(), Default{object, isActive});
    }
}

}  // namespace hearth
