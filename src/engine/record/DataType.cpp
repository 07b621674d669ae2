/*
 * Reads and writes real numbers of either size, and looks up enumeration members and record
 * fields.
 */
#include "engine/record/DataType.h"

namespace hearth {

std::string_view WholeType::NameOf(std::int64_t number) const {
    for (const Member& member : members)
        if (member.value == number) return member.name;
    return {};
}

double RealType::Get(const void* value) const {
    return IsSingle() ? *static_cast<const float*>(value) : *static_cast<const double*>(value);
}

void RealType::Set(void* value, double number) const {
    if (IsSingle())
        *static_cast<float*>(value) = static_cast<float>(number);
    else
        *static_cast<double*>(value) = number;
}

// Starts at `next` and goes round once: with 3 fields and `next` at 2 it tries 2, 0, 1. A hit on
// the last leaves `next` at 3, which the wrap turns into 0.
const RecordType::Field* RecordType::Find(std::string_view name, std::size_t& next) const {
    const std::size_t count = fields.size();
    for (std::size_t i = 0, at = next; i < count; ++i, ++at) {
        if (at >= count) at = 0;
        if (fields[at].name != name) continue;
        next = at + 1;
        return &fields[at];
    }
    return nullptr;
}

}  // namespace hearth
