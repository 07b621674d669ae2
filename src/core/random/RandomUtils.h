#pragma once

#include <algorithm>
#include <cstdint>
#include <vector>

#include "core/collections/CollectionUtils.h"
#include "engine/base/Random.h"
#include "engine/base/Vector.h"

namespace hearth {

// Everyday chance: another result in every run. Sequences that must repeat come from RandomInt.
namespace RandomUtils {

inline Random& RANDOM = Random::Get();

// Throws IndexError for an empty list.
template <class Value>
const Value& randomElement(const std::vector<Value>& list) {
    return At(list, RANDOM.Int(0, static_cast<int>(list.size())));
}

// From min to max, both ends included. The excluded numbers are ascending, distinct and within the range.
std::int32_t randomIntExcluding(std::int32_t min, std::int32_t max, const std::vector<std::int32_t>& excluded);

// Leaves out the first element that equals the item, or the first one for each of the items.
template <class Value>
const Value& randomElementExcept(const std::vector<Value>& list, const std::vector<Value>& items) {
    std::vector<std::int32_t> excluded;
    for (const Value& item : items)
        if (const auto found = std::ranges::find(list, item); found != list.end())
            excluded.push_back(static_cast<std::int32_t>(found - list.begin()));
    std::ranges::sort(excluded);
    excluded.erase(std::unique(excluded.begin(), excluded.end()), excluded.end());
    return At(list, randomIntExcluding(0, static_cast<std::int32_t>(list.size()) - 1, excluded));
}
template <class Value>
const Value& randomElementExcept(const std::vector<Value>& list, const std::type_identity_t<Value>& item) {
    return randomElementExcept(list, std::vector<Value>{item});
}

float nextSignedUnit();  // from -1 to 1
int randomSign();        // -1 or 1
// 2.3 gives 3 three times out of ten, else 2; a whole number always gives itself.
int roundRandomly(float x);

Vector3 randomPointBetween(Vector3 a, Vector3 b);
// In the x-y plane around the origin.
Vector3 randomPointInRing(float minRadius, float maxRadius);

// On the ground (y = 0), within the radius of the centre. `minimum` is the least squared distance; when no point can
// keep it, the answer lies at the radius along +x.
Vector3 randomGroundPointAround(Vector3 center, float minimum, float maxRadius);

// A box that stands on the ground: the object's place and scale, the box's centre on it and half its size in the world.
struct GroundBox {
    Vector3 position, localCenter, localScale, halfSize;
};
Vector3 randomGroundPointInBox(const GroundBox& box, float margin);

}  // namespace RandomUtils

}  // namespace hearth
