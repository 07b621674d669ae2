#pragma once

namespace hearth {

// Clears the screen for a story of the home: the edges slide away and no tap reaches anything, until it is over.
class NarrativeUiHider {
public:
    void Init();  // begins to follow the quests

    void HideUi();
    void RestoreUi();
};

}  // namespace hearth
