#pragma once

namespace hearth {

// Clears the screen for a story of the home: the edges slide away and no tap reaches anything, until it is over. The
// quest manager tells when.
class NarrativeUiHider {
public:
    void HideUi();
    void RestoreUi();
};

}  // namespace hearth
