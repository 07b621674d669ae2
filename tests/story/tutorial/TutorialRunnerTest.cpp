#include "story/tutorial/rules/TutorialRunner.h"

#include <gtest/gtest.h>

#include "ScriptedCommand.h"
#include "engine/base/Text.h"

namespace hearth {
namespace {

// A script in words: "0 1 2+" is a stage of group 0, subgroup 1 and order 2 that can start. "-" can't yet, "x" is done,
// "s" was skipped, "!" can start, but its subgroup may not run. The first one is number 1.
struct Lesson {
    explicit Lesson(std::string_view text) {
        std::vector<TutorialStage> stages;
        TutorialScript::Conditions conditions;
        for (const std::string_view word : Split(text, ',')) {
            const std::vector<std::string_view> numbers = Split(Trim(word).substr(0, Trim(word).size() - 1), ' ');
            const char state = word.back();
            TutorialStage& stage = stages.emplace_back();
            stage.id = static_cast<int>(stages.size());
            stage.group = ParseInt(numbers[0]).value(), stage.subgroup = ParseInt(numbers[1]).value();
            stage.order = ParseInt(numbers[2]).value();
            stage.Completed = state == 'x', stage.Skipped = state == 's';
            auto main = std::make_unique<ScriptedCommand>(heard);
            main->canStart = state != '-';
            commands.push_back(main.get());
            stage.commands.push_back(std::move(main));
            if (state == '!') conditions[stage.subgroup] = [] { return false; };
        }
        runner.StartScript(std::make_unique<TutorialScript>(std::move(stages), std::move(conditions)), {});
    }
    std::string Step() {
        runner.Step();
        return runner.DebugText();
    }

    std::string heard;
    std::vector<ScriptedCommand*> commands;  // the main ones
    TutorialRunner runner{0, false};
};

TEST(TutorialRunner, FindsTheStageThatSuitsTheMoment) {
    for (const auto& [script, found] : {
             std::pair{"0 0 0+, 0 0 1+, 0 0 2-", "2: Ready"},  // the furthest that can start
             {"0 0 0+, 0 0 1x, 0 0 2-", "empty: Waiting"},     // what leads up to a done one is known
             {"0 0 0+, 0 0 1s", "empty: Waiting"},             //
             {"0 0 1-, 0 0 1+", "empty: Waiting"},             // of two as far the first one counts
             {"0 0 0-, 0 1 0-, 1 2 0+", "3: Ready"},           // others needn't wait
             {"1 0 0+, 0 1 0+", "2: Ready"},                   // groups by their numbers
             {"0 7 0+, 0 1 0+", "1: Ready"},                   // subgroups as they are written
             {"0 0 0!, 0 1 0-", "empty: Waiting"},             // one that may not run
             {"0 0 0!, 0 1 0x, 0 2 0s", "empty: NotExist"},    // is over for now
             {"0 0 0x", "empty: NotExist"},                    //
         })
        EXPECT_EQ(Lesson(script).Step(), found) << script;
}

TEST(TutorialRunner, ShowsAndHidesWhatIsReadyOrNot) {
    // The answers of a hint, two in each frame and one before the first; then what becomes of it.
    for (const auto& [ready, heard] : {
             std::pair{"1 11 11", "prepare begin "},
             {"0 00 11", "prepare pause begin "},
             {"1 00 00 11", "prepare begin pause begin "},
             {"1 11 01 11", "prepare begin pause begin "},  // one no: it begins anew at once
         }) {
        Lesson lesson("0 0 0+");
        std::string ofHint;
        auto hint = std::make_unique<ScriptedCommand>(ofHint);
        hint->ready = Replace(ready, " ", "");
        const_cast<TutorialStage&>(lesson.runner.Script()->Stages()[0]).commands.push_back(std::move(hint));
        for (int frame = 0; frame < 4; ++frame) lesson.Step();
        EXPECT_EQ(ofHint, heard) << ready;
    }
}

TEST(TutorialRunner, EndsAStageAsThePlayerLeavesIt) {
    const auto isDone = [](const Lesson& lesson, std::size_t ix) {
        return lesson.runner.Script()->Stages()[ix].Completed;
    };
    Lesson done("0 0 0+, 0 1 0+");
    done.Step();
    done.commands[0]->isCompleted = true;
    EXPECT_EQ(done.Step(), "empty: Ready");
    EXPECT_EQ(done.heard, "prepare begin end ");
    EXPECT_EQ(done.Step(), "2: Ready");

    // By what was done the stage can't start any more.
    Lesson gone("0 0 0+, 0 1 0-");
    gone.Step();
    gone.commands[0]->isCompleted = true, gone.commands[0]->canStart = false;
    EXPECT_EQ(gone.Step(), "empty: Waiting");
    EXPECT_EQ(gone.heard, "prepare begin end ");
    EXPECT_TRUE(isDone(gone, 0));
    EXPECT_EQ(gone.runner.LastStageId(), 1);

    // Another one suits better: this one can come again.
    Lesson left("0 0 0+, 0 0 1-");
    left.Step();
    left.commands[1]->canStart = true;
    EXPECT_EQ(left.Step(), "2: Ready");
    EXPECT_EQ(left.heard, "prepare begin pause prepare begin ");
    EXPECT_FALSE(isDone(left, 0));

    // By whoever builds lessons.
    Lesson reset("0 0 0+");
    reset.Step();
    reset.runner.Step(true);
    reset.Step();
    EXPECT_EQ(reset.heard, "prepare begin end prepare begin ");

    // It is known before anything is shown.
    Lesson known("0 0 0+");
    known.commands[0]->isCompleted = true;
    known.Step();
    EXPECT_EQ(known.heard, "end ");
}

TEST(TutorialRunner, SkipsTheWholeSubgroup) {
    Lesson lesson("0 0 0+, 0 0 1-, 0 0 2-, 0 1 0+");
    lesson.Step();
    lesson.runner.Skip(1);
    EXPECT_EQ(lesson.Step(), "4: Ready");
    for (const TutorialStage& stage : lesson.runner.Script()->Stages()) EXPECT_EQ(stage.Skipped, stage.id < 4);
}

}  // namespace
}  // namespace hearth
