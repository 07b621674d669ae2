/*
 * Turns the open and upcoming quests into rows, and builds them all anew whenever a quest is
 * completed while the list is enabled. Rebuild sets the order, Add picks the original to copy, and
 * each row gets OnShow as the callback for its button.
 */
#include "quests/screen/list/QuestList.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "data/model/PlayerProfile.h"
#include "engine/content/ComponentType.h"
#include "engine/content/Instantiate.h"
#include "quests/rules/QuestManager.h"
#include "quests/screen/GoToQuest.h"
#include "quests/screen/list/QuestListItem.h"

namespace hearth {

HEARTHFOLD_COMPONENT(QuestList);

namespace {

QuestManager& Quests() {
    return GameRegister::Get<QuestManager>();
}

}  // namespace

void QuestList::OnEnabled() {
    Quests().QuestCompleted.AddOnce(this, &QuestList::OnQuestCompleted);
    Rebuild();
}

void QuestList::OnDisabled() {
    Quests().QuestCompleted.Remove(this, &QuestList::OnQuestCompleted);
}

void QuestList::Rebuild() {
    // Destroys all children, so nothing but rows may be placed below this object.
    for (const Ref<SceneObject>& row : Object().ChildrenNow()) row->Destroy();
    std::vector<Shared<QuestResource>> open = Quests().ActiveQuests();
    // False sorts before true, so those that can be completed lead, then the lower id. Of 3, 5 and
    // 7 with only 5 ready, the order is 5, 3, 7.
    std::ranges::sort(open, {}, [](const auto& quest) { return std::pair(!Quests().CanComplete(*quest), quest->id); });
    for (const Shared<QuestResource>& quest : open) Add(quest, false);
    for (const Shared<QuestResource>& quest : Quests().UpcomingQuests()) Add(quest, true);
}

void QuestList::Add(const Shared<QuestResource>& quest, bool isUpcoming) {
    const bool isLocked = GameRegister::Get<PlayerProfile>().Level() < quest->requiredLevel;
    // The first match wins: a quest that can be completed or has its level never gets a locked
    // look, even if it is upcoming.
    const Ref<SceneObject>& original = Quests().CanComplete(*quest) ? completedRow
                                       : !isLocked                  ? openRow
                                       : isUpcoming                 ? upcomingRow
                                                                    : lockedRow;
    Instantiate(*original, &Object())
        .Get<QuestListItem>()
        ->SetQuest(quest, isLocked, !isUpcoming, {this, &QuestList::OnShow});
}

void QuestList::OnShow(const Shared<QuestResource>& quest) {
    // What has no place in the home has its window over the list.
    if (!Quests().GetObjectsReference(quest->id)) return GoToQuest(quest);
    // Quest and readiness are captured by value before closing, as the callback may run after this
    // call has returned.
    CloseWindow([quest, isReady = Quests().CanComplete(*quest)] { GoToQuest(quest, isReady); });
}

}  // namespace hearth
