/*
 * Switches the objects of one quest between their looks before and after it, either at once or
 * step by step along a timeline. OnBuilt first gathers the listed objects into things_, and both
 * ways of changing look them up there, so it has to run before either. StartAnimation waits for
 * the time of each step, hands it to Do and closes with the instant change, so both ways end in
 * the same state.
 */
#include "quests/scene/QuestObjects.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "core/Wait.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/content/ComponentType.h"
#include "engine/sound/Sounds.h"
#include "ui/helpers/CameraFocus.h"

namespace hearth {

IMPLEMENT_RECORD(CharacterPoint)
IMPLEMENT_RECORD(QuestRemoveObjectInfo)
IMPLEMENT_RECORD(QuestReplaceInfo)
IMPLEMENT_RECORD(QuestAddObjectInfo)
HEARTHFOLD_COMPONENT(AnimatedQuestObjectsReference);
HEARTHFOLD_COMPONENT(QuestObjectsReference);

void QuestObjects::OnBuilt() {
    for (const Ref<SceneObject>& object : brokenObjects) Know(object);
    for (const QuestRemoveObjectInfo& info : removeObjects) Know(info.target);
    for (const QuestReplaceInfo& info : replaceObjects) {
        Know(info.target);
        Know(info.replacement);
    }
    for (const QuestAddObjectInfo& info : addObjects) Know(info.target);
}

// An object may stand in several lists, but gets one ChangingThing, so that all steps for it work
// on the same one. Empty references are left out.
void QuestObjects::Know(const Ref<SceneObject>& object) {
    if (object && !Find(object)) things_.emplace_back(*object);
}

// The pointer leads into things_ and holds until that vector grows, which happens only in Know
// while OnBuilt runs.
ChangingThing* QuestObjects::Find(const Ref<SceneObject>& object) {
    const auto found = std::ranges::find(things_, object, &ChangingThing::Object);
    return found == things_.end() ? nullptr : &*found;
}

std::vector<Ref<IQuestObjectsReference>> QuestObjects::DependsOn() const {
    std::vector<Ref<IQuestObjectsReference>> others;
    for (const Ref<SceneObject>& object : dependsOn_)
        if (const auto other = object ? object->Get<IQuestObjectsReference>() : nullptr) others.push_back(other);
    return others;
}

// --- At once ---

void QuestObjects::ChangeToNewStateInstant(QuestObjectState state, bool keepUncontrolled) {
    // QuestObjectStates reads this through State() to decide whether quests that depend on this
    // one may be shown.
    state_ = state;
    const bool isDone = state == QuestObjectState::Enabled;
    // The animation by which a thing came is passed on only for the finished state; on the way
    // back it is None.
    const auto show = [&](const Ref<SceneObject>& object, bool isShown, QuestObjectAnimation cameBy = {}) {
        if (object)
            Find(object)->Show(isShown, isDone ? cameBy : QuestObjectAnimation::None);
        else
            LogError("Target gameObject is null. QuestObjectsReference: " + Object().Name());
    };
    // Matters only when going back: with Enabled all lists are applied, whatever keepUncontrolled
    // says.
    const bool keeps = keepUncontrolled && !isDone;  // what others switch too stays as it is
    // The lists are applied in this order and the last one wins. An object both removed and added
    // is first hidden and then shown for Enabled, so it ends up visible.
    for (const Ref<SceneObject>& object : brokenObjects) show(object, !isDone);
    for (const QuestRemoveObjectInfo& info : removeObjects)
        if (!keeps || !info.uncontrollable) show(info.target, !isDone);
    for (const QuestReplaceInfo& info : replaceObjects) {
        if (!keeps || !info.uncontrollable) show(info.target, !isDone);
        show(info.replacement, isDone, info.placeAnimation);
    }
    for (const QuestAddObjectInfo& info : addObjects) show(info.target, isDone || info.alwaysEnabled, info.animation);
}

// Reads the objects as they are at this moment, so it gives the built state only if asked before
// the first change. An object in several lists is answered once.
QuestObjects::ObjectStates QuestObjects::GetDefaultObjectsState() const {
    ObjectStates states;
    const auto add = [&](const Ref<SceneObject>& object) {
        if (object && std::ranges::find(states, object, &ObjectStates::value_type::first) == states.end())
            states.emplace_back(object, object->IsSelfActive());
    };
    for (const QuestAddObjectInfo& info : addObjects) add(info.target);
    for (const QuestRemoveObjectInfo& info : removeObjects) add(info.target);
    for (const QuestReplaceInfo& info : replaceObjects) {
        add(info.target);
        add(info.replacement);
    }
    return states;
}

// --- Before the player's eyes ---

Routine QuestObjects::StartAnimation(Action onComplete) {
    const QuestTimeline line = Timeline();
    const double begin = Clock::Get().Time();
    // The small tolerance keeps a rounding error in the subtraction from making a step wait for
    // another frame.
    const auto isDue = [begin](double at) { return Clock::Get().Time() - begin >= at - 1e-6; };
    for (const QuestStep& step : line.steps) {
        co_await Until([=] { return isDue(step.at); });
        Do(step);
    }
    // The last step has only begun its animation by now, so the rest of the timeline is waited
    // for. The instant change then settles everything, also objects that had no step.
    co_await Until([=] { return isDue(line.seconds); });
    ChangeToNewStateInstant(QuestObjectState::Enabled, false);
    if (onComplete) onComplete();
}

void QuestObjects::Do(const QuestStep& step) {
    if (step.kind == QuestStep::Kind::StartSound) return StartSound();
    // Know skips empty references, so a step without a target finds nothing here and is passed
    // over.
    ChangingThing* thing = Find(step.target);
    if (!thing) return;
    if (step.kind == QuestStep::Kind::Animate) {
        const Vector3 centre = centerObject_ ? centerObject_->GetTransform().Position() : Vector3();
        thing->Animate(step.animation, step.shows, step.seconds, centre);
    } else if (step.kind == QuestStep::Kind::Lift) {
        thing->Lift(step.order);
    } else {
        thing->LowerAgain();
    }
}

void QuestObjects::StartSound() const {
    Sounds& sounds = Sounds::Get();
    const double length = playTime > 0 ? playTime : sounds.Length(soundName);
    // At most half the length, so that fading in and out never overlap: with a length of 3 and a
    // fadeTime of 2, each takes 1.5 and the fade-out begins 1.5 after the delay.
    const double fade = std::min<double>(fadeTime, length / 2);
    sounds.Play(soundName, {.delay = playDelay, .isLooping = loop, .fadeIn = fade});
    // The name and the fade are copied, so the callback needs nothing from this object when it
    // runs.
    Wait::ForSeconds(playDelay + length - fade, [fade, name = soundName] { Sounds::Get().FadeOut(name, fade); });
}

// --- Where it is ---

bool QuestObjects::TryFocusOnMarker() {
    return GameRegister::Get<CameraFocus>().FocusOn(*centerObject_);
}

float QuestObjects::GetCameraDistanceFromMarker() const {
    return GameRegister::Get<CameraFocus>().DistanceSquared(*centerObject_);
}

void QuestObjects::ShowShadowZone(bool show) {
    if (!questShadowZone_) return;
    const SceneObject& zone = questShadowZone_->Object();
    LogMessage(
        Format("ShadowZone is defined, questGO.name: {0}, questShadowZone.name: {1}, "
               "questShadowZone.GetHashCode: {2}",
               Object().Name(), zone.Name(), zone.Id()));
    LogMessage(Format("ShadowZone isEnable: {0}", show));
    questShadowZone_->SetShadow(show);
}

}  // namespace hearth
