#include "engine/content/ComponentType.h"

#include <map>

namespace hearth {

namespace {

std::map<std::string, ComponentType, std::less<>>& All() {
    static std::map<std::string, ComponentType, std::less<>> all;
    return all;
}

}  // namespace

void ComponentType::Register(ComponentType type) {
    All().insert_or_assign(type.name, type);
}

const ComponentType* ComponentType::Find(std::string_view name) {
    const auto found = All().find(name);
    return found == All().end() ? nullptr : &found->second;
}

}  // namespace hearth
