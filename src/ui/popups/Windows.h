#pragma once

#include <initializer_list>
#include <string_view>
#include <vector>

#include "engine/frame/Engine.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

// All windows of the interface, open or closed. Each puts itself here when it is built, so that whoever wants one needs
// only its class:
//
//     if (const auto bank = Windows::Find<BankMenu>()) bank->Show();
class Windows {
public:
    enum class Kind {
        Covering,
        InNobodysWay,  // the home and the board count as free while it is open
        Screen,        // the board, and a lesson: windows open over them
    };
    // PopupWindow does this for those that derive from it; others call it in their OnBuilt.
    static void Add(Component& window, Kind kind = Kind::Covering);

    // The window of this type or interface; none when the layout has no such. Of several the name of its object picks
    // one: Find<InformationPopup>("StarInfo").
    template <class T>
    static Ref<T> Find(std::string_view name = {}) {
        for (const Entry& entry : Engine::Part<Windows>().all_)
            if (const Ref<T> found = entry.window.As<T>();
                found && (name.empty() || entry.window->Object().Name() == name))
                return found;
        return nullptr;
    }

    static bool IsOpen(const Ref<Component>& window) { return window && window->IsActiveAndEnabled(); }
    static bool IsOpen(std::string_view name) { return IsOpen(Find<Component>(name)); }
    template <class T>
    static bool IsOpen() {
        return IsOpen(Find<T>().template As<Component>());
    }
    // On its way in or out.
    static bool IsMoving(const Ref<Component>& window);
    // Any but a screen.
    static bool IsAnyOpen();
    // Whether any window that covers the screen is open besides these.
    static bool IsAnyOpenBut(std::initializer_list<Ref<Component>> these);

private:
    struct Entry {
        Ref<Component> window;
        Kind kind;
    };

    std::vector<Entry> all_;
};

}  // namespace hearth
