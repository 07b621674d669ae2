#include "quests/screen/GoToQuest.h"

#include "board/screen/MergeMenu.h"
#include "core/GameRegister.h"
#include "data/model/PlayerProfile.h"
#include "engine/frame/Routine.h"
#include "quests/rules/QuestManager.h"
#include "quests/scene/IQuestObjectsReference.h"
#include "ui/hub/AppMenu.h"
#include "ui/hub/IQuestBox.h"
#include "ui/hub/MainMenu.h"
#include "ui/popups/InformationPopup.h"
#include "ui/popups/Windows.h"

namespace hearth {

namespace {

using Quest = Shared<QuestResource>;

void OpenWindow(const Quest& quest, bool completesIt) {
    const auto box = Windows::Find<IQuestBox>();
    const auto locked = Windows::Find<InformationPopup>("LockQuest");
    if (GameRegister::Get<PlayerProfile>().Level() < quest->requiredLevel) {
        if (locked && !Windows::IsOpen(locked)) locked->Show();
    } else if (box && !Windows::IsOpen(box.As<Component>())) {
        box->Show(quest, true, completesIt ? Action([box] { box->HandleComplete(); }) : nullptr, false);
    }
}

Routine LeadThere(Quest quest, bool completesIt) {
    QuestManager& quests = GameRegister::Get<QuestManager>();
    const Holds::Hold animation = quests.questAnimationRunning.Take();
    quests.RaiseQuestEvent(quest, quests.CanComplete(*quest) ? QuestEvent::ClickedMarker : QuestEvent::Focused);
    const Ref<IQuestObjectsReference> place = quests.GetObjectsReference(quest->id);
    co_await Seconds(place && place->GetCameraDistanceFromMarker() > 1 ? 0.3 : 0.1);
    if (place && place->TryFocusOnMarker()) co_await Seconds(0.5);
    OpenWindow(quest, completesIt);
}

}  // namespace

void GoToQuest(const Quest& quest, bool completesIt) {
    if (!GameRegister::Get<QuestManager>().GetObjectsReference(quest->id)) return OpenWindow(quest, completesIt);
    const Ref<MainMenu> menu = GameRegister::Get<AppMenu>().MainMenu;
    const Action lead = {
        menu.Get(), [=] {
            // No tap comes between.
            menu->EnableScreener(true);
            menu->StartRoutine(LeadThere(quest, completesIt), {menu.Get(), [menu] { menu->EnableScreener(false); }});
        }};
    if (const auto board = Windows::Find<MergeMenu>(); Windows::IsOpen(board))
        board->Hide({.onHidden = lead});
    else
        lead();
}

}  // namespace hearth
