/*
 * Turns a quest's lists of changes into steps sorted by their starting time, and estimates how
 * long the changes take. Builder goes through the actions in the designer's order with a running
 * clock, now_: each action places its steps from there on and moves the clock forward, and where
 * it stops is the length of the timeline. AllAtOnce needs no clock, since all its steps begin at
 * 0. FullAnimationDuration doesn't build a timeline but adds up durations by simpler rules, so its
 * answer can differ from the timeline's seconds.
 */
#include "quests/scene/QuestTimeline.h"

#include <algorithm>

namespace hearth {

namespace {

using Animation = QuestObjectAnimation;

// Whether the actions have durations of their own.
bool HasOwnDurations(const QuestChanges& changes) {
    // One action's duration above 0 is enough to make all three actions use their own. With an
    // animationTime of 2 and only the add duration set to 1, adding has a base of 1 and the others
    // of 0; with none set, each has 2.
    return changes.animationTime == 0 || changes.removeObjectAnimationDuration > 0 ||
           changes.replaceObjectAnimationDuration > 0 || changes.addObjectAnimationDuration > 0;
}

// Good for one Build, which moves the finished line out. It keeps only a reference to the changes,
// so they must outlive it.
class Builder {
public:
    explicit Builder(const QuestChanges& changes) : changes_(changes), hasOwnDurations_(HasOwnDurations(changes)) {}

    QuestTimeline Build() {
        // The clock isn't moved here, so the broken objects fade while the first action is already
        // running.
        for (const Ref<SceneObject>& object : changes_.brokenObjects)
            Animate(now_, object, Animation::Fade, false, changes_.animationTime);
        for (const QuestObjectAction action : changes_.questObjectsActionsOrder) {
            // An action without objects takes no time, and a sound tied to it isn't played either.
            if (IsEmpty(action)) continue;
            if (changes_.playSound && changes_.playOnAction == action)
                Add({.at = now_, .kind = QuestStep::Kind::StartSound});
            switch (action) {
                case QuestObjectAction::Remove:
                    RemoveOrAdd(changes_.removeObjects, changes_.removeExecutionOrder,
                                changes_.removeObjectAnimationDuration, changes_.removeAnimationStartOffset);
                    break;
                case QuestObjectAction::Add:
                    RemoveOrAdd(changes_.addObjects, changes_.addExecutionOrder, changes_.addObjectAnimationDuration,
                                changes_.addAnimationStartOffset);
                    break;
                case QuestObjectAction::Replace:
                    Replace();
                    break;
            }
        }
        line_.seconds = now_;
        // A member isn't moved by a plain return, so without std::move all steps would be copied.
        return std::move(line_);
    }

private:
    bool IsEmpty(QuestObjectAction action) const {
        return action == QuestObjectAction::Remove ? changes_.removeObjects.empty()
               : action == QuestObjectAction::Add  ? changes_.addObjects.empty()
                                                   : changes_.replaceObjects.empty();
    }
    float BaseDuration(float own) const { return hasOwnDurations_ ? own : changes_.animationTime; }

    // After all that happen at the same time.
    void Add(const QuestStep& step) {
        // Steps don't always arrive in order, because Place also adds some that lie ahead of now_.
        // If a replacement takes 1 to remove and 1 to place with an offset of -1, its old object
        // may fade at 1.5 while the next removal begins at 1. StartAnimation waits for the steps
        // one by one and needs them sorted.
        line_.steps.insert(std::ranges::upper_bound(line_.steps, step.at, {}, &QuestStep::at), step);
    }
    void Animate(double at, const Ref<SceneObject>& target, Animation animation, bool shows, float seconds) {
        Add({.at = at, .target = target, .animation = animation, .shows = shows, .seconds = seconds});
    }
    template <class Info>
    void Lift(const Info& info) {
        // Added before the animation of the same moment, so the object is lifted before it begins
        // to move or fade.
        if (info.setOrder)
            Add({.at = now_, .kind = QuestStep::Kind::Lift, .target = info.target, .order = info.orderInLayer});
    }
    // What comes without any animation is simply there.
    static Animation AnimationOf(const QuestRemoveObjectInfo& info) { return info.animation; }
    static Animation AnimationOf(const QuestAddObjectInfo& info) {
        return info.animation == Animation::None ? Animation::Instant : info.animation;
    }
    // What was added stays, so it must come down again. What was removed is gone afterwards.
    void LowerAgain(const QuestRemoveObjectInfo&) {}
    void LowerAgain(const QuestAddObjectInfo& info) {
        if (info.setOrder) Add({.at = now_, .kind = QuestStep::Kind::LowerAgain, .target = info.target});
    }

