/*
 * Checks how QuestTimeline turns a description of changes into steps with start times, without
 * playing them. TextOf writes a timeline as one line of text, so each case can state the steps it
 * expects and where they end. Each case also gives the result of FullAnimationDuration, which is
 * reckoned from the same changes but need not equal that end. The first test covers removing and
 * adding, the second replacing.
 */
#include "quests/scene/QuestTimeline.h"

#include <gtest/gtest.h>

#include "engine/base/Text.h"
#include "engine/record/Enum.h"
#include "tests/engine/frame/TestEngine.h"

namespace hearth {
namespace {

using Animation = QuestObjectAnimation;

// "0.5 +A Fade 1": after half a second A comes, within a second. "^A 5" lifts it, "_A" lowers it again.
std::string TextOf(const QuestTimeline& line) {
    std::string text;
    for (const QuestStep& step : line.steps) {
        // A step such as the sound may have no target, and its name is then empty.
        const std::string name = step.target ? step.target->Name() : "";
        text += ToText(step.at) + ' ';
        switch (step.kind) {
            case QuestStep::Kind::Animate:
                text += (step.shows ? '+' : '-') + name + ' ' + std::string(EnumName(step.animation)) + ' ' +
                        ToText(step.seconds);
                break;
            case QuestStep::Kind::Lift:
                text += '^' + name + ' ' + std::to_string(step.order);
                break;
            case QuestStep::Kind::LowerAgain:
                text += '_' + name;
                break;
            case QuestStep::Kind::StartSound:
                text += "sound";
                break;
        }
        text += ", ";
    }
    return text + "end " + ToText(line.seconds);
}

struct QuestTimelineTest : testing::Test {
    // Things are needed only for their names, which TextOf puts into the text.
    static Ref<SceneObject> Make(const char* name) { return &Scene::Get().Make(name); }

