/*
 * Lays a flat picture or colour onto the ground or a wall by building it from slanted quads.
 * Placed turns the settings and the box of an IsoObject above into one face: an origin and two
 * directions, each a cell long. Bounds and BuildMesh both start from that face, so what is drawn
 * and what is reported agree. All of it is in the object's own units; the world's position is not
 * added here.
 */
#include "engine/world/Tiles.h"

#include <algorithm>
#include <array>

#include "engine/scene/SceneObject.h"
#include "engine/world/IsoObject.h"
#include "engine/world/IsoWorld.h"

namespace hearth {

namespace {

constexpr float UnitsOfCell = 60;
constexpr float LineWidth = 3;

// Soft at its sides. Lines that meet at a corner reach a little beyond it, so that none is left open.
void AddLine(Mesh& mesh, Vector2 from, Vector2 to, Color color, float fineness) {
    // The minimum keeps a line of no length from dividing by 0.
    const Vector2 along = (to - from) / std::max((to - from).Length(), 1e-3f), across{-along.y, along.x};
    const float soft = 0.5f / fineness;
    from = from - along * (LineWidth * 0.3f);
    to = to + along * (LineWidth * 0.3f);
    const int first = static_cast<int>(mesh.corners.size());
    // Four pairs of corners make three strips: fading in, full, fading out. At fineness 1 they lie
    // at -2, -1, 1 and 2 across the line.
    for (const auto& [side, share] : {std::pair{-LineWidth / 2 - soft, 0.0f},
                                      {-LineWidth / 2 + soft, 1.0f},
                                      {LineWidth / 2 - soft, 1.0f},
                                      {LineWidth / 2 + soft, 0.0f}}) {
        mesh.Corner(from + across * side, color.WithAlpha(color.a * share));
        mesh.Corner(to + across * side, color.WithAlpha(color.a * share));
    }
    for (int corner = first; corner < first + 6; corner += 2) {
        mesh.Triangle(corner, corner + 1, corner + 3);
        mesh.Triangle(corner, corner + 3, corner + 2);
    }
}

}  // namespace

Tiles::Face Tiles::Placed() const {
    Vector3 from = from_;
    Vector2 cells = cells_;
    if (const Ref<IsoObject> thing = Object().GetAbove<IsoObject>()) {
        const Vector3 box = thing->Size();
        // Only when both are 0 does the box decide: one of (12, 0.4, 5) along x gives 12 by 5
        // cells, starting 6 and 0.2 before the object's transform.
        if (cells == Vector2{}) {
            cells = {lies_ == WorldFace::AlongY ? box.y : box.x, lies_ == WorldFace::Ground ? box.y : box.z};
            if (lies_ == WorldFace::Ground) from.z += box.z;  // its top: nobody sees the other side
        }
        from = from - Vector3(box.x / 2, box.y / 2);  // the object's transform is the middle of its ground
    }
    const Vector2 origin = IsoWorld::AlongX * from.x + IsoWorld::AlongY * from.y + IsoWorld::AlongZ * from.z;
    if (lies_ == WorldFace::Ground) return {origin, IsoWorld::AlongX, IsoWorld::AlongY, cells};
    if (lies_ == WorldFace::AlongX) return {origin, IsoWorld::AlongX, IsoWorld::AlongZ, cells};
    // The left end of a wall along y is the far one.
    return {origin + IsoWorld::AlongY * cells.x, IsoWorld::AlongY * -1, IsoWorld::AlongZ, cells};
}

Box Tiles::Bounds() const {
    const Face face = Placed();
    const Vector2 opposite = face.At(face.cells);
    Vector2 min = face.origin, max = face.origin;
    // The face is a slanted parallelogram, so any of its corners may be the outermost. The margin
    // is for the outline, which reaches past the edges.
    for (const Vector2 corner : {face.At({face.cells.x, 0}), face.At({0, face.cells.y}), opposite}) {
        min = {std::min(min.x, corner.x), std::min(min.y, corner.y)};
        max = {std::max(max.x, corner.x), std::max(max.y, corner.y)};
    }
    const Vector2 line{LineWidth, LineWidth};
    return {min - line, max - min + line * 2};
}

void Tiles::BuildMesh(Mesh& mesh, float fineness) {
    const Face face = Placed();
    if (face.cells.x <= 0 || face.cells.y <= 0) return;
    TextureRegion region;
    // Without a sprite the whole face is one tile, and the loops below run once.
    Vector2 tile = face.cells;
    if (sprite_) {
        // A wall's cell is 35 units high in the scene but 60 in the picture, so fineness 1 asks
        // for about 0.58.
        region = sprite_->Texture(fineness * IsoWorld::AlongZ.y / UnitsOfCell);
        tile = sprite_->Size() / UnitsOfCell;
        mesh.Use(region.texture);
    }
    const Color8 color = GetColor();
    const Vector2 size = region.bottomRight - region.topLeft;
    // The small tolerance keeps rounding in the sums from adding a sliver of a tile at the end.
    for (float y = 0; y < face.cells.y - 1e-3f; y += tile.y) {
        for (float x = 0; x < face.cells.x - 1e-3f; x += tile.x) {
            const Vector2 part{std::min(tile.x, face.cells.x - x), std::min(tile.y, face.cells.y - y)};
            const auto corner = [&](float right, float up) {
                // The last tile is cut, not squeezed: 5 cells with tiles of 2 give 2, 2 and 1, the
                // last showing the left half of the picture. Shares count from the top of the
                // picture, hence the 1 minus.
                const Vector2 share{part.x * right / tile.x, 1 - part.y * up / tile.y};
                return mesh.Corner(face.At({x + part.x * right, y + part.y * up}), color,
                                   region.topLeft + size * share);
            };
            const int lowerLeft = corner(0, 0), lowerRight = corner(1, 0), upperRight = corner(1, 1);
            mesh.Triangle(lowerLeft, lowerRight, upperRight);
            mesh.Triangle(lowerLeft, upperRight, corner(0, 1));
        }
    }
    if (line_.a <= 0) return;
    mesh.Use(nullptr);
    const std::array corners{face.At({}), face.At({face.cells.x, 0}), face.At(face.cells), face.At({0, face.cells.y})};
    for (std::size_t i = 0; i < corners.size(); ++i)
        AddLine(mesh, corners[i], corners[(i + 1) % corners.size()], line_, fineness);
}

}  // namespace hearth
