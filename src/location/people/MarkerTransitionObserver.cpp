/*
 * Follows the time of an animator state and fires the latest marker reached, with a separate
 * memory for the way in, the way out and the state itself. Entering clears that memory; the frames
 * and the leaving then go through the same check. What a marker does is looked up by its id in the
 * settings found above the object: things shown or hidden, a sound, and movement.
 */
#include "location/people/MarkerTransitionObserver.h"

#include "engine/base/Log.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/Sounds.h"

namespace hearth {

HEARTHFOLD_COMPONENT(MarkerTransitionObserver);
IMPLEMENT_RECORD(AnimationMarker)

void MarkerTransitionObserver::OnStateEntered(Animator& animator) {
    if (OfState().empty()) LogWarning("State is empty or null, animator = '" + animator.Object().Name() + "'");
    fired_.fill(-1);
    // Checking at time 0 lets a marker at the very start fire on entry, without waiting for the
    // next frame.
    ProcessMarkers(animator, 0);
}

void MarkerTransitionObserver::OnStateLeft(Animator& animator, float time) {
    if (fromMarkers_.empty()) return;
    fired_.fill(-1);
    ProcessMarkers(animator, time);
}

void MarkerTransitionObserver::ProcessMarkers(Animator& animator, float time) {
    const Animator::Passage& passage = animator.CurrentPassage();
    TransitionPart part = Common;
    // The common markers serve unless the current passage has the name of a way that has markers
    // of its own. The way in is asked first.
    const Markers* markers = &commonMarkers_;
    if (!toMarkers_.empty() && passage.name == transitionTo_)
        part = To, markers = &toMarkers_;
    else if (!fromMarkers_.empty() && passage.name == transitionFrom_)
        part = From, markers = &fromMarkers_;
    // On such a way the marker times are parts of the passage: 0.5 is its middle, whatever the
    // time of the state.
    if (part != Common) time = passage.share;

    int last = -1;
    // Relies on ascending times. With markers at 0, 0.4 and 0.8, a time of 0.5 ends at index 1.
    for (std::size_t i = 0; i < markers->size(); ++i)
        if ((*markers)[i].normalizedTime <= time) last = static_cast<int>(i);
    // The memory is updated even when no marker is reached, so a time that falls back before the
    // first one lets that one fire again.
    if (last == std::exchange(fired_[part], last) || last < 0) return;
    Fire((*markers)[last].id);
}

const MarkerSettings* MarkerTransitionObserver::FindSettings(int id) {
    if (!settings_) settings_ = Object().GetAbove<IAnimationSettingsSource>();
    if (!settings_) return nullptr;
    for (const AnimationSettings& animation : settings_->GetAnimationSettings()) {
        if (animation.state != OfState()) continue;
        for (const MarkerSettings& marker : animation.markersSettings)
            if (marker.marker == id) return &marker;
        // The first entry for this state decides, even if it lacks the marker; later entries for
        // the same state aren't looked at.
        break;
    }
    return nullptr;
}

void MarkerTransitionObserver::Fire(int id) {
    const MarkerSettings* marker = FindSettings(id);
    if (!marker) return;
    for (const ItemVisible& each : marker->items)
        if (each.item) each.item->SetActive(each.visible);
    if (!marker->audio.empty()) Sounds::Get().Play(marker->audio);
    const MoveMarker& move = marker->moveMarker;
    if (!move.notIgnoreMove) return;
    if (!movable_) movable_ = Object().GetAbove<IMarkerMovable>();
    if (!movable_) return;
    if (move.invertDirection) movable_->InvertDirection();
    if (move.startMoving) movable_->StartMoving(move.speed);
    // Stopping comes last, so it has the final word if a marker asks for both starting and
    // stopping.
    if (move.stopMoving) movable_->StopMoving();
}

}  // namespace hearth
