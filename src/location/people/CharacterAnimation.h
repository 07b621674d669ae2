#pragma once

#include <string>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/record/Record.h"

namespace hearth {

class SceneObject;

// What a reaction is good for, besides being asked for by its name.
enum class AnimationKey { Default, Camera, CompletedQuest, NotUsedInRandomActions };
BOOST_DESCRIBE_ENUM(AnimationKey, Default, Camera, CompletedQuest, NotUsedInRandomActions)

// Something that somebody can do: wave, think, carry. The animator does it while its parameter `State` has this value.
struct CharacterAnimation {
    std::string animationName;
    int stateValue = 0;
    bool isUsed = true;
    bool isLooping = false;  // it goes on until somebody ends it
    AnimationKey specialKey = AnimationKey::Default;
};
BOOST_DESCRIBE_STRUCT(CharacterAnimation, (), (animationName, stateValue, isUsed, isLooping, specialKey))

// A thing in somebody's hand, or beside them.
struct ItemVisible {
    Ref<SceneObject> item;
    bool visible = true;
};
BOOST_DESCRIBE_STRUCT(ItemVisible, (), (item, visible))

// What a marker tells whoever walks while the animation plays.
struct MoveMarker {
    bool notIgnoreMove = false;  // it tells something at all
    bool invertDirection = false, startMoving = false;
    float speed = 0;  // of those who walk backwards
    bool stopMoving = false;
};
BOOST_DESCRIBE_STRUCT(MoveMarker, (), (notIgnoreMove, invertDirection, startMoving, speed, stopMoving))

// What happens when an animation reaches one of its markers.
struct MarkerSettings {
    int marker = 0;  // the AnimationMarker's id
    std::vector<ItemVisible> items;
    std::string audio;  // a group of sounds
    MoveMarker moveMarker;
};
BOOST_DESCRIBE_STRUCT(MarkerSettings, (), (marker, items, audio, moveMarker))

// The same for all markers of one state of the animator.
struct AnimationSettings {
    std::string state;
    std::vector<MarkerSettings> markersSettings;
};
BOOST_DESCRIBE_STRUCT(AnimationSettings, (), (state, markersSettings))

// Whoever knows what the markers of an animator mean.
class IAnimationSettingsSource {
public:
    virtual const std::vector<AnimationSettings>& GetAnimationSettings() const = 0;
    // Hides and shows what somebody holds as at rest.
    virtual void ResetItems() = 0;

protected:
    ~IAnimationSettingsSource() = default;
};

// Whoever can be led by the markers of an animation.
class IMarkerMovable {
public:
    virtual void StartMoving(float speed) = 0;
    virtual void StopMoving() = 0;
    virtual void InvertDirection() = 0;

protected:
    ~IMarkerMovable() = default;
};

}  // namespace hearth
