#pragma once

#include "quests/scene/QuestChanges.h"

namespace hearth {

// One thing that happens while a quest changes the home.
struct QuestStep {
    enum class Kind { Animate, Lift, LowerAgain, StartSound };

    double at = 0;  // seconds from the beginning
    Kind kind = Kind::Animate;
    Ref<SceneObject> target;
    QuestObjectAnimation animation{};
    bool shows = false;  // it comes; else it goes
    float seconds = 0;
    int order = 0;  // to which it is lifted
};

struct QuestTimeline {
    std::vector<QuestStep> steps;  // as they happen
    double seconds = 0;

    // Action by action, as the designer has ordered them.
    static QuestTimeline Of(const QuestChanges& changes);
    // Everything together, for as long as `animationTime` says.
    static QuestTimeline AllAtOnce(const QuestChanges& changes);
};

// How long the actions take, as far as that can be said beforehand: windows and scenes reckon with it.
float FullAnimationDuration(const QuestChanges& changes);

}  // namespace hearth
