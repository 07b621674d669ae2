#pragma once

#include <vector>

#include "engine/base/Callback.h"

namespace hearth {

// Knows what the back key does: it closes the window that was opened last, and with none open it asks whether the
// player wants to leave the game. Each window registers how it is closed while it is switched on; PopupWindow does that
// by itself.
class BackActionRegistry {
public:
    // The same operation of the same object counts once and keeps its first place.
    void Register(const Action& close);
    // For what all windows lie over, such as the board: it comes last, whenever it was opened.
    void RegisterBehindAll(const Action& close);
    void Unregister(const Action& close);
    bool IsEmpty() const { return actions_.empty(); }

    // For whoever hears the key.
    void RunBackAction();

private:
    std::vector<Action> actions_;
};

}  // namespace hearth
