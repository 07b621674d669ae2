/*
 * Follows quest progress and blocks the screen between the start and the end of a narrative
 * sequence.
 */
#include "ui/hud/NarrativeUiHider.h"

#include "core/GameRegister.h"
#include "quests/rules/QuestManager.h"
#include "ui/hud/Hud.h"

namespace hearth {

void NarrativeUiHider::Init() {
    GameRegister::Get<QuestManager>().OnQuestProgressChanged.Add([this](const auto&, QuestEvent event) {
        if (event == QuestEvent::NarrativeSequenceStarted) HideUi();
        if (event == QuestEvent::NarrativeSequenceFinished) RestoreUi();
    });
}

void NarrativeUiHider::HideUi() {
    Hud& hud = Hud::Get();
    // The hold is kept in a member so that it outlasts this call; RestoreUi drops it by assigning
    // null.
    untouched_ = hud.EnableScreener();
    hud.MainMenuButtonsController.SetVisible(false);
}

void NarrativeUiHider::RestoreUi() {
    Hud::Get().MainMenuButtonsController.SetVisible(true);
    untouched_ = nullptr;
}

}  // namespace hearth
