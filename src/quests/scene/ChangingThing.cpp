/*
 * Shows, hides and animates one object of a quest. The constructor notes the scale of its parts
 * and the alpha of its canvas group, and these are the look that later animations lead to or start
 * from. Animate starts a change and returns without waiting for it, while Show sets the final
 * state at once. If the thing is hidden or was on its way out, Show first has RestoreLook stop the
 * tweens and bring the noted values back.
 */
#include "quests/scene/ChangingThing.h"

#include "engine/scene/TransformTweens.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/GraphicTweens.h"
#include "location/things/ShadowZone.h"

namespace hearth {

// Must be built while the object has its normal size and alpha, since those are what gets
// restored.
ChangingThing::ChangingThing(SceneObject& object) : object_(&object) {
    const auto add = [this](SceneObject& part, Ref<IsoObject> iso) {
        parts_.push_back({&part.GetTransform(), iso, part.GetTransform().LocalScale()});
    };
    if (const Ref<CanvasGroup> group = object.Get<CanvasGroup>()) alpha_ = group->Alpha();
    // An object that isn't an IsoObject itself is split into those below it, so that each can be
    // scaled and sorted alone. If there are none, the object is its own single part, perhaps with
    // a null iso.
    if (!object.Get<IsoObject>())
        for (const Ref<IsoObject>& iso : object.GetAllBelow<IsoObject>(true)) add(iso->Object(), iso);
    if (parts_.empty()) add(object, object.Get<IsoObject>());
}

void ChangingThing::Animate(QuestObjectAnimation animation, bool shows, float seconds, Vector3 centre) {
    // Remembers that the thing is leaving, so that a later Show(true) knows it must undo a
    // half-finished fade or shrinking.
    isGoing_ = !shows && animation != QuestObjectAnimation::None;
    switch (animation) {
        case QuestObjectAnimation::None:
            return;
        case QuestObjectAnimation::Fade:
            return Fade(shows, seconds);
        case QuestObjectAnimation::Scale:
            return Scale(shows, seconds);
        case QuestObjectAnimation::Bounce:
            return Bounce(centre);
        case QuestObjectAnimation::Instant:
            return object_->SetActive(shows);
        case QuestObjectAnimation::Shake:
            if (shows) object_->SetActive(true);
            return void(ShakePosition(object_->GetTransform(), {5, 5, 0}, seconds).Start());
        case QuestObjectAnimation::AnimStaticStart:
            return Play(SkeletalAnimation::StaticStart);
        case QuestObjectAnimation::AnimAction:
            return Play(SkeletalAnimation::Action);
        case QuestObjectAnimation::AnimStaticEnd:
            return Play(SkeletalAnimation::StaticEnd);
        case QuestObjectAnimation::AnimActionLoop:
            return Play(SkeletalAnimation::ActionLoop);
        case QuestObjectAnimation::ShadowZoneShow:
            return Shade(true);
        case QuestObjectAnimation::ShadowZoneHide:
            return Shade(false);
    }
}

void ChangingThing::Fade(bool shows, float seconds) {
    CanvasGroup& group = *object_->GetOrAdd<CanvasGroup>();
    if (shows) {
        // Set before the object becomes active, so that it doesn't appear at full strength first.
        // On the way out only the alpha falls; the object stays active until Show(false).
        group.SetAlpha(0);
        object_->SetActive(true);
    }
    FadeTo(group, shows ? alpha_ : 0, seconds).Unscaled().Start();
}

void ChangingThing::Scale(bool shows, float seconds) {
    for (const Part& part : parts_) {
        // Sorting is off while the size changes and comes back when the tween completes.
        if (part.iso) part.iso->SetSorted(false);
        if (shows) part.transform->SetLocalScale(0);
        ScaleTo(*part.transform, shows ? part.scale : Vector3(), seconds)
            .OnComplete([iso = part.iso] {
                if (iso) iso->SetSorted(true);
            })
            .Start();
    }
    // Comes after the loop, when all parts are at scale 0, so that none is seen at full size
    // before it grows.
    if (shows) object_->SetActive(true);
}

// All of it swells about the quest's point and settles again.
void ChangingThing::Bounce(Vector3 centre) {
    object_->SetActive(true);
    for (const Part& part : parts_) {
        const Vector3 place = part.transform->Position();
        // Each step is reckoned from the place and scale at the start, so no error adds up and a
        // size of 1 is exactly the old state. With the centre at x 200 and a part at 300, the size
        // 1.075 puts it at 307.5.
        const auto swell = [=](float from, float to) {
            return [=](float share) {
                const float size = Lerp(from, to, share);
                part.transform->SetLocalScale(part.scale * size);
                part.transform->SetPosition(centre + (place - centre) * size);
            };
        };
        if (part.iso) part.iso->SetSorted(false);
        Sequence(*part.transform)
            .Then(Progress(*part.transform, 0.2, swell(1, 1.075f)).With(EaseKind::InBounce))
            .Then(Progress(*part.transform, 0.7, swell(1.075f, 1)).With(EaseKind::OutBounce))
            .Call([iso = part.iso] {
                if (iso) iso->SetSorted(true);
            })
            .Unscaled()
            .Start();
    }
}

void ChangingThing::Play(SkeletalAnimation animation) {
    const auto controller = object_->GetBelow<SkeletalAnimationController>(true);
    // Without a controller the object isn't even made active.
    if (!controller) return;
    object_->SetActive(true);
    controller->SetOpacity(1);
    controller->PlayAnimation(animation);
}

void ChangingThing::Shade(bool isOn) {
    const auto zone = object_->GetBelow<ShadowZone>(true);
    if (!zone) return;
    object_->SetActive(true);
    zone->SetShadow(isOn);
}

// A door that was opened in an earlier run stands open, and a clock goes on.
void ChangingThing::Rest(QuestObjectAnimation cameBy) {
    const auto controller = object_->GetBelow<SkeletalAnimationController>(true);
    if (!controller) return;
    // A loop goes on as a loop, whereas an action that plays once is shown by its end pose.
    // Whatever came another way gets no animation to rest in.
    if (cameBy == QuestObjectAnimation::AnimActionLoop)
        controller->Rest(SkeletalAnimation::ActionLoop);
    else if (cameBy == QuestObjectAnimation::AnimAction || cameBy == QuestObjectAnimation::AnimStaticEnd)
        controller->Rest(SkeletalAnimation::StaticEnd);
    else
        controller->Rest(std::nullopt);
}

void ChangingThing::Lift(int order) {
    for (const Part& part : parts_) {
        if (!part.iso) continue;
        orderBefore_ = part.iso->Order();
        part.iso->SetOrder(order);
    }
}

void ChangingThing::Show(bool isShown, QuestObjectAnimation cameBy) {
    // A thing that is shown and wasn't leaving keeps its tweens, so an entrance that is still
    // running isn't cut off here.
    if (!isShown || isGoing_) RestoreLook();
    object_->SetActive(isShown);
    Rest(isShown ? cameBy : QuestObjectAnimation::None);
}

void ChangingThing::RestoreLook() {
    isGoing_ = false;
    // The tweens on the object, its parts and its group are each stopped before their values are
    // set, or the next step of a running one would overwrite them.
    Tweens::Get().Stop(object_->GetTransform());
    for (const Part& part : parts_) {
        Tweens::Get().Stop(*part.transform);
        part.transform->SetLocalScale(part.scale);
        // Set here as well, so that sorting doesn't depend on the callback of a tween that was
        // stopped midway.
        if (part.iso) part.iso->SetSorted(true);
    }
    if (const Ref<CanvasGroup> group = object_->Get<CanvasGroup>()) {
        Tweens::Get().Stop(*group);
        group->SetAlpha(alpha_);
    }
}

}  // namespace hearth
