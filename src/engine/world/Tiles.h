#pragma once

#include "engine/draw/Sprites.h"
#include "engine/ui/Graphic.h"

namespace hearth {

// The ground, or a wall that runs along x or y and is seen from the side of the lower x and y.
enum class WorldFace { Ground, AlongX, AlongY };
BOOST_DESCRIBE_ENUM(WorldFace, Ground, AlongX, AlongY)

// A floor, a wall, or what lies or hangs on one: a picture that was drawn from the front, 60 units for a cell, put onto
// a face of the world and repeated over as many `cells` as that takes. Without a picture it is a plain colour.
//
// Below an IsoObject it covers that side of its box, or, when it has cells of its own, begins `from` the box's lowest
// corner. Elsewhere `from` is a place of the world.
//
//     <IsoObject.Tiles corner="0,21,0" box="12,0.4,5" lies="AlongX" sprite="wallpaper"/>
//     <Tiles lies="Ground" from="3.4,2.2,0" cells="5,3.6" sprite="rug_red"/>
class Tiles final : public Graphic {
    BOOST_DESCRIBE_CLASS(Tiles, (Graphic), (), (), (sprite_, lies_, from_, cells_, line_))

public:
    void SetSprite(Ref<Sprite> sprite) { sprite_ = sprite; }
    bool IsHit(Vector2) const override { return false; }
    void BuildMesh(Mesh& mesh, float fineness) override;
    Box Bounds() const override;

private:
    // Where the face lies in the object's own units: its lower left corner, and where one cell to the right and one up
    // lead to.
    struct Face {
        Vector2 origin, right, up, cells;
        Vector2 At(Vector2 cell) const { return origin + right * cell.x + up * cell.y; }
    };
    Face Placed() const;

    Ref<Sprite> sprite_;
    WorldFace lies_ = WorldFace::Ground;
    Vector3 from_;
    Vector2 cells_;
    Color line_{0, 0, 0, 0};  // around it
};

}  // namespace hearth
