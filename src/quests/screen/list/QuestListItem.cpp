/*
 * Writes a quest into one row, and skips the requirements, stage bar, debug id and label where the
 * row has none. SetQuest must come before the other methods, which read the quest and the callback
 * it stores.
 */
#include "quests/screen/list/QuestListItem.h"

#include "board/screen/tasks/TaskStageBar.h"
#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "data/model/PlayerProfile.h"
#include "engine/content/ComponentType.h"
#include "engine/ui/Text.h"
#include "quests/rules/QuestLocalizationKeys.h"
#include "quests/rules/QuestManager.h"
#include "quests/screen/QuestPicture.h"
#include "quests/screen/QuestRequirementListItem.h"
#include "ui/helpers/UiUtils.h"
#include "ui/widgets/NotificationLabel.h"

namespace hearth {

HEARTHFOLD_COMPONENT(QuestListItem);

bool QuestListItem::CanComplete() const {
    return GameRegister::Get<QuestManager>().CanComplete(*quest_);
}

void QuestListItem::SetQuest(const Quest& quest, bool isLockedByLevel, bool isKnown,
                             Callback<void(const Quest&)> onShow) {
    // Stored first, since CanComplete reads it further down.
    quest_ = quest;
    onShow_ = std::move(onShow);
    const std::string level = std::to_string(quest->requiredLevel);
    // Being unknown outranks the level: an upcoming quest hides its description even from a player
    // whose level is high enough.
    titleText->SetText(!isKnown          ? LocalizedText::Localize("UnknownTaskTitle")
                       : isLockedByLevel ? LocalizedText::Localize("QuestBoxRequiredLevel", level)
                                         : QuestLocalizationKeys::GetDescription(*quest));
    UiUtils::SetSprite(icon, PictureOf(*quest));
    UiUtils::SetLabelText(unlockLvl, level);
    if (requirements) QuestRows::SetRequired(*quest, *requirements);
    if (stageBar) {
        // A quest of a single stage has no bar to show.
        stageBar->Object().SetActive(quest->stages > 1);
        stageBar->SetStages(quest->stages);
        // Stages count from 1 and progress from 0: at stage 3 of 4, two parts are filled.
        stageBar->SetProgress(GameRegister::Get<PlayerProfile>().GetQuestStage(quest->id) - 1);
    }
    if (questIdDebug) {
        // The id is seen only on a test server.
        questIdDebug->Object().SetActive(GameSettings::MainServer.IsTest());
        questIdDebug->SetText("ID: " + std::to_string(quest->id));
    }
    if (notificationLabel) {
        notificationLabel->SetMessageOnRedBubble("!");
        // Set both ways, so the bubble also goes when the row is given a quest that isn't ready.
        notificationLabel->SetActive(CanComplete());
    }
}

}  // namespace hearth
