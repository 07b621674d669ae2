#include "engine/base/Ref.h"

#include <cassert>
#include <string>
#include <thread>
#include <vector>

#include "engine/base/Error.h"
#include "engine/base/TypeName.h"

namespace hearth {

namespace {

// A slot's generation is even while its object is alive and odd from the call for its destruction until the memory is
// freed. Slot 0 means "none". Objects live on the main thread, and so does this table.
struct Slots {
    std::vector<std::uint32_t> generations{1};
    std::vector<std::uint32_t> free;
    std::thread::id mainThread = std::this_thread::get_id();  // it is the first to ask
};

Slots& AllSlots() {
    static Slots& slots = *new Slots;  // references are still asked while the program's statics are torn down
    assert(std::this_thread::get_id() == slots.mainThread);
    return slots;
}

}  // namespace

Tracked::Tracked() {
    Slots& slots = AllSlots();
    if (slots.free.empty()) {
        slot_ = static_cast<std::uint32_t>(slots.generations.size());
        slots.generations.push_back(0);
    } else {
        slot_ = slots.free.back();
        slots.free.pop_back();
    }
}

Tracked::~Tracked() {
    Retire();
    Slots& slots = AllSlots();
    ++slots.generations[slot_];
    slots.free.push_back(slot_);
}

void Tracked::Retire() {
    if (retired_) return;
    retired_ = true;
    ++AllSlots().generations[slot_];
}

Handle::Handle(const Tracked* target) {
    if (!target) return;
    slot_ = target->slot_;
    generation_ = AllSlots().generations[slot_] & ~1u;
}

bool Handle::IsAlive() const {
    return slot_ != 0 && AllSlots().generations[slot_] == generation_;
}

bool Handle::Exists() const {
    return slot_ != 0 && (AllSlots().generations[slot_] & ~1u) == generation_;
}

void ThrowDeadReference(const std::type_info& type, bool wasSet) {
    const std::string name = TypeName(type);
    throw NullReferenceError(wasSet ? name + " was destroyed" : "no " + name + " is set");
}

}  // namespace hearth
