#include "quests/screen/list/QuestsBox.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "engine/content/ComponentType.h"
#include "engine/ui/LayoutController.h"
#include "quests/rules/QuestManager.h"
#include "quests/screen/GoToQuest.h"
#include "quests/screen/list/QuestList.h"
#include "ui/helpers/UiUtils.h"

namespace hearth {

HEARTHFOLD_COMPONENT(QuestsBox);

void QuestsBox::Show() {
    list->OnShow = {this, [this](const Shared<QuestResource>& quest) {
                        const QuestManager& quests = GameRegister::Get<QuestManager>();
                        // What has no place in the home has its window over the list.
                        if (!quests.GetObjectsReference(quest->id)) return GoToQuest(quest, false);
                        Close([quest, isReady = quests.CanComplete(*quest)] { GoToQuest(quest, isReady); });
                    }};
    Open();
    // No larger than its rows ask for, and no larger than the layout has it.
    if (fullHeight_ == 0) fullHeight_ = popupTransform_->Height();
    RebuildLayout(list->Object());
    const float missing = popupTransform_->Height() - view->Height();
    UiUtils::SetHeight(popupTransform_, std::min(fullHeight_, list->Rect().Height() + missing));
}

}  // namespace hearth
