/*
 * Picks the opening dialogue from the first active quest that is unlocked by default, and shows it
 * between AppearDialogStarted and AppearDialogClosed.
 */
#include "quests/rules/FirstDialogController.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "core/logging/MobileLogger.h"
#include "quests/rules/QuestManager.h"
#include "story/dialog/rules/DialogPresenter.h"
#include "story/dialog/rules/QuestStory.h"

namespace hearth {

void FirstDialogController::ShowFirstDialog(Action onDone) const {
    QuestManager& quests = GameRegister::Get<QuestManager>();
    const auto active = quests.ActiveQuests();
    const auto first = std::ranges::find_if(active, [](const auto& quest) { return quest->unlockedByDefault; });
    Shared<const DialogResource> dialog;
    if (first != active.end()) {
        dialog = QuestStory::GetAppearDialog(**first);
        // The closing dialogue stands in when the quest has no appear dialogue.
        if (!dialog) dialog = QuestStory::GetCompleteDialog(**first);
    }
    // Covers both an absent quest and one without dialogues. Past this point `active` can't be
    // empty, which front() below relies on.
    if (!dialog) return MobileLogger::Warning("FirstDialogController: GetDialogResource return null", true);
    // The people talk where the player will look next, also when that is another quest's place.
    const auto shown = active.front();
    quests.RaiseQuestDialogEvent(shown, QuestEvent::AppearDialogStarted, dialog);
    GameRegister::Get<DialogPresenter>().Show(shown, dialog, [&quests, onDone](const Shared<QuestResource>& quest) {
        quests.RaiseQuestEvent(quest, QuestEvent::AppearDialogClosed);
        onDone();
    });
}

}  // namespace hearth
