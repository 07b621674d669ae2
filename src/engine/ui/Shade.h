#pragma once

#include "engine/ui/Graphic.h"

namespace hearth {

enum class HoleShape { Circle, Rectangle, Ellipse };
BOOST_DESCRIBE_ENUM(HoleShape, Circle, Rectangle, Ellipse)

// Darkens its rectangle except for a hole, which is another rectangle or the round shape that fits into it. Taps reach
// through the hole alone.
class Shade : public Graphic {
    BOOST_DESCRIBE_CLASS(Shade, (Graphic), (), (), (hole_, shape_))

public:
    // Followed wherever it moves. Without one all is dark.
    Ref<RectTransform> Hole() const { return hole_; }
    void SetHole(Ref<RectTransform> hole) { hole_ = hole; }
    HoleShape Shape() const { return shape_; }
    void SetShape(HoleShape shape) { shape_ = shape; }

    bool IsHit(Vector2 place) const override;
    void BuildMesh(Mesh& mesh, float fineness) override;

private:
    Box HoleBox() const;  // in its own units; of no size when there is none

    Ref<RectTransform> hole_;
    HoleShape shape_ = HoleShape::Rectangle;
};

}  // namespace hearth
