#include "ui/hud/NarrativeUiHider.h"

#include "core/GameRegister.h"
#include "quests/rules/QuestManager.h"
#include "ui/hub/MainMenu.h"

namespace hearth {

void NarrativeUiHider::Init() {
    GameRegister::Get<QuestManager>().OnQuestProgressChanged.Add([this](const auto&, QuestEvent event) {
        if (event == QuestEvent::NarrativeSequenceStarted) HideUi();
        if (event == QuestEvent::NarrativeSequenceFinished) RestoreUi();
    });
}

void NarrativeUiHider::HideUi() {
    MainMenu& menu = MainMenu::Get();
    untouched_ = menu.EnableScreener();
    menu.MainMenuButtonsController.SetVisible(false);
}

void NarrativeUiHider::RestoreUi() {
    MainMenu::Get().MainMenuButtonsController.SetVisible(true);
    untouched_ = nullptr;
}

}  // namespace hearth
