#include "engine/world/IsoWorld.h"

#include <algorithm>
#include <limits>
#include <map>
#include <optional>

#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "engine/world/IsoBox.h"

namespace hearth {

namespace {

// Whoever looks along this sees all places on the way in one point.
constexpr Vector3 Sight{1, 1, -(IsoWorld::AlongX.y + IsoWorld::AlongY.y) / IsoWorld::AlongZ.y};

// How far away the box begins on the way through `from`; none when the way leads past it.
std::optional<float> DistanceTo(const Box3& box, Vector3 from) {
    float begin = std::numeric_limits<float>::lowest(), end = std::numeric_limits<float>::max();
    const auto cut = [&](float low, float high, float start, float step) {
        const float a = (low - start) / step, b = (high - start) / step;
        begin = std::max(begin, std::min(a, b));
        end = std::min(end, std::max(a, b));
    };
    const Vector3 max = box.Max();
    cut(box.min.x, max.x, from.x, Sight.x);
    cut(box.min.y, max.y, from.y, Sight.y);
    cut(box.min.z, max.z, from.z, Sight.z);
    return begin <= end ? std::optional(begin) : std::nullopt;
}

}  // namespace

Vector2 IsoWorld::ToScene(Vector3 place) const {
    return GetTransform().Position().Flat() + AlongX * place.x + AlongY * place.y + AlongZ * place.z;
}

Vector3 IsoWorld::ToPlace(Vector2 scene, float height) const {
    const Vector2 flat = scene - GetTransform().Position().Flat() - AlongZ * height;
    const float right = flat.x / AlongX.x, up = flat.y / AlongX.y;  // x - y and x + y
    return {(up + right) / 2, (up - right) / 2, height};
}

Vector3 IsoWorld::PlaceAt(Vector2 pixel, float height) const {
    return ToPlace(pixel, height);
}

std::vector<Ref<IsoBox>> IsoWorld::HitsAt(Vector2 pixel, int layers) const {
    const Vector3 ground = PlaceAt(pixel, 0);
    std::multimap<float, Ref<IsoBox>> found;
    for (const Ref<IsoBox>& box : Object().GetAllBelow<IsoBox>())
        if (box->IsEnabled() && (layers >> box->Object().Layer() & 1))
            if (const std::optional<float> distance = DistanceTo(box->Bounds(), ground)) found.emplace(*distance, box);
    std::vector<Ref<IsoBox>> hits;
    for (const auto& [distance, box] : found)
        if (hits.size() < MostHits) hits.push_back(box);
    return hits;
}

}  // namespace hearth
