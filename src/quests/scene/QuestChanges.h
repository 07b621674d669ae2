#pragma once

#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>
#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Ref.h"

namespace hearth {

class SceneObject;

// How one thing goes or comes. The last five need something of the thing: an animator with its controller, or a shadow
// zone.
enum class QuestObjectAnimation : std::int32_t {
    None,
    Fade,
    Scale,
    Shake,
    Bounce,
    Instant,
    AnimStaticStart,
    AnimAction,
    AnimStaticEnd,
    ShadowZoneShow,
    ShadowZoneHide,
    AnimActionLoop
};
BOOST_DESCRIBE_ENUM(QuestObjectAnimation, None, Fade, Scale, Shake, Bounce, Instant, AnimStaticStart, AnimAction,
                    AnimStaticEnd, ShadowZoneShow, ShadowZoneHide, AnimActionLoop)

enum class ExecutionOrder : std::int32_t { Sequence, SameTime };
BOOST_DESCRIBE_ENUM(ExecutionOrder, Sequence, SameTime)

enum class QuestObjectAction : std::int32_t { Remove, Add, Replace };
BOOST_DESCRIBE_ENUM(QuestObjectAction, Remove, Add, Replace)

// Whether the new thing is there before the old one fades, or both change together.
enum class FadeOrder : std::int32_t { Series, Parallel };
BOOST_DESCRIBE_ENUM(FadeOrder, Series, Parallel)

// In all three a duration of -1 means that of the whole action, and `setOrder` lifts the thing above others
// (IsoObject::Order) while it moves. Other parts of the home switch what is `uncontrollable` too.

struct QuestRemoveObjectInfo {
    Ref<SceneObject> target;
    QuestObjectAnimation animation = QuestObjectAnimation::Fade;
    bool uncontrollable = false;
    int orderInLayer = 0;
    bool setOrder = false;
    float duration = -1;
};
BOOST_DESCRIBE_STRUCT(QuestRemoveObjectInfo, (), (target, animation, uncontrollable, orderInLayer, setOrder, duration))

struct QuestAddObjectInfo {
    Ref<SceneObject> target;
    QuestObjectAnimation animation = QuestObjectAnimation::Fade;
    int orderInLayer = 0;
    bool setOrder = false;
    float duration = -1;
    bool alwaysEnabled = false;  // it is there before the quest too
};
BOOST_DESCRIBE_STRUCT(QuestAddObjectInfo, (), (target, animation, orderInLayer, setOrder, duration, alwaysEnabled))

// As soon as one of the two durations is set, the other one counts as 0.
struct QuestReplaceInfo {
    Ref<SceneObject> target;
    QuestObjectAnimation removeAnimation = QuestObjectAnimation::Shake;
    int orderInLayer = 0;
    bool setOrder = false;
    float removeDuration = -1;
    bool uncontrollable = false;
    Ref<SceneObject> replacement;
    QuestObjectAnimation placeAnimation = QuestObjectAnimation::None;
    FadeOrder fadeOrder = FadeOrder::Series;
    float placeDuration = -1;

    bool HasOwnDurations() const { return removeDuration != -1 || placeDuration != -1; }
};
BOOST_DESCRIBE_STRUCT(QuestReplaceInfo, (),
                      (target, removeAnimation, orderInLayer, setOrder, removeDuration, uncontrollable, replacement,
                       placeAnimation, fadeOrder, placeDuration))

// What a quest changes in the home and how that looks, as a designer writes it down. Durations are seconds.
struct QuestChanges {
    float animationTime = 2;                      // of each action, unless one of those below is set
    std::vector<Ref<SceneObject>> brokenObjects;  // these just fade away

    ExecutionOrder removeExecutionOrder{};
    std::vector<QuestRemoveObjectInfo> removeObjects;
    ExecutionOrder replaceExecutionOrder{};
    std::vector<QuestReplaceInfo> replaceObjects;
    ExecutionOrder addExecutionOrder{};
    std::vector<QuestAddObjectInfo> addObjects;
    std::vector<QuestObjectAction> questObjectsActionsOrder{QuestObjectAction::Remove, QuestObjectAction::Replace,
                                                            QuestObjectAction::Add};

    // For each thing, and the pause between two of them in a sequence.
    float removeObjectAnimationDuration = 0, removeAnimationStartOffset = 0;
    float replaceObjectAnimationDuration = 0, replaceAnimationStartOffset = 0;
    float replaceObjectAnimationRelation = 0.5f;  // the share of a replacement in which the old thing goes
    float addObjectAnimationDuration = 0, addAnimationStartOffset = 0;

    // What is heard with one of the actions: once, or in a loop as long as `playTime`, 0 being the sound's own length.
    bool playSound = false;
    QuestObjectAction playOnAction = QuestObjectAction::Remove;
    std::string soundName;
    float playTime = 0, fadeTime = 0, playDelay = 0;
    bool loop = true;
};
BOOST_DESCRIBE_STRUCT(QuestChanges, (),
                      (animationTime, brokenObjects, removeExecutionOrder, removeObjects, replaceExecutionOrder,
                       replaceObjects, addExecutionOrder, addObjects, questObjectsActionsOrder,
                       removeObjectAnimationDuration, removeAnimationStartOffset, replaceObjectAnimationDuration,
                       replaceAnimationStartOffset, replaceObjectAnimationRelation, addObjectAnimationDuration,
                       addAnimationStartOffset, playSound, playOnAction, soundName, playTime, fadeTime, playDelay,
                       loop))

}  // namespace hearth
