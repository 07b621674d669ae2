#include "quests/screen/list/QuestsBox.h"

#include "core/GameRegister.h"
#include "engine/content/ComponentType.h"
#include "quests/rules/QuestManager.h"
#include "quests/screen/GoToQuest.h"
#include "quests/screen/list/QuestList.h"

namespace hearth {

HEARTHFOLD_COMPONENT(QuestsBox);

void QuestsBox::Show() {
    list->OnShow = {this, [this](const Shared<QuestResource>& quest) {
                        const bool isReady = GameRegister::Get<QuestManager>().CanComplete(*quest);
                        Close([=] { GoToQuest(quest, isReady); });
                    }};
    Open();
}

}  // namespace hearth
