#include "quests/scene/CompletedQuestSubscriber.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "core/Wait.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "quests/rules/QuestManager.h"
#include "story/screenplay/ScreenplayManager.h"

namespace hearth {

HEARTHFOLD_COMPONENT(CompletedQuestSubscriber);

// The home is there before the quests are, and must not bring them about.
void CompletedQuestSubscriber::OnFrame() {
    QuestManager* const quests = GameRegister::Find<QuestManager>();
    if (!quests) return;
    SetEnabled(false);  // it has found what it waited for
    quests->Invalidated.Add(this, &CompletedQuestSubscriber::Refresh);
    if (completedQuestIds_.empty())
        GameRegister::Get<ScreenplayManager>().ActStarted.Add(this, &CompletedQuestSubscriber::OnActStarted);
    else
        quests->QuestCompleted.Add(this, [this](const auto&) { Refresh(); });
    Refresh();  // the quests may have been known for long, while the board hid the home
}

void CompletedQuestSubscriber::Refresh() {
    const QuestManager& quests = GameRegister::Get<QuestManager>();
    if (completedQuestIds_.empty()) {
        // The server may speak up before the scene has come to that act.
        const bool isToCome = quests.IsChangeToCome(questId_) || quests.IsCompletingQuest;
        if (quests.IsCompleted(questId_) && !isToCome) dependentObject_->SetActive(false);
        return;
    }
    dependentObject_->SetActive(std::ranges::any_of(quests.AllQuests(), [&](const auto& quest) {
        return std::ranges::count(completedQuestIds_, quest->id) > 0 && !quests.IsCompleted(*quest);
    }));
}

void CompletedQuestSubscriber::OnActStarted(int screenplayId, ActType type, int number) {
    if (screenplayId != screenplayId_ || type != actType_ || number != index_) return;
    if (!std::exchange(hasBegun_, true)) Wait::ForSeconds(delay_, {this, &CompletedQuestSubscriber::Hide});
}

void CompletedQuestSubscriber::Hide() {
    const Action vanish{this, [this] {
                            dependentObject_->SetActive(false);
                            if (fadeController_) fadeController_->SetAlpha(1);
                        }};
    fadeController_ ? fadeController_->FadeTo(0, fadeTime_, vanish) : vanish();
}

}  // namespace hearth
