#include "quests/screen/cells/MetaCell.h"

#include "board/screen/MergeMenu.h"
#include "board/screen/tasks/TasksPanel.h"
#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/LayoutController.h"
#include "quests/rules/QuestManager.h"
#include "quests/screen/GoToQuest.h"
#include "ui/widgets/NotificationLabel.h"
#include "ui/widgets/TrackingTooltip.h"

namespace hearth {

HEARTHFOLD_COMPONENT(MetaCell);

void MetaCell::Rebuild() {
    // Without a home there is nothing to repair.
    const auto count =
        GameSettings::IsVisibleMeta ? GameRegister::Get<QuestManager>().GetCompletableQuests().size() : 0;
    notificationLabel->SetCountOnRedBubble(static_cast<int>(count));
    if (Object().IsSelfActive() == (count > 0)) return;
    Object().SetActive(count > 0);
    if (Object().Parent()) RebuildLayout(*Object().Parent());
}

void MetaCell::OnEnabled() {
    constexpr double LongEnough = 4;  // to be read
    // The board may have been left with a repair to do, which is done by now.
    if (tooltip && !GameRegister::Get<QuestManager>().GetCompletableQuests().empty()) tooltip->ShowFor(LongEnough);
}

void MetaCell::OnDisabled() {
    GiveWay();
}

void MetaCell::GiveWay() {
    if (tooltip) tooltip->OnHideClick();
}

void MetaCell::OnClick() {
    if (MergeMenu::Get().TasksPanel->IsTaskCompletion) return;
    Sounds::Get().Play("Click");
    if (const auto quest = GameRegister::Get<QuestManager>().GetDearestCompletableQuest()) GoToQuest(quest);
}

}  // namespace hearth
