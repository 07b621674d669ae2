#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Image.h"

namespace hearth {

class Text;

// Small movements that counters, rewards and boxes share, and short ways to set one thing about something on the
// screen. The setters do nothing when their target is missing: screens may leave parts out.
namespace UiUtils {

// An object, its transform or one of its components; perhaps none.
class Target {
public:
    Target(std::nullptr_t) {}
    Target(const SceneObject& object) : transform_(&object.GetTransform()) {}
    Target(Transform& transform) : transform_(&transform) {}
    Target(const Component& component) : transform_(&component.GetTransform()) {}
    template <class T>
    Target(const Ref<T>& target) {
        if (target) *this = Target(*target);
    }

    template <class Set>
    void Do(Set set) const {
        if (transform_) set(*transform_);
    }
    template <class Set>
    void DoRect(Set set) const {
        if (transform_ && transform_->AsRect()) set(*transform_->AsRect());
    }

private:
    Transform* transform_ = nullptr;
};

inline void SetLocalPosition(const Target& target, Vector3 place) {
    target.Do([&](Transform& transform) { transform.SetLocalPosition(place); });
}
inline void AddLocalPosition(const Target& target, Vector3 way) {
    target.Do([&](Transform& transform) { transform.SetLocalPosition(transform.LocalPosition() + way); });
}
inline void AddLocalY(const Target& target, float way) {
    AddLocalPosition(target, {0, way});
}
inline void SetLocalX(const Target& target, float x) {
    target.Do([&](Transform& transform) { AddLocalPosition(transform, {x - transform.LocalPosition().x, 0}); });
}
inline void SetLocalY(const Target& target, float y) {
    target.Do([&](Transform& transform) { AddLocalPosition(transform, {0, y - transform.LocalPosition().y}); });
}
// In the world: pixels, not canvas units.
inline void SetPosition(const Target& target, Vector3 place) {
    target.Do([&](Transform& transform) { transform.SetPosition(place); });
}
inline void SetY(const Target& target, float y) {
    target.Do([&](Transform& transform) {
        const Vector3 place = transform.Position();
        transform.SetPosition({place.x, y, place.z});
    });
}

inline void SetLocalEulerAngles(const Target& target, Vector3 degrees) {
    target.Do([&](Transform& transform) { transform.SetLocalAngles(degrees); });
}
inline void SetLocalRotation(const Target& target, float degrees) {
    target.Do([&](Transform& transform) { transform.SetLocalRotation(degrees); });
}
inline void SetRotation(const Target& target, float degrees) {
    target.Do([&](Transform& transform) { transform.SetRotation(degrees); });
}
inline void SetLocalScale(const Target& target, Vector3 scale) {
    target.Do([&](Transform& transform) { transform.SetLocalScale(scale); });
}
inline void SetLocalScaleX(const Target& target, float x) {
    target.Do([&](Transform& transform) {
        const Vector3 scale = transform.LocalScale();
        transform.SetLocalScale({x, scale.y, scale.z});
    });
}

// How much larger a rectangle is than the stretch between its anchors; for one that hangs on a point, its size.
inline void SetSize(const Target& target, float width, float height) {
    target.DoRect([&](RectTransform& rect) { rect.SetSizeDelta({width, height}); });
}
inline void SetWidth(const Target& target, float width) {
    target.DoRect([&](RectTransform& rect) { rect.SetSizeDelta({width, rect.SizeDelta().y}); });
}
inline void SetHeight(const Target& target, float height) {
    target.DoRect([&](RectTransform& rect) { rect.SetSizeDelta({rect.SizeDelta().x, height}); });
}
// From the parent's anchors to its own edges.
inline void SetOffsets(const Target& target, float top, float bottom, float left, float right) {
    target.DoRect([&](RectTransform& rect) { rect.SetOffsets({left, bottom}, {right, top}); });
}
inline void SetAnchoredPosition(const Target& target, float x, float y) {
    target.DoRect([&](RectTransform& rect) { rect.SetAnchoredPosition({x, y}); });
}

inline void SetAlpha(const Ref<Graphic>& graphic, float alpha) {
    if (graphic) graphic->SetAlpha(alpha);
}
inline void SetEnabled(const Ref<Graphic>& graphic, bool enabled) {
    if (graphic) graphic->SetEnabled(enabled);
}
inline void SetSprite(const Ref<Image>& image, const Ref<Sprite>& sprite) {
    if (image) image->SetSprite(sprite);
}
// With `localise` the value is a term.
void SetLabelText(const Ref<Text>& text, std::string_view value, bool localise = false);
// Switches the object above the component's.
void SetParentActive(const Ref<Component>& component, bool active);

// The pictures of these images are made beside the game, where the player will probably see them next: in a visible
// frame they would take a while.
void DrawAhead(const std::vector<Ref<Image>>& images);

// A short swing of the size that says "this has changed". It ends whatever else moves the target, at full size.
void Punch(Transform& target);
// The same after a delay, with the new value shown as it begins. What moved the text before is at its end at once.
void PunchText(Text& text, std::string value, double delay = 0);
// From a thin line to full size, with a wobble, in half a second.
void PopIn(Transform& target, Action onDone = nullptr);

// The nearest place at which a rectangle, so many times its size and centred there, lies on the screen. All in pixels.
Vector3 ClampToScreen(const RectTransform& rect, Vector3 position, float scale);

}  // namespace UiUtils

}  // namespace hearth