    // The type of the info decides the direction: things of QuestAddObjectInfo come, the others
    // go. The list must not be empty, which Build has checked through IsEmpty.
    template <class Info>
    void RemoveOrAdd(const std::vector<Info>& objects, ExecutionOrder order, float ownDuration, float pause) {
        const float base = BaseDuration(ownDuration);
        // A negative duration means the base, while 0 is a duration of its own: with a base of 2,
        // -1 gives 2 and 0 gives 0.
        const auto durationOf = [&](const Info& info) { return info.duration >= 0 ? info.duration : base; };
        const auto begin = [&](const Info& info) {
            Lift(info);
            Animate(now_, info.target, AnimationOf(info), std::is_same_v<Info, QuestAddObjectInfo>, durationOf(info));
        };
        if (order == ExecutionOrder::SameTime) {
            std::ranges::for_each(objects, begin);
            // The base is a lower limit for the whole group: with a base of 1 and objects of 0.3
            // the clock still moves by 1, with one of 3 it moves by 3.
            float longest = base;
            for (const Info& info : objects) longest = std::max(longest, info.duration);
            // Nothing here takes time, so the next action begins at the same moment.
            if (longest <= 0 || std::ranges::all_of(objects, IsInstant, &Info::animation)) return;
            now_ += longest;
            for (const Info& info : objects) LowerAgain(info);
            return;
        }
        for (const Info& info : objects) {
            begin(info);
            // The pause stands only between objects. Three objects of 1 with a pause of 0.5 begin
            // at 0, 1.5 and 3, and the next action at 4. A negative pause lets neighbours overlap.
            // The last one is known by its address, so equal entries aren't confused.
            const float wait = durationOf(info) + (&info == &objects.back() ? 0 : pause);
            // An Instant object uses up neither a duration nor a pause: the next one begins
            // together with it.
            if (wait <= 0 || IsInstant(info.animation)) continue;
            now_ += wait;
            LowerAgain(info);
        }
    }

    struct Times {
        float remove, place;
    };
    // Without durations of its own, an object shares the base by the relation: a base of 2 and a
    // relation of 0.25 give 0.5 for going and 1.5 for coming. An Instant half takes 0, and its
    // share isn't given to the other half.
    Times TimesOf(const QuestReplaceInfo& info) const {
        const float base = BaseDuration(changes_.replaceObjectAnimationDuration);
        const float relation = changes_.replaceObjectAnimationRelation;
        const bool hasOwn = info.HasOwnDurations();
        return {IsInstant(info.removeAnimation) ? 0
                : hasOwn                        ? std::max(info.removeDuration, 0.0f)
                                                : base * relation,
                IsInstant(info.placeAnimation) ? 0
                : hasOwn                       ? std::max(info.placeDuration, 0.0f)
                                               : base * (1 - relation)};
    }

    void Replace() {
        const std::vector<QuestReplaceInfo>& objects = changes_.replaceObjects;
        const auto remove = [&](const QuestReplaceInfo& info) {
            Lift(info);
            Animate(now_, info.target, info.removeAnimation, false, TimesOf(info).remove);
        };
        if (changes_.replaceExecutionOrder == ExecutionOrder::Sequence) {
            for (const QuestReplaceInfo& info : objects) {
                remove(info);
                const auto [removeTime, placeTime] = TimesOf(info);
                // Placed ahead of the clock, which is moved only afterwards by the whole time of
                // this object.
                Place(now_ + removeTime, info, info.fadeOrder);
                // A strongly negative offset can make objects begin together but can't turn the
                // clock back: 0.5 + 0.5 - 2 counts as 0.
                now_ += std::max(0.0f, removeTime + placeTime +
                                           (&info == &objects.back() ? 0 : changes_.replaceAnimationStartOffset));
            }
            return;
        }
        // First all go, then all come.
        const float base = BaseDuration(changes_.replaceObjectAnimationDuration);
        const float relation = changes_.replaceObjectAnimationRelation;
        std::ranges::for_each(objects, remove);
        // The slowest removal holds up all replacements. With a base of 2, a relation of 0.5 and
        // one removeDuration of 3, every replacement begins 3 after the removals did.
        now_ += Longest(base * relation, &QuestReplaceInfo::removeDuration, &QuestReplaceInfo::removeAnimation);
        for (const QuestReplaceInfo& info : objects) Place(now_, info, FadeOrder::Series);
        now_ += Longest(base * (1 - relation), &QuestReplaceInfo::placeDuration, &QuestReplaceInfo::placeAnimation);
    }

    // The member pointers choose the half of the replacement, going or coming. The base doubles as
    // the running maximum, so shorter or negative durations of single objects don't lower it.
    float Longest(float base, float QuestReplaceInfo::* duration, Animation QuestReplaceInfo::* animation) const {
        if (std::ranges::all_of(changes_.replaceObjects, IsInstant, animation)) return 0;
        for (const QuestReplaceInfo& info : changes_.replaceObjects) base = std::max(base, info.*duration);
        return std::max(base, 0.0f);
    }

