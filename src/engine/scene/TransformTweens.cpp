/*
 * Builds the tweens that move, turn, scale and size an object. Each function here pairs a small
 * function that reads the animated value with one that writes it, adds a goal or a strength and
 * the seconds, and returns a Tween that also names its target. The pair holds a bare pointer to
 * the target and may run only while that lives. Writes go through the target's own setters and
 * take hold of either the whole value or a single axis, which decides what other tweens can run
 * beside it.
 */
#include "engine/scene/TransformTweens.h"

#include "engine/draw/Screen.h"
#include "engine/scene/Transform.h"

namespace hearth {

namespace {

using Values = TweenProperty::Values;

// The position by one pair of accessors: all of it, or one axis alone so that another tween may have the others.
template <auto Read, auto Write, class Target>
TweenProperty All(Target& target) {
    // A call through a member pointer still reaches an override, so the LocalPosition of a
    // rectangle is worked out by RectTransform.
    return {[t = &target] {
                const Vector3 v = (t->*Read)();
                return Values{v.x, v.y, v.z};
            },
            [t = &target](const Values& v) { (t->*Write)(Vector3(v[0], v[1], v[2])); }};
}

template <auto Read, auto Write, auto Axis, class Target>
TweenProperty One(Target& target) {
    return {[t = &target] { return Values{(t->*Read)().*Axis}; },
            [t = &target](const Values& v) {
                // The whole value is read anew on each write, never kept from the start. Writing x
                // = 5 onto (1, 2, 3) gives (5, 2, 3), so a y that another tween has just set
                // survives.
                auto all = (t->*Read)();
                all.*Axis = v[0];
                (t->*Write)(all);
            }};
}

// For values of two numbers. Both are written at once, so a tween of one axis alone would be
// overwritten by it.
template <auto Read, auto Write>
TweenProperty Flat(RectTransform& target) {
    return {[t = &target] {
                const Vector2 v = (t->*Read)();
                return Values{v.x, v.y};
            },
            [t = &target](const Values& v) { (t->*Write)(Vector2{v[0], v[1]}); }};
}

// SetLocalScale has two overloads and an auto template parameter can't choose between them; the
// cast picks the one with three axes.
constexpr auto SetScale = static_cast<void (Transform::*)(Vector3)>(&Transform::SetLocalScale);

TweenProperty Scale(Transform& target) {
    return All<&Transform::LocalScale, SetScale>(target);
}
// Goes past the virtual LocalPosition to the stored number. For a rectangle that is the anchored
// position.
TweenProperty Place(Transform& target) {
    return All<&Transform::StoredPosition, &Transform::SetStoredPosition>(target);
}

Values Of(Vector3 v) {
    return {v.x, v.y, v.z};
}

// From where a place in the world counts: for the interface, whose world is the screen, that moves with its shape.
Vector3 Middle(const Transform& target) {
    // Asks for the screen's size on each call, so a running tween follows a new size from its next
    // read or write.
    return target.AsRect() ? Vector3(Screen::Get().Size() * 0.5f) : Vector3();
}
TweenProperty WorldPlace(Transform& target) {
    // Reading takes the middle off and writing puts it back; the two must stay each other's
    // opposite, or the object would jump at the first write.
    return {[t = &target] { return Of(t->Position() - Middle(*t)); },
            [t = &target](const Values& v) { t->SetPosition(Vector3(v[0], v[1], v[2]) + Middle(*t)); }};
}
// One axis alone, so that another tween may have the other.
template <auto Axis>
TweenProperty WorldPlaceAlong(Transform& target) {
    return {[t = &target] { return Values{(t->Position() - Middle(*t)).*Axis}; },
            [t = &target](const Values& v) {
                Vector3 place = t->Position();
                // Only this axis is counted from the middle. The others go back as Position gave
                // them, already in world terms.
                place.*Axis = v[0] + Middle(*t).*Axis;
                t->SetPosition(place);
            }};
}

}  // namespace

Tween MoveTo(Transform& target, Vector3 position, double seconds) {
    // The goal is taken relative to the middle once, here. On a screen 1920 wide, x = 1000 becomes
    // 40; if the screen is 2560 wide by the end, the object arrives at 1280 + 40 = 1320.
    return {target, WorldPlace(target), Of(position - Middle(target)), seconds};
}
Tween LocalMoveTo(Transform& target, Vector3 position, double seconds) {
    return {target, All<&Transform::LocalPosition, &Transform::SetLocalPosition>(target), Of(position), seconds};
}
Tween LocalMoveXTo(Transform& target, float x, double seconds) {
    return {target, One<&Transform::LocalPosition, &Transform::SetLocalPosition, &Vector3::x>(target), {x}, seconds};
}
Tween LocalMoveYTo(Transform& target, float y, double seconds) {
    return {target, One<&Transform::LocalPosition, &Transform::SetLocalPosition, &Vector3::y>(target), {y}, seconds};
}
Tween MoveXTo(Transform& target, float x, double seconds) {
    return {target, WorldPlaceAlong<&Vector3::x>(target), {x - Middle(target).x}, seconds};
}
Tween MoveYTo(Transform& target, float y, double seconds) {
    return {target, WorldPlaceAlong<&Vector3::y>(target), {y - Middle(target).y}, seconds};
}
Tween ScaleTo(Transform& target, float scale, double seconds) {
    // Three numbers in braces fit only the Vector3 overload, so this doesn't call itself.
    return ScaleTo(target, {scale, scale, scale}, seconds);
}
Tween ScaleTo(Transform& target, Vector3 scale, double seconds) {
    return {target, Scale(target), Of(scale), seconds};
}
Tween ScaleXTo(Transform& target, float scale, double seconds) {
    return {target, One<&Transform::LocalScale, SetScale, &Vector3::x>(target), {scale}, seconds};
}
Tween ScaleYTo(Transform& target, float scale, double seconds) {
    return {target, One<&Transform::LocalScale, SetScale, &Vector3::y>(target), {scale}, seconds};
}
Tween RotateTo(Transform& target, float degrees, double seconds) {
    // Only z is replaced; half turns about x or y, which mirror the picture, stay as they are. The
    // degrees aren't brought into one turn: a goal of 720 is passed on as 720.
    return {target, One<&Transform::LocalAngles, &Transform::SetLocalAngles, &Vector3::z>(target), {degrees}, seconds};
}
Tween AnchoredMoveTo(RectTransform& target, Vector2 position, double seconds) {
    return {target,
            Flat<&RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition>(target),
            {position.x, position.y},
            seconds};
}
Tween AnchoredMoveXTo(RectTransform& target, float x, double seconds) {
    return {target,
            One<&RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition, &Vector2::x>(target),
            {x},
            seconds};
}
Tween AnchoredMoveYTo(RectTransform& target, float y, double seconds) {
    return {target,
            One<&RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition, &Vector2::y>(target),
            {y},
            seconds};
}
Tween SizeTo(RectTransform& target, Vector2 sizeDelta, double seconds) {
    // The goal is the SizeDelta, which is the size only while both anchors coincide. With anchors
    // from 0 to 1 in a parent 800 wide, a goal of 100 ends 900 wide.
    return {target,
            Flat<&RectTransform::SizeDelta, &RectTransform::SetSizeDelta>(target),
            {sizeDelta.x, sizeDelta.y},
            seconds};
}
Tween WidthTo(RectTransform& target, float width, double seconds) {
    return {
        target, One<&RectTransform::SizeDelta, &RectTransform::SetSizeDelta, &Vector2::x>(target), {width}, seconds};
}
Tween HeightTo(RectTransform& target, float height, double seconds) {
    return {
        target, One<&RectTransform::SizeDelta, &RectTransform::SetSizeDelta, &Vector2::y>(target), {height}, seconds};
}
Tween PivotTo(RectTransform& target, Vector2 pivot, double seconds) {
    // The anchored position stays, so the rectangle slides while the pivot changes: unscaled and
    // 100 wide, it moves 50 to the right as the pivot's x goes from 0.5 to 0.
    return {target, Flat<&RectTransform::Pivot, &RectTransform::SetPivot>(target), {pivot.x, pivot.y}, seconds};
}
Tween PunchScale(Transform& target, Vector3 strength, double seconds, int vibrations, float elasticity) {
    // Works on all three axes, so with a ScaleXTo at the same time the last to write decides x.
    return Tween::Punch(target, Scale(target), strength, seconds, vibrations, elasticity);
}
Tween PunchPosition(Transform& target, Vector3 strength, double seconds, int vibrations, float elasticity) {
    // The strength is in units of the stored position, for a rectangle canvas units and not
    // pixels.
    return Tween::Punch(target, Place(target), strength, seconds, vibrations, elasticity);
}
Tween ShakePosition(Transform& target, Vector3 strength, double seconds, int vibrations, float randomness) {
    return Tween::Shake(target, Place(target), strength, seconds, vibrations, randomness);
}

}  // namespace hearth
