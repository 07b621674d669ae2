/*
 * Keeps the engine-wide list of windows and answers which of them are open or moving, asking each
 * window for its state at the time of the call.
 */
#include "ui/popups/Windows.h"

#include <algorithm>

#include "ui/popups/IPopupWindow.h"

namespace hearth {

void Windows::Add(Component& window, Kind kind) {
    std::vector<Entry>& all = Engine::Part<Windows>().all_;
    // Entries whose reference has become empty go out first, so the list doesn't grow with windows
    // that are gone.
    std::erase_if(all, [](const Entry& entry) { return !entry.window; });
    all.push_back({&window, kind});
}

bool Windows::IsMoving(const Ref<Component>& window) {
    // A component without IPopupWindow can be open, but never counts as moving.
    const auto popup = window.As<IPopupWindow>();
    return IsOpen(window) && popup && popup->IsAnimating();
}

bool Windows::IsAnyOpen() {
    return std::ranges::any_of(Engine::Part<Windows>().all_,
                               [](const Entry& entry) { return entry.kind != Kind::Screen && IsOpen(entry.window); });
}

bool Windows::IsAnyOpenBut(std::initializer_list<Ref<Component>> these) {
    return std::ranges::any_of(Engine::Part<Windows>().all_, [&](const Entry& entry) {
        return entry.kind == Kind::Covering && IsOpen(entry.window) &&
               std::ranges::find(these, entry.window) == these.end();
    });
}

}  // namespace hearth
