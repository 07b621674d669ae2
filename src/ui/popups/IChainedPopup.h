#pragma once

#include "core/GameRegister.h"
#include "economy/rules/PopupQueue.h"

namespace hearth {

// A window that may stand in the row of those that greet the player: when it has closed, the next one comes.
class IChainedPopup {
public:
    virtual ~IChainedPopup() = default;

    bool IsTriggerNext = true;
    void ShowNextPopup() const {
        if (IsTriggerNext) GameRegister::Get<PopupQueue>().ScheduleNext();
    }
};

}  // namespace hearth
