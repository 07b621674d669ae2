/*
 * Turns a rectangle into two triangles for whatever stands behind Triangles, its colour clamped
 * and rounded to bytes.
 */
#include "engine/draw/Painter.h"

#include <algorithm>

namespace hearth {

namespace {

std::uint8_t ToByte(float share) {
    return static_cast<std::uint8_t>(std::clamp(share, 0.0f, 1.0f) * 255 + 0.5f);
}

}  // namespace

Color8::Color8(Color color) : r(ToByte(color.r)), g(ToByte(color.g)), b(ToByte(color.b)), a(ToByte(color.a)) {}

void Painter::Quad(const TextureRegion& region, const Matrix& place, const Box& box, Color color, Blend blend) {
    static constexpr int indices[] = {0, 1, 2, 0, 2, 3};
    const Vector2 min = box.min, max = box.Max();
    const Color8 c(color);
    // On the screen y runs up, in the texture rows run down: so `min`, the lower left, takes
    // bottomRight.y, else pictures would stand on their heads.
    const Vertex corners[] = {
        {place.Apply(min), c, {region.topLeft.x, region.bottomRight.y}},
        {place.Apply({min.x, max.y}), c, region.topLeft},
        {place.Apply(max), c, {region.bottomRight.x, region.topLeft.y}},
        {place.Apply({max.x, min.y}), c, region.bottomRight},
    };
    Triangles(region.texture, corners, indices, blend);
}

}  // namespace hearth
