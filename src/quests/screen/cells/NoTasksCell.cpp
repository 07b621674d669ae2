/*
 * Keeps the cell's picture, text and click in agreement. Rebuild chooses the target and stores it
 * in targetQuest_; OnClick reads that same choice instead of asking again, so it leads where the
 * icon points until the next Rebuild.
 */
#include "quests/screen/cells/NoTasksCell.h"

#include "board/screen/level/LevelUpBox.h"
#include "core/GameRegister.h"
#include "core/LocalizedText.h"
#include "data/model/CurrentBoardContext.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "quests/rules/QuestManager.h"
#include "quests/screen/GoToQuest.h"
#include "quests/screen/QuestPicture.h"
#include "ui/popups/Windows.h"
#include "ui/widgets/BaseTooltip.h"

namespace hearth {

HEARTHFOLD_COMPONENT(NoTasksCell);

void NoTasksCell::Rebuild() {
    const bool isNeeded = GameRegister::Get<CurrentBoardContext>().ActiveTasks().empty();
    // While there are orders the old target stays, but the cell is hidden then.
    if (isNeeded) {
        targetQuest_ = GameRegister::Get<QuestManager>().GetDearestCompletableQuest();
        icon->SetSprite(targetQuest_ ? PictureOf(*targetQuest_) : expSprite);
        text->SetText(LocalizedText::Localize(targetQuest_ ? "TasksEndQuestsInfo" : "TasksEndLevelInfo"));
    }
    // Comes last, so that the cell appears already filled.
    Object().SetActive(isNeeded);
}

void NoTasksCell::OnEnabled() {
    if (tooltip) tooltip->Show();
}

void NoTasksCell::OnClick() {
    Sounds::Get().Play("Click");
    // With neither a quest nor a LevelUpBox to be found, the click only plays its sound.
    if (targetQuest_)
        GoToQuest(targetQuest_);
    else if (const auto level = Windows::Find<LevelUpBox>())
        level->Show(false);
}

}  // namespace hearth
