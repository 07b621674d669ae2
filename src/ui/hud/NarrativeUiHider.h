#pragma once

#include "core/Holds.h"

namespace hearth {

// Clears the screen for a story of the home: the edges slide away and no tap reaches anything, until it is over.
class NarrativeUiHider {
public:
    void Init();  // begins to follow the quests

    void HideUi();
    void RestoreUi();

private:
    Holds::Hold untouched_;
};

}  // namespace hearth
