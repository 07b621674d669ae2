#pragma once

#include <map>
#include <unordered_map>
#include <vector>

#include "data/resources/QuestResource.h"
#include "quests/rules/IQuestObjectsReference.h"

namespace hearth {

class QuestManager;

// Gives the things of all quests the look that goes with the player's progress.
class QuestObjectStates {
public:
    using References = std::map<int, Ref<IQuestObjectsReference>>;  // by quest

    explicit QuestObjectStates(const QuestManager& quests) : quests_(quests) {}

    // `resetToDefaults` begins with the home as it was built, for progress that went back.
    void Apply(const References& references, bool resetToDefaults);

private:
    struct Seen {
        Ref<IQuestObjectsReference> other;
        QuestObjectState state;
    };
    std::vector<Seen> ApplyOne(const QuestResource& quest, IQuestObjectsReference& reference) const;
    void KeepDefaults(const References& references);

    const QuestManager& quests_;
    struct Default {
        Ref<SceneObject> object;
        bool isActive;
    };
    std::unordered_map<const SceneObject*, Default> defaults_;
};

}  // namespace hearth
