/*
 * Keeps services in slots numbered by type, and beside them a list in the order of storing. Both,
 * and the types under construction, live in the GameRegister that Engine::Part returns, so the
 * static methods share them. Get marks a type through Construction while its service is made and
 * then stores it through Keep.
 */
#include "core/GameRegister.h"

#include <algorithm>

#include "engine/base/Error.h"
#include "engine/base/TypeName.h"
#include "engine/frame/Engine.h"

namespace hearth {

GameRegister::~GameRegister() {
    // The youngest first: a service may still use those that it asked for while it was made.
    slots_.clear();
    while (!inOrderOfMaking_.empty()) inOrderOfMaking_.pop_back();
}

std::size_t GameRegister::NextId() {
    static std::size_t next = 0;
    return next++;
}

GameRegister::Slot& GameRegister::SlotAt(std::size_t id) {
    auto& slots = Engine::Part<GameRegister>().slots_;
    // Growing may move the slots, so a reference from an earlier call must not be used after a
    // call for a new type.
    if (id >= slots.size()) slots.resize(id + 1);
    return slots[id];
}

void GameRegister::Keep(Slot& slot, std::shared_ptr<void> instance) {
    slot.instance = instance;
    // The list is an owner too: a service that Set replaces stays alive until the register is
    // destroyed.
    Engine::Part<GameRegister>().inOrderOfMaking_.push_back(std::move(instance));
}

void GameRegister::ThrowMissing(const std::type_info& type) {
    throw Error("no " + TypeName(type) + " can be made: it has neither a factory nor a default constructor");
}

GameRegister::Construction::Construction(const std::type_info& type) {
    if (Engine::Get().IsEnding()) throw Error("the game ends: no " + TypeName(type) + " is made any more");
    auto& types = Engine::Part<GameRegister>().underConstruction_;
    const auto first = std::find(types.begin(), types.end(), &type);
    if (first != types.end()) {
        std::string ring;
        for (auto step = first; step != types.end(); ++step) ring += TypeName(**step) + " -> ";
        throw Error("services need each other in a ring while they are made: " + ring + TypeName(type));
    }
    // Pushed only after both checks: a constructor that throws runs no destructor, so each pop has
    // its push.
    types.push_back(&type);
}

GameRegister::Construction::~Construction() {
    Engine::Part<GameRegister>().underConstruction_.pop_back();
}

}  // namespace hearth
