#include "location/things/CompletedQuestSubscriber.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "quests/rules/QuestManager.h"

namespace hearth {

HEARTHFOLD_COMPONENT(CompletedQuestSubscriber);

// The home is there before the quests are, and must not bring them about.
void CompletedQuestSubscriber::OnFrame() {
    QuestManager* const quests = GameRegister::Find<QuestManager>();
    if (!quests) return;
    SetEnabled(false);  // it has found what it waited for
    quests->Invalidated.Add(this, &CompletedQuestSubscriber::Refresh);
    quests->QuestCompleted.Add(this, [this](const auto&) { Refresh(); });
}

void CompletedQuestSubscriber::Refresh() {
    const auto quests = GameRegister::Get<QuestManager>().AllQuests();
    const bool isWanted = std::any_of(quests.begin(), quests.end(), [this](const auto& quest) {
        return std::find(completedQuestIds_.begin(), completedQuestIds_.end(), quest->id) != completedQuestIds_.end() &&
               !GameRegister::Get<QuestManager>().IsCompleted(*quest);
    });
    dependentObject_->SetActive(isWanted);
}

}  // namespace hearth
