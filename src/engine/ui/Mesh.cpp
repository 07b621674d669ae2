/*
 * Collects corners and triangles, and splits the triangles into parts by texture and blend. A part
 * stores only where it begins, so new triangles fall to the last one, and Use has to be called
 * before the triangles it is meant for.
 */
#include "engine/ui/Mesh.h"

namespace hearth {

void Mesh::Clear() {
    corners.clear();
    indices.clear();
    parts.clear();
}

void Mesh::Use(const Texture* texture, Blend blend) {
    if (!parts.empty() && parts.back().texture == texture && parts.back().blend == blend) return;
    if (!parts.empty() && parts.back().begin == indices.size()) parts.pop_back();  // was never used
    parts.push_back({texture, blend, indices.size()});
}

int Mesh::Corner(Vector2 place, Color8 color, Vector2 texture) {
    corners.push_back({place, color, texture});
    return static_cast<int>(corners.size()) - 1;
}

void Mesh::Triangle(int a, int b, int c) {
    if (parts.empty()) Use(nullptr);
    indices.insert(indices.end(), {a, b, c});
}

void Mesh::Quad(const Box& box, const TextureRegion& region, Color8 color) {
    Use(region.texture);
    const Vector2 max = box.Max();
    // The lower edge of the box takes the lower edge of the region. The corners run lower left,
    // upper left, upper right, lower right, and both triangles share the diagonal from the first
    // to the third.
    const int first = Corner(box.min, color, {region.topLeft.x, region.bottomRight.y});
    Corner({box.min.x, max.y}, color, region.topLeft);
    Corner(max, color, {region.bottomRight.x, region.topLeft.y});
    Corner({max.x, box.min.y}, color, region.bottomRight);
    Triangle(first, first + 1, first + 2);
    Triangle(first, first + 2, first + 3);
}

}  // namespace hearth
