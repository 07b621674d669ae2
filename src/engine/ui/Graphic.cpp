/*
 * Builds a graphic's mesh in its own units, then moves it to pixels and multiplies in the second
 * colour and the groups' tint on the way to the painter. The fade needs no update per frame: Tint
 * works it out from the clock when asked.
 */
#include "engine/ui/Graphic.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Clock.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

namespace {

// The half rounds to the nearest: 255 times 0.5 gives 128. Factors above 1 stop at 255.
std::uint8_t Times(std::uint8_t channel, float factor) {
    return static_cast<std::uint8_t>(std::clamp(static_cast<float>(channel) * factor + 0.5f, 0.0f, 255.0f));
}

}  // namespace

void Graphic::CrossFade(Color tint, double seconds) {
    // Must come first, while the old fade is still in the fields: a fade broken off halfway goes
    // on from the colour it had reached.
    tintFrom_ = Tint();
    tintTo_ = tint;
    tintSince_ = Clock::Get().UnscaledTime();
    tintSeconds_ = seconds;
}

Color Graphic::Tint() const {
    // Without a duration the target holds at once, and nothing is divided by zero.
    if (tintSeconds_ <= 0) return tintTo_;
    const double share = (Clock::Get().UnscaledTime() - tintSince_) / tintSeconds_;
    return share >= 1 ? tintTo_ : Lerp(tintFrom_, tintTo_, static_cast<float>(share));
}

bool Graphic::IsHit(Vector2 place) const {
    return Rect().ContainsWorldPoint(place);
}

Box Graphic::Bounds() const {
    return Rect().LocalBox();
}

void Graphic::Draw(Painter& painter, const DrawPlace& place) {
    if (!place.Shows(Bounds())) return;
    static Mesh mesh;  // keeps its memory from one graphic to the next
    mesh.Clear();
    BuildMesh(mesh, place.fineness);
    Show(mesh, painter, place);
}

void Graphic::Show(const Mesh& mesh, Painter& painter, const DrawPlace& place) const {
    const Color tint = Tint() * place.tint;
    if (tint.a <= 0 || mesh.indices.empty()) return;
    const bool isTinted = tint != White;
    static std::vector<Vertex> corners;
    // The mesh stays as it is; only this copy is moved and coloured.
    corners = mesh.corners;
    for (Vertex& corner : corners) {
        corner.position = place.toPixels.Apply(corner.position);
        if (!isTinted) continue;
        corner.color.r = Times(corner.color.r, tint.r);
        corner.color.g = Times(corner.color.g, tint.g);
        corner.color.b = Times(corner.color.b, tint.b);
        corner.color.a = Times(corner.color.a, tint.a);
    }
    for (std::size_t i = 0; i < mesh.parts.size(); ++i) {
        const Mesh::Part& part = mesh.parts[i];
        // A part reaches to where the next begins, the last one to the end of the indices.
        const std::size_t end = i + 1 < mesh.parts.size() ? mesh.parts[i + 1].begin : mesh.indices.size();
        if (end > part.begin)
            painter.Triangles(part.texture, corners, std::span(mesh.indices).subspan(part.begin, end - part.begin),
                              part.blend);
    }
}

}  // namespace hearth
