#include "story/diary/screen/QuestsTabPanel.h"

#include "core/GameRegister.h"
#include "engine/content/ComponentType.h"
#include "engine/ui/LineLayoutGroup.h"
#include "quests/rules/QuestManager.h"
#include "quests/screen/GoToQuest.h"
#include "quests/screen/list/QuestList.h"
#include "story/diary/screen/TasksBox.h"
#include "ui/popups/Windows.h"

namespace hearth {

HEARTHFOLD_COMPONENT(QuestsTabPanel);

void QuestsTabPanel::Prepare() {
    list->OnShow = [](const Shared<QuestResource>& quest) {
        const bool isReady = GameRegister::Get<QuestManager>().CanComplete(*quest);
        Windows::Find<TasksBox>()->Hide([=] { GoToQuest(quest, isReady); });
    };
    Spread(1);
}

void QuestsTabPanel::OnEnabled() {
    Tweens::Get().Stop(*this);
    Spread(1);
    Progress(*this, 0.4, [this](float share) { Spread(1 - share); }).Start();
}

void QuestsTabPanel::Spread(float share) {
    verticalLayoutGroup->SetSpacing(10 + 50 * share);
    Padding padding = verticalLayoutGroup->GetPadding();
    padding.top = 32 + 25 * share;
    verticalLayoutGroup->SetPadding(padding);
}

}  // namespace hearth
