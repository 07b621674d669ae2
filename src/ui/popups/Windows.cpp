#include "ui/popups/Windows.h"

#include <algorithm>

#include "engine/base/TypeName.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

bool Windows::Entry::IsCalled(std::string_view name) const {
    return type == name || window->Object().Name() == name;
}

void Windows::Add(Component& window, bool coversScreen) {
    std::vector<Entry>& all = Engine::Part<Windows>().all_;
    std::erase_if(all, [](const Entry& entry) { return !entry.window; });
    all.push_back({&window, TypeName(typeid(window)), coversScreen});
}

bool Windows::IsAnyOpenBut(std::initializer_list<Ref<Component>> these) {
    return std::ranges::any_of(Engine::Part<Windows>().all_, [&](const Entry& entry) {
        return entry.coversScreen && IsOpen(entry.window) && std::ranges::find(these, entry.window) == these.end();
    });
}

}  // namespace hearth
