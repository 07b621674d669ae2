#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/ui/Drawn.h"
#include "engine/ui/Mesh.h"

namespace hearth {

// Something visible in the rectangle of its object: an image, a text, a shape of one's own. The base of them all.
class Graphic : public Component, public Drawn {
    BOOST_DESCRIBE_CLASS(Graphic, (Component), (), (), (color_, isPointerTarget_))

public:
    Color GetColor() const { return color_; }
    void SetColor(Color color) { color_ = color; }
    float Alpha() const { return color_.a; }
    void SetAlpha(float alpha) { color_.a = alpha; }

    // A second colour that is multiplied in and leaves the first alone, as buttons use it for their states. It fades
    // there in time that does not stretch with the game's.
    void CrossFade(Color tint, double seconds);
    Color Tint() const;

    // Whether it takes the pointer from what lies under it. Texts don't, from the start.
    bool IsPointerTarget() const { return isPointerTarget_; }
    void SetPointerTarget(bool isTarget) { isPointerTarget_ = isTarget; }
    // Whether it is hit at this pixel of the logical screen. A shape of one's own narrows this.
    virtual bool IsHit(Vector2 place) const;

    // Puts the shape together in the object's own units (Rect().LocalBox() is the rectangle) and in GetColor(); the
    // second colour and the groups' alpha come later. Pictures are asked for in this fineness.
    virtual void BuildMesh(Mesh& mesh, float fineness) {}

    // All that BuildMesh may draw lies in here, in the object's own units; off the screen it is not even asked.
    virtual Box Bounds() const;

    void Draw(Painter& painter, const DrawPlace& place) override;

protected:
    // Puts a mesh onto the screen, in the second colour and the groups' alpha.
    void Show(const Mesh& mesh, Painter& painter, const DrawPlace& place) const;

    Color color_;
    bool isPointerTarget_ = true;

private:
    Color tintFrom_, tintTo_;
    double tintSince_ = 0, tintSeconds_ = 0;
};

}  // namespace hearth
