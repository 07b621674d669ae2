/*
 * Shows a quest's changes on demand, whatever the progress, by driving the IQuestObjectsReference
 * found through its own object. Find logs a warning and answers null when there is none, and the
 * other methods then do nothing.
 */
#include "quests/scene/QuestObjectTester.h"

#include "core/GameRegister.h"
#include "core/Wait.h"
#include "data/resources/ResourceManager.h"
#include "engine/base/Log.h"
#include "engine/content/ComponentType.h"
#include "engine/frame/Tween.h"
#include "engine/scene/SceneObject.h"
#include "story/dialog/rules/QuestStory.h"
#include "story/screenplay/ScreenplayManager.h"

namespace hearth {

HEARTHFOLD_COMPONENT(QuestObjectTester);

Ref<IQuestObjectsReference> QuestObjectTester::Find() const {
    const auto reference = Object().Get<IQuestObjectsReference>();
    if (!reference) LogWarning("questObject == null");
    return reference;
}

void QuestObjectTester::Change(QuestObjectState state, bool keepUncontrolled) {
    if (const auto reference = Find()) reference->ChangeToNewStateInstant(state, keepUncontrolled);
}

void QuestObjectTester::Test() {
    const auto reference = Find();
    if (!reference) return;
    // Running tweens are brought to their end and the old routine is stopped first; otherwise its
    // remaining steps would go on among those of the new run.
    Tweens::Get().CompleteAll();
    test_.Stop();
    test_ = CoroutineManager::Start(reference->StartAnimation(nullptr));
}

void QuestObjectTester::TestCompleteScreenplay() {
    Play(&QuestStory::GetCompleteScreenplayId);
}

void QuestObjectTester::TestAppearScreenplay() {
    Play([](const QuestResource& quest) { return quest.appearScreenplayId; });
}

// The screenplay is picked through a plain function pointer, so only a function or a lambda
// without captures can be given.
void QuestObjectTester::Play(int (*find)(const QuestResource&)) {
    const auto reference = Find();
    if (!reference) return;
    const Shared<QuestResource> quest = GameRegister::Get<ResourceManager>().GetQuest(reference->QuestId());
    GameRegister::Get<ScreenplayManager>().Run(find(*quest), quest);
}

}  // namespace hearth
