/*
 * Keeps the registered kinds of component and finds them by layout name or by C++ type. The name
 * index owns the entries and the type index points into it, which holds because std::map never
 * moves its elements.
 */
#include "engine/content/ComponentType.h"

#include <map>
#include <typeindex>

namespace hearth {

namespace {

struct Known {
    std::map<std::string_view, ComponentType> byName;
    std::map<std::type_index, const ComponentType*> byType;
};

// Built on the first call, since registrations run while static objects of several files are being
// made, in no fixed order.
Known& AllKnown() {
    static Known known;
    return known;
}

}  // namespace

void ComponentType::Register(const ComponentType& type) {
    // A name that was registered before keeps its first entry.
    const ComponentType& added = AllKnown().byName.emplace(type.name, type).first->second;
    AllKnown().byType.emplace(type.cppType, &added);
}

const ComponentType* ComponentType::Find(std::string_view name) {
    const auto found = AllKnown().byName.find(name);
    return found == AllKnown().byName.end() ? nullptr : &found->second;
}

const ComponentType* ComponentType::Of(const std::type_info& type) {
    const auto found = AllKnown().byType.find(type);
    return found == AllKnown().byType.end() ? nullptr : found->second;
}

std::vector<const ComponentType*> ComponentType::All() {
    std::vector<const ComponentType*> all;
    for (const auto& [name, type] : AllKnown().byName) all.push_back(&type);
    return all;
}

}  // namespace hearth
