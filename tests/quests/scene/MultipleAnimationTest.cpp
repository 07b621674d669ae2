/*
 * Checks that MultipleAnimation plays one of its steps at each start, tells the length of the step
 * that comes next, and can take all of them back. The layout names its steps in order in
 * animationObjects, and each step switches on one thing that is hidden at first. The test starts
 * the animation once more than there are steps, then resets it and hands it a quest id.
 */
#include "quests/scene/MultipleAnimation.h"

#include <gtest/gtest.h>

#include "engine/content/Instantiate.h"
#include "engine/content/Templates.h"
#include "tests/engine/frame/TestEngine.h"

namespace hearth {
namespace {

// A fire that is laid, lit and gets its kettle. The second object of the list is no step at all.
TEST(MultipleAnimation, PlaysOneStepAfterAnother) {
    TestEngine test;
    Mistakes mistakes;
    const Ref<SceneObject> layout = Templates::Get().Read("fireplace", R"(
        <MultipleAnimation rect="no" animationObjects="#Lay #Logs #Light #Boil">
            <QuestObjectsReference name="Lay" animationTime="1"><addObjects><it target="#Logs"/></addObjects></QuestObjectsReference>
            <QuestObjectsReference name="Light" animationTime="2"><addObjects><it target="#Fire"/></addObjects></QuestObjectsReference>
            <QuestObjectsReference name="Boil" animationTime="3"><addObjects><it target="#Kettle"/></addObjects></QuestObjectsReference>
            <Object name="Logs" active="no"/><Object name="Fire" active="no"/><Object name="Kettle" active="no"/>
        </MultipleAnimation>)",
                                                          mistakes);
    // Stops here if the layout could not be read, since everything below relies on the objects in
    // it.
    ASSERT_TRUE(mistakes.All().empty());
    SceneObject& fireplace = Instantiate(*layout);
    MultipleAnimation& quest = *fireplace.Get<MultipleAnimation>();
    // One character for each thing, its first letter or a dash: "LF-" means that logs and fire are
    // there and the kettle is not.
    const auto seen = [&] {
        std::string seen;
        for (const char* thing : {"Logs", "Fire", "Kettle"}) seen += fireplace.Find(thing)->IsActive() ? thing[0] : '-';
        return seen;
    };
    int completed = 0;
    // The durations are those of Lay, Light and Boil; Logs is passed over without costing a start.
    // The fourth start finds no step left: it lasts 0 seconds and changes nothing, but still calls
    // back, which makes four calls in all.
    for (const auto& [duration, after] : {std::pair(1.0f, "L--"), {2.0f, "LF-"}, {3.0f, "LFK"}, {0.0f, "LFK"}}) {
        EXPECT_EQ(duration, quest.FullAnimationDuration());
        quest.StartRoutine(quest.StartAnimation([&] { ++completed; }));
        test.engine.RunFor(duration + 0.1);
        EXPECT_EQ(after, seen());
    }
    EXPECT_EQ(4, completed);
    quest.ChangeToNewStateInstant(QuestObjectState::Disabled, true);
    EXPECT_EQ("---", seen());
    // The id is handed on to the steps, so each can be asked for its quest.
    quest.SetQuestId(1007);
    EXPECT_EQ(1007, fireplace.Find("Boil")->Get<IQuestObjectsReference>()->QuestId());
}

}  // namespace
}  // namespace hearth
