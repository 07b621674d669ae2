/*
 * Chooses between opening a quest's window at once and first moving the view to the quest's place.
 * GoToQuest takes the first that applies: no place, an introduction by QuestManager, then the
 * lead, which waits for an open board to be hidden. The lead runs as a routine on the Hud:
 * TellPeople, LeadView and OpenWindow, in that order. LookAtQuest uses LeadView alone, so it
 * raises no quest event.
 */
#include "quests/screen/GoToQuest.h"

#include "board/screen/MergeMenu.h"
#include "core/GameRegister.h"
#include "data/model/PlayerProfile.h"
#include "engine/frame/Routine.h"
#include "quests/rules/IQuestObjectsReference.h"
#include "quests/rules/QuestManager.h"
#include "ui/hud/Hud.h"
#include "ui/hud/IQuestBox.h"
#include "ui/popups/Windows.h"

namespace hearth {

namespace {

using Quest = Shared<QuestResource>;

// The level decides first: for a quest of level 5, a player at level 4 gets the notice and one at
// level 5 the window. A window that is already open stays as it is, and `completesIt` then has no
// effect.
void OpenWindow(const Quest& quest, bool completesIt) {
    const auto box = Windows::Find<IQuestBox>();
    if (GameRegister::Get<PlayerProfile>().Level() < quest->requiredLevel) {
        Hud::Get().ShowLevelNeeded(quest->requiredLevel);
    } else if (box && !Windows::IsOpen(box.As<Component>())) {
        box->Show(quest, true, completesIt ? Action([box] { box->HandleComplete(); }) : nullptr, false);
    }
}

void TellPeople(const Quest& quest) {
    QuestManager& quests = GameRegister::Get<QuestManager>();
    quests.RaiseQuestEvent(quest, quests.CanComplete(*quest) ? QuestEvent::ClickedMarker : QuestEvent::Focused);
}

Routine LeadView(Quest quest) {
    const Holds::Hold untouched = Hud::Get().EnableScreener();  // no tap comes between
    const Ref<IQuestObjectsReference> place = GameRegister::Get<QuestManager>().GetObjectsReference(quest->id);
    co_await Seconds(place->GetCameraDistanceFromMarker() > 1 ? 0.3 : 0.1);
    if (place->TryFocusOnMarker()) co_await Seconds(0.5);
}

Routine LeadToWindow(Quest quest, bool completesIt) {
    // Held in the routine's frame, so it is given back only after OpenWindow has returned.
    const Holds::Hold animation = GameRegister::Get<QuestManager>().questAnimationRunning.Take();
    TellPeople(quest);
    co_await LeadView(quest);
    OpenWindow(quest, completesIt);
}

bool HasPlace(const Quest& quest) {
    return bool(GameRegister::Get<QuestManager>().GetObjectsReference(quest->id));
}

}  // namespace

void GoToQuest(const Quest& quest, bool completesIt) {
    if (!HasPlace(quest)) return OpenWindow(quest, completesIt);
    // That ends where its window opens.
    const auto open = [=] {
        TellPeople(quest);
        OpenWindow(quest, completesIt);
    };
    if (GameRegister::Get<QuestManager>().Introduce(quest, open)) return;
    const auto lead = [=] { Hud::Get().StartRoutine(LeadToWindow(quest, completesIt)); };
    if (const auto board = Windows::Find<MergeMenu>(); Windows::IsOpen(board))
        board->Hide({.onHidden = lead});
    else
        lead();
}

void LookAtQuest(const Quest& quest) {
    if (HasPlace(quest)) Hud::Get().StartRoutine(LeadView(quest));
}

}  // namespace hearth
