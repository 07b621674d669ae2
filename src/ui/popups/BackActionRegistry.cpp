/*
 * Keeps the closing actions in one list: Register adds at the end, RegisterBehindAll at the front,
 * and the back key runs the last entry.
 */
#include "ui/popups/BackActionRegistry.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "ui/hud/AppMenu.h"
#include "ui/popups/ExitConfirmation.h"

namespace hearth {

void BackActionRegistry::Register(const Action& close) {
    if (std::find(actions_.begin(), actions_.end(), close) == actions_.end()) actions_.push_back(close);
}

void BackActionRegistry::RegisterBehindAll(const Action& close) {
    Unregister(close);
    actions_.insert(actions_.begin(), close);
}

void BackActionRegistry::Unregister(const Action& close) {
    std::erase(actions_, close);
}

void BackActionRegistry::RunBackAction() {
    // The action is copied before it runs, since closing a window may unregister it and so erase
    // the very entry being called.
    if (!actions_.empty())
        Action(actions_.back())();
    else if (GameRegister::Get<AppMenu>().Hud)
        ExitConfirmation::RequestExit();
}

}  // namespace hearth
