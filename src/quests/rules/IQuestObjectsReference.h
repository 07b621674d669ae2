#pragma once

#include <boost/describe/enum.hpp>
#include <cstdint>
#include <utility>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/frame/Routine.h"

namespace hearth {

struct CharacterPoint;
class SceneObject;

enum class QuestObjectState : std::int32_t { Disabled, Enabled };
BOOST_DESCRIBE_ENUM(QuestObjectState, Disabled, Enabled)

// What one quest changes in the home: things that go, come, or give way to repaired ones. `Enabled` is the home after
// the quest.
class IQuestObjectsReference {
public:
    virtual int QuestId() const = 0;
    virtual void SetQuestId(int id) = 0;

    // Where the marker stands and the view goes.
    virtual Ref<SceneObject> CenterObject() const = 0;
    // The marker's height is Z(), not that of the ground under it.
    virtual bool CustomZ() const = 0;
    virtual float Z() const = 0;

    virtual float FullAnimationDuration() const = 0;
    // These must be Enabled before this one can be.
    virtual std::vector<Ref<IQuestObjectsReference>> DependsOn() const = 0;

    // Where people stand for this quest. Of several steps, the first are those of the current one.
    virtual const std::vector<CharacterPoint>& CharacterPositions() const = 0;
    virtual const std::vector<CharacterPoint>& AllCharacterPositions() const = 0;

    virtual QuestObjectState State() const = 0;
    // `keepUncontrolled` leaves alone what other parts of the home switch too.
    virtual void ChangeToNewStateInstant(QuestObjectState state, bool keepUncontrolled) = 0;
    // The same before the player's eyes.
    virtual Routine StartAnimation(Action onComplete) = 0;

    // False when the view is there already.
    virtual bool TryFocusOnMarker() = 0;
    virtual float GetCameraDistanceFromMarker() const = 0;
    // Darkens the place of a quest that is still to do.
    virtual void ShowShadowZone(bool show) = 0;
    // Which of its objects are active in the home as it was built.
    using ObjectStates = std::vector<std::pair<Ref<SceneObject>, bool>>;
    virtual ObjectStates GetDefaultObjectsState() const = 0;

protected:
    ~IQuestObjectsReference() = default;
};

}  // namespace hearth
