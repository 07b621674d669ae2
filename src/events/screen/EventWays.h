#pragma once

#include "core/Holds.h"
#include "data/resources/QuestResource.h"
#include "quests/rules/QuestEvent.h"

namespace hearth {

// How the player comes to the events that are running: by buttons around the home and cells among the orders, which say
// how long there still is. The window of the one without a board also opens by itself, when an award waits in it and
// the player comes from somewhere. What belongs to an event closes with its end.
class EventWays {
public:
    // At each log-in.
    void Init();
    // One of the windows that greet the player.
    void ShowBoardLessPopupOrNext();
    // There is an award to be taken, or no more.
    void UpdateBoardLessNotification();

private:
    void Update();
    void OpenPassPaidEarlier();
    void OnMergeMenuExit() { TryShowBoardLessPopup(); }
    void OnQuestEvent(const Shared<QuestResource>& quest, QuestEvent event);
    bool TryShowBoardLessPopup();
    void ShowBoardLessPopupNow();

    Holds::Hold opening_;  // no tap comes between
};

}  // namespace hearth