    TestEngine test;
    // Declared after the engine so that they are made after it.
    Ref<SceneObject> a = Make("A"), b = Make("B"), c = Make("C"), d = Make("D");
};

TEST_F(QuestTimelineTest, TakesThingsAwayAndBringsOthers) {
    struct Case {
        QuestChanges changes;
        const char* steps;
        // Differs from the end of the steps where things have durations of their own or go at
        // once. In the third case the steps end at 3.5, but this counts 3 common durations of 1
        // and 2 pauses of 0.5, which is 4. Where no common duration is set it is 2.
        float fullDuration;
    };
    // In the second case removals of 1 second with pauses of 0.5 start at 0, 1.5 and 3 and end at
    // 4. In the last one the broken thing fades from 0 beside the others and takes no time of its
    // own, and adding comes before removing because the order says so.
    const Case cases[] = {
        // Nothing is said of durations: two seconds for each.
        {{.removeObjects = {{.target = a}}, .addObjects = {{.target = b, .animation = Animation::Scale}}},
         "0 -A Fade 2, 2 +B Scale 2, end 4",
         2},
        {{.animationTime = 0,
          .removeObjects = {{.target = a}, {.target = b}, {.target = c}},
          .removeObjectAnimationDuration = 1,
          .removeAnimationStartOffset = 0.5f},
         "0 -A Fade 1, 1.5 -B Fade 1, 3 -C Fade 1, end 4",
         4},
        // Own durations; what goes at once keeps nobody waiting, not even for the pause.
        {{.removeObjects = {{.target = a, .duration = 3},
                            {.target = b, .animation = Animation::Instant},
                            {.target = c, .duration = 0}},
          .removeObjectAnimationDuration = 1,
          .removeAnimationStartOffset = 0.5f},
         "0 -A Fade 3, 3.5 -B Instant 1, 3.5 -C Fade 0, end 3.5",
         4},
        {{.removeExecutionOrder = ExecutionOrder::SameTime,
          .removeObjects = {{.target = a, .duration = 3}, {.target = b}},
          .removeObjectAnimationDuration = 1},
         "0 -A Fade 3, 0 -B Fade 1, end 3",
         1},
        {{.addExecutionOrder = ExecutionOrder::SameTime,
          .addObjects = {{.target = a, .animation = Animation::Instant},
                         {.target = b, .animation = Animation::Instant}},
          .addObjectAnimationDuration = 1},
         "0 +A Instant 1, 0 +B Instant 1, end 0",
         1},
        // Without an animation it is there from the beginning, and yet given its time.
        {{.removeObjects = {{.target = a, .animation = Animation::None}},
          .addObjects = {{.target = b, .animation = Animation::None}}},
         "0 -A None 2, 2 +B Instant 2, end 4",
         2},
        // Lifted while they come. Whoever keeps nobody waiting stays there.
        {{.addObjects = {{.target = a, .orderInLayer = 5, .setOrder = true},
                         {.target = b, .animation = Animation::Instant, .orderInLayer = 6, .setOrder = true}},
          .addObjectAnimationDuration = 1},
         "0 ^A 5, 0 +A Fade 1, 1 _A, 1 ^B 6, 1 +B Instant 1, end 1",
         2},
        {{.brokenObjects = {c},
          .removeObjects = {{.target = a}},
          .addObjects = {{.target = b}},
          .questObjectsActionsOrder = {QuestObjectAction::Add, QuestObjectAction::Remove},
          .playSound = true},
         "0 -C Fade 2, 0 +B Fade 2, 2 sound, 2 -A Fade 2, end 4",
         2},
    };
    for (const Case& test : cases) {
        EXPECT_EQ(test.steps, TextOf(QuestTimeline::Of(test.changes)));
        EXPECT_FLOAT_EQ(test.fullDuration, FullAnimationDuration(test.changes));
    }
}

TEST_F(QuestTimelineTest, ReplacesThings) {
    // Old and new overlap here: A shakes, then B grows while A fades beneath it.
    const QuestReplaceInfo grows{.target = a, .replacement = b, .placeAnimation = Animation::Scale};
    // By default the fades follow each other: D comes first and C goes only after that, so each
    // gets half of the time for placing.
    const QuestReplaceInfo fades{
        .target = c, .removeAnimation = Animation::None, .replacement = d, .placeAnimation = Animation::Fade};
    QuestReplaceInfo together = fades, own = grows, atOnce = grows, moves = grows;
    together.fadeOrder = FadeOrder::Parallel;
    // With a removal time of its own, the placing no longer takes its share of the common duration
    // and gets 0.
    own.removeDuration = 1;
    atOnce.removeAnimation = atOnce.placeAnimation = Animation::Instant;
    moves.placeAnimation = Animation::AnimStaticStart;
    const auto replace = [](std::vector<QuestReplaceInfo> objects, ExecutionOrder order = {}) {
        return QuestChanges{.replaceExecutionOrder = order,
                            .replaceObjects = std::move(objects),
                            .replaceObjectAnimationDuration = 4,
                            .replaceAnimationStartOffset = 0.5f,
                            .replaceObjectAnimationRelation = 0.25f};
    };
    struct Case {
        QuestChanges changes;
        const char* steps;
        // Own durations count here, but going at once doesn't shorten it: atOnce and own give 4 +
        // 0.5 + 1 = 5.5, while their steps end at 1.5.
        float fullDuration;
    };
    // The pause is kept even after a replacement that takes no time, so own starts at 0.5 behind
    // atOnce. AnimStaticStart plays for the whole 3 seconds of placing, while B fades in during
    // the first half and A fades out during the second.
    const Case cases[] = {
        {replace({grows, fades}),
         "0 -A Shake 1, 1 +B Scale 3, 1 -A Fade 3, 4.5 -C None 1, 5.5 +D Fade 1.5, 7 -C Fade 1.5, end 8.5", 8.5f},
        {replace({together}), "0 -C None 1, 1 +D Fade 3, 1 -C Fade 3, end 4", 4},
        {replace({own}), "0 -A Shake 1, 1 +B Scale 0, 1 -A Fade 0, end 1", 1},
        {replace({atOnce, own}),
         "0 -A Instant 0, 0 +B Instant 0, 0.5 -A Shake 1, 1.5 +B Scale 0, 1.5 -A Fade 0, end 1.5", 5.5f},
        {replace({moves}), "0 -A Shake 1, 1 +B AnimStaticStart 3, 1 +B Fade 1.5, 2.5 -A Fade 1.5, end 4", 4},
        // First all go, then all come; two pictures never change together then.
        {replace({grows, together}, ExecutionOrder::SameTime),
         "0 -A Shake 1, 0 -C None 1, 1 +B Scale 3, 1 -A Fade 3, 1 +D Fade 1.5, 2.5 -C Fade 1.5, end 4", 4},
        {replace({atOnce}, ExecutionOrder::SameTime), "0 -A Instant 0, 0 +B Instant 0, end 0", 4},
    };
    for (const Case& test : cases) {
        EXPECT_EQ(test.steps, TextOf(QuestTimeline::Of(test.changes)));
        EXPECT_FLOAT_EQ(test.fullDuration, FullAnimationDuration(test.changes));
    }
}

}  // namespace
}  // namespace hearth
