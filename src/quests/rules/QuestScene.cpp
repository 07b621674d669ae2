/*
 * Gives the defaults for a game without a home: no objects, and the CoroutineManager as host.
 */
#include "quests/rules/QuestScene.h"

#include "core/Wait.h"

namespace hearth {

Ref<IQuestObjectsReference> QuestScene::GetObjectsReference(int) const {
    return nullptr;
}

Component& QuestScene::Host() {
    return CoroutineManager::Instance();
}

}  // namespace hearth
