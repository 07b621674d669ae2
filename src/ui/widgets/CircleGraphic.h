#pragma once

#include "engine/ui/Graphic.h"

namespace hearth {

enum class CircleMode { FillInside = 0, FillOutside = 1, Edge = 2 };
BOOST_DESCRIBE_ENUM(CircleMode, FillInside, FillOutside, Edge)

// An ellipse as large as its rectangle, or what lies around it, or a ring. It is tapped exactly where it is seen.
class CircleGraphic : public Graphic {
    BOOST_DESCRIBE_CLASS(CircleGraphic, (Graphic), (detail, mode, edgeThickness), (), ())

public:
    int detail = 64;  // corners
    CircleMode mode = CircleMode::FillInside;
    float edgeThickness = 1;  // of the ring

    void BuildMesh(Mesh& mesh, float fineness) override;
    bool IsHit(Vector2 place) const override;
};

}  // namespace hearth
