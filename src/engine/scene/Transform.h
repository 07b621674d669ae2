#pragma once

#include <utility>

#include "engine/base/Ref.h"
#include "engine/base/Vector.h"

namespace hearth {

class SceneObject;
class RectTransform;

// A flat map from one place to another: turn, stretch, move.
struct Matrix {
    float a = 1, b = 0, c = 0, d = 1, x = 0, y = 0;

    Vector2 Apply(Vector2 p) const { return {a * p.x + c * p.y + x, b * p.x + d * p.y + y}; }
    // First the right one, then the left one.
    friend Matrix operator*(const Matrix& m, const Matrix& n) {
        return {m.a * n.a + m.c * n.b, m.b * n.a + m.d * n.b,       m.a * n.c + m.c * n.d,
                m.b * n.c + m.d * n.d, m.a * n.x + m.c * n.y + m.x, m.b * n.x + m.d * n.y + m.y};
    }
    float Determinant() const { return a * d - b * c; }
    // Squeezed to a line or a point, as by a scale of 0: nothing of it is seen or hit.
    bool IsFlat() const { return Determinant() == 0; }
    Matrix Inverse() const;  // of a flat one: one that leads to the origin
};

struct Box {
    Vector2 min, size;

    Vector2 Max() const { return min + size; }
    Vector2 Center() const { return min + size * 0.5f; }
    bool Contains(Vector2 p) const { return p.x >= min.x && p.y >= min.y && p.x <= Max().x && p.y <= Max().y; }
    // What lies in both; of no size when they are apart.
    Box Shared(const Box& other) const;
    // The smallest upright box around this one after the move.
    Box Moved(const Matrix& by) const;
};

// Where an object stands, as seen from its parent. Angles are degrees; only the turn about z shows fully, half turns
// about x and y mirror the picture. Tweens on the transform are found by it, those on components by the component.
class Transform : public Tracked {
public:
    explicit Transform(SceneObject& object) : object_(object) {}

    SceneObject& Object() const { return object_; }
    const Transform* Parent() const;
    virtual const RectTransform* AsRect() const { return nullptr; }
    RectTransform* AsRect() { return const_cast<RectTransform*>(std::as_const(*this).AsRect()); }

    // The number that is stored: the local position, or a rectangle's anchored one.
    Vector3 StoredPosition() const { return position_; }
    void SetStoredPosition(Vector3 position) { position_ = position; }

    virtual Vector3 LocalPosition() const { return position_; }
    virtual void SetLocalPosition(Vector3 position) { position_ = position; }
    Vector3 LocalScale() const { return scale_; }
    void SetLocalScale(Vector3 scale) { scale_ = scale; }
    void SetLocalScale(float scale) { scale_ = {scale, scale, scale}; }
    Vector3 LocalAngles() const { return angles_; }
    void SetLocalAngles(Vector3 degrees) { angles_ = degrees; }
    void SetLocalRotation(float degrees) { angles_.z = degrees; }

    // In the world. For the interface that is pixels of the logical screen, from its lower left.
    Vector3 Position() const;
    void SetPosition(Vector3 position);
    float Rotation() const;
    void SetRotation(float degrees);
    // All scales from here up, multiplied.
    Vector3 WorldScale() const;
    // All three at once, for taking the same place in the world below another parent.
    struct WorldPlace {
        Vector3 position;
        float rotation;
        Vector3 scale;
    };
    WorldPlace InWorld() const { return {Position(), Rotation(), WorldScale()}; }
    void SetInWorld(const WorldPlace& place);

    Matrix WorldMatrix() const { return Placed().world; }
    Vector2 ToWorld(Vector2 local) const { return WorldMatrix().Apply(local); }
    Vector2 ToLocal(Vector2 world) const { return WorldMatrix().Inverse().Apply(world); }

    // The way into the world and the rectangle in its own units (of no size for what is no rectangle). Whoever walks
    // down a tree passes on what came out for the parent, so that nothing is worked out twice.
    struct Placement {
        Matrix world;
        Box box;
    };
    virtual Placement PlacedBelow(const Placement& parent) const;
    Placement Placed() const;

protected:
    friend class SceneObject;

    Matrix MatrixAt(Vector2 localPosition) const;
    float Depth() const;  // z in the world

    SceneObject& object_;
    Vector3 position_;
    Vector3 scale_{1, 1, 1};
    Vector3 angles_;
};

// The place of something in the interface: a rectangle that hangs on its parent's. The anchors are two points of the
// parent's rectangle (0 to 1); the rectangle is as large as the stretch between them plus `SizeDelta`. Its pivot (0 to
// 1, a point of its own) lies `AnchoredPosition` away from the point between the anchors. Everything is worked out when
// it is read, so that sizes are right at once. All numbers are canvas units; only the world's are pixels.
class RectTransform : public Transform {
public:
    using Transform::Transform;
    const RectTransform* AsRect() const override { return this; }

    Vector2 AnchorMin() const { return anchorMin_; }
    Vector2 AnchorMax() const { return anchorMax_; }
    void SetAnchors(Vector2 min, Vector2 max) { anchorMin_ = min, anchorMax_ = max; }
    Vector2 Pivot() const { return pivot_; }
    void SetPivot(Vector2 pivot) { pivot_ = pivot; }  // the position stays, so the picture shifts
    Vector2 SizeDelta() const { return sizeDelta_; }
    void SetSizeDelta(Vector2 size) { sizeDelta_ = size; }
    Vector2 AnchoredPosition() const { return position_.Flat(); }
    void SetAnchoredPosition(Vector2 position) { position_ = Vector3(position, position_.z); }

    // From the parent's anchor points to its own lower left and upper right corner.
    void SetOffsets(Vector2 min, Vector2 max);
    // Fills the parent, with this much room on each side.
    void Stretch(float left = 0, float bottom = 0, float right = 0, float top = 0);

    Vector2 Size() const;
    float Width() const { return Size().x; }
    float Height() const { return Size().y; }
    // Sets the size whatever the anchors are.
    void SetSize(Vector2 size);
    // In its own units, the pivot at the origin.
    Box LocalBox() const;
    // Lower left, upper left, upper right, lower right, in pixels.
    void WorldCorners(Vector2 (&corners)[4]) const;
    bool ContainsWorldPoint(Vector2 point) const;

    // The pivot as seen from the parent's pivot: another view of the anchored position.
    Vector3 LocalPosition() const override;
    void SetLocalPosition(Vector3 position) override;

    Placement PlacedBelow(const Placement& parent) const override;

private:
    Vector2 AnchorPoint(const Box& parent) const;

    Vector2 anchorMin_{0.5f, 0.5f}, anchorMax_{0.5f, 0.5f};
    Vector2 pivot_{0.5f, 0.5f};
    Vector2 sizeDelta_{100, 100};
};

}  // namespace hearth
