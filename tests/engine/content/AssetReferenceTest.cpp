/*
 * Checks that a reference to a template loads it without blocking: the answer comes when a frame
 * runs, and a listener added after that is told at once. Asking for Load again gives the state of
 * the same load, until Release makes the reference invalid.
 */
#include "engine/content/AssetReference.h"

#include <gtest/gtest.h>

#include "engine/content/Templates.h"
#include "tests/engine/frame/TestEngine.h"

namespace hearth {

TEST(AssetReference, AnswersInALaterFrameAndToLateListeners) {
    TestEngine engine;
    Mistakes mistakes;
    Templates::Get().Read("room", "<Object name='Room'/>", mistakes);
    AssetReference room("room"), nothing("../room");
    std::vector<std::string> heard;
    const auto tell = [&](const char* who) {
        // Success is tested first because Result throws for a load that failed.
        return [&heard, who](const LoadOperation<Ref<SceneObject>>& load) {
            heard.push_back(who + std::string(load.HasSucceeded() ? " has " + load.Result()->Name() : " failed"));
        };
    };
    room.Load().OnDone(LoadOperation<Ref<SceneObject>>::Action(tell("first")));
    nothing.Load().OnDone(LoadOperation<Ref<SceneObject>>::Action(tell("second")));
    EXPECT_FALSE(room.Load().IsDone());
    // Result also throws while the load is still under way.
    EXPECT_THROW(room.Load().Result(), Error);
    EXPECT_TRUE(heard.empty());

    engine.engine.RunFrame(0.1);
    // No frame runs between this and the check, so the late listener must be called immediately.
    room.Load().OnDone(LoadOperation<Ref<SceneObject>>::Action(tell("late")));
    EXPECT_EQ(heard, (std::vector<std::string>{"first has Room", "second failed", "late has Room"}));
    try {
        nothing.Load().Result();
        ADD_FAILURE() << "a failed load gives its error";
    } catch (const LoadError& error) {
        EXPECT_EQ(error.Source(), "../room");
    }

    EXPECT_TRUE(room.IsValid());
    room.Release();
    EXPECT_FALSE(room.IsValid());
}

}  // namespace hearth