    // With Series the new picture fades in during the first half and the old one leaves in the
    // second, so the place is never empty: 2 seconds at 0 mean in from 0 to 1 and out from 1 to 2.
    // With Parallel both take the full time together.
    void Place(double at, const QuestReplaceInfo& info, FadeOrder fadeOrder) {
        const float seconds = TimesOf(info).place;
        const bool isPicture =
            info.placeAnimation == Animation::Fade || info.placeAnimation == Animation::AnimStaticStart;
        // Fade is left out because the picture branch below adds it with its own length; the
        // replacement would otherwise get two.
        if (info.placeAnimation != Animation::Fade) Animate(at, info.replacement, info.placeAnimation, true, seconds);
        if (isPicture) {
            const bool isTogether = fadeOrder == FadeOrder::Parallel;
            const float each = isTogether ? seconds : seconds / 2;
            Animate(at, info.replacement, Animation::Fade, true, each);
            Animate(isTogether ? at : at + each, info.target, Animation::Fade, false, each);
        } else if (info.placeAnimation != Animation::None && !IsGoneAfter(info.removeAnimation)) {
            // Both fill the same place: the old one would hide how the new one comes.
            Animate(at, info.target, Animation::Fade, false, seconds);
        }
    }

    // After any other way of going, None included, the old object counts as still visible, and
    // Place fades it out while the new one comes.
    static bool IsGoneAfter(Animation animation) {
        return animation == Animation::Fade || animation == Animation::Scale || animation == Animation::Instant;
    }
    static bool IsInstant(Animation animation) { return animation == Animation::Instant; }

    const QuestChanges& changes_;
    bool hasOwnDurations_;
    QuestTimeline line_;
    // Where the next action begins, in seconds from the start. It never goes back.
    double now_ = 0;
};

template <class Info>
float FullTime(const std::vector<Info>& objects, ExecutionOrder order, float duration, float pause) {
    if (objects.empty()) return 0;
    // Counting a group as 1 also cancels the pause. In a sequence, three objects of 1 with a pause
    // of 0.5 give 3 + 1 = 4.
    const float count = order == ExecutionOrder::SameTime ? 1 : static_cast<float>(objects.size());
    return duration * count + pause * (count - 1);
}

float FullReplaceTime(const QuestChanges& changes) {
    const std::vector<QuestReplaceInfo>& objects = changes.replaceObjects;
    if (objects.empty()) return 0;
    const float base = changes.replaceObjectAnimationDuration;
    if (changes.replaceExecutionOrder == ExecutionOrder::SameTime) {
        float longest = base;
        for (const QuestReplaceInfo& info : objects)
            longest = std::max(longest, info.removeDuration + info.placeDuration);
        return longest;
    }
    float seconds = changes.replaceAnimationStartOffset * static_cast<float>(objects.size() - 1);
    // As in TimesOf, a negative half counts as 0. With an offset of 0.5, one object of 1 and -1
    // and another on a base of 2 give 0.5 + 1 + 2 = 3.5.
    for (const QuestReplaceInfo& info : objects)
        seconds +=
            info.HasOwnDurations() ? std::max(info.removeDuration, 0.0f) + std::max(info.placeDuration, 0.0f) : base;
    return seconds;
}

}  // namespace

QuestTimeline QuestTimeline::Of(const QuestChanges& changes) {
    return Builder(changes).Build();
}

// The steps keep the default start of 0, so appending leaves them sorted. Durations of single
// objects, lifting and playOnAction play no part here.
QuestTimeline QuestTimeline::AllAtOnce(const QuestChanges& changes) {
    QuestTimeline line{.seconds = changes.animationTime};
    const auto animate = [&](const Ref<SceneObject>& target, Animation animation, bool shows) {
        line.steps.push_back(
            {.target = target, .animation = animation, .shows = shows, .seconds = changes.animationTime});
    };
    if (changes.playSound) line.steps.push_back({.kind = QuestStep::Kind::StartSound});
    for (const Ref<SceneObject>& object : changes.brokenObjects) animate(object, Animation::Fade, false);
    for (const QuestRemoveObjectInfo& info : changes.removeObjects) animate(info.target, info.animation, false);
    for (const QuestReplaceInfo& info : changes.replaceObjects) {
        animate(info.target, info.removeAnimation, false);
        animate(info.replacement, info.placeAnimation, true);
    }
    for (const QuestAddObjectInfo& info : changes.addObjects) animate(info.target, info.animation, true);
    return line;
}

float FullAnimationDuration(const QuestChanges& changes) {
    // Without own durations the answer is a single animationTime; otherwise the estimates of the
    // three actions are added, since they follow one another.
    if (!HasOwnDurations(changes)) return changes.animationTime;
    return FullTime(changes.removeObjects, changes.removeExecutionOrder, changes.removeObjectAnimationDuration,
                    changes.removeAnimationStartOffset) +
           FullReplaceTime(changes) +
           FullTime(changes.addObjects, changes.addExecutionOrder, changes.addObjectAnimationDuration,
                    changes.addAnimationStartOffset);
}

}  // namespace hearth
