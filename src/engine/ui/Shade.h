#pragma once

#include "engine/ui/Graphic.h"

namespace hearth {

enum class HoleShape { Circle, Rectangle, Ellipse };
BOOST_DESCRIBE_ENUM(HoleShape, Circle, Rectangle, Ellipse)

// Darkens its rectangle except for a hole, which is another rectangle or the round shape that fits into it, or for two
// rectangles. Taps reach through the holes alone.
class Shade : public Graphic {
    BOOST_DESCRIBE_CLASS(Shade, (Graphic), (), (), (hole_, otherHole_, shape_))

public:
    // Followed wherever it moves. Without one all is dark.
    Ref<RectTransform> Hole() const { return hole_; }
    void SetHole(Ref<RectTransform> hole) { hole_ = hole; }
    // As long as it has a size, both are rectangles.
    void SetOtherHole(Ref<RectTransform> hole) { otherHole_ = hole; }
    HoleShape Shape() const { return shape_; }
    void SetShape(HoleShape shape) { shape_ = shape; }

    bool IsHit(Vector2 place) const override;
    void BuildMesh(Mesh& mesh, float fineness) override;

private:
    // In its own units; of no size when there is none.
    Box BoxOf(const Ref<RectTransform>& hole) const;
    Box RoundHole() const;
    bool HasRoundHole() const;
    void BuildAroundRound(Mesh& mesh) const;

    Ref<RectTransform> hole_, otherHole_;
    HoleShape shape_ = HoleShape::Rectangle;
};

}  // namespace hearth
