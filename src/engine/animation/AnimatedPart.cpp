/*
 * Collects what movements do to an object in a Pose and lays that over the object's own position,
 * scale, angles, alpha and colour. Pose::Add gathers movements one by one, Between mixes two
 * poses, and Show writes the result while remembering per property what lies below it.
 */
#include "engine/animation/AnimatedPart.h"

#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"

namespace hearth {

AnimatedPart::AnimatedPart(Ref<SceneObject> object) : object_(object) {
    if (!object) return;
    graphic_ = object->Get<Graphic>();
    group_ = object->Get<CanvasGroup>();
}

void AnimatedPart::Pose::Add(const animator::Movement& movement, float time, float share) {
    const Ease& ease = movement.ease;
    at = at + movement.at.At(time, ease, {}) * share;
    rotation += movement.rotation.At(time, ease, 0) * share;
    // Scale, alpha and colour multiply, so a share leans from the neutral value: a scale of 2 at
    // share 0.5 gives 1.5. A track without keys changes nothing.
    const auto multiply = [&](auto& value, const auto& track, auto calm) {
        if (!track.keys.empty()) value = value * Lerp(calm, track.At(time, ease, calm), share);
    };
    multiply(scale, movement.scale, Vector2{1, 1});
    multiply(alpha, movement.alpha, 1.f);
    multiply(color, movement.color, White);
}

AnimatedPart::Pose AnimatedPart::Pose::Between(const Pose& from, const Pose& to, float share) {
    return {Lerp(from.at, to.at, share), Lerp(from.scale, to.scale, share), Lerp(from.rotation, to.rotation, share),
            Lerp(from.alpha, to.alpha, share), Lerp(from.color, to.color, share)};
}

void AnimatedPart::Show(const Pose& pose) {
    if (!object_) return;
    // With 10 below and 5 added, 15 is written. If the next turn still reads 15, the value below
    // stays 10; if somebody wrote 30, that is the new one and 35 follows. A neutral pose writes
    // the value below back once and then leaves the property alone.
    const auto layer = [](auto& layered, bool isCalm, const auto& now, const auto& add, const auto& write) {
        const auto below = layered.Below(now);
        if (!isCalm)
            layered.shown = add(below);
        else if (layered.isShown)
            layered.shown = below;
        else
            return;
        layered.below = below;
        layered.isShown = !isCalm;
        write(layered.shown);
    };
    Transform& place = object_->GetTransform();
    layer(
        at_, pose.at == Vector2(), place.StoredPosition(), [&](Vector3 below) { return below + Vector3(pose.at); },
        [&](Vector3 at) { place.SetStoredPosition(at); });
    layer(
        scale_, pose.scale == Vector2{1, 1}, place.LocalScale(),
        [&](Vector3 below) { return below * Vector3(pose.scale, 1); },
        [&](Vector3 scale) { place.SetLocalScale(scale); });
    layer(
        angles_, pose.rotation == 0, place.LocalAngles(),
        [&](Vector3 below) { return below + Vector3(0, 0, pose.rotation); },
        [&](Vector3 angles) { place.SetLocalAngles(angles); });
    Color color = pose.color;
    // A group takes the alpha for itself; without one it goes into the graphic's colour, hence the
    // local copy.
    if (group_)
        layer(
            alpha_, pose.alpha == 1, group_->Alpha(), [&](float below) { return below * pose.alpha; },
            [&](float alpha) { group_->SetAlpha(alpha); });
    else
        color.a *= pose.alpha;
    if (graphic_)
        layer(
            color_, color == White, graphic_->GetColor(), [&](Color below) { return below * color; },
            [&](Color shown) { graphic_->SetColor(shown); });
}

}  // namespace hearth
