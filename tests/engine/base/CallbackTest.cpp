/*
 * Checks the references, callbacks and events that let code talk to objects which may die first. A
 * Tracked object goes through two steps, retired and then destroyed, and the tests look at what a
 * Ref, a Callback or an Event still does after each. Thing serves as the object and as the
 * listener, counting its calls.
 */
#include "engine/base/Callback.h"

#include <gtest/gtest.h>

#include <string>

#include "engine/base/Error.h"
#include "engine/base/Event.h"

namespace hearth {
namespace {

struct Thing : Tracked {
    using Tracked::Retire;
    // Both methods add to the same count, so it tells how many calls came, not which method took
    // them.
    int calls = 0;
    void Hear(int) { ++calls; }
    void HearToo(int) { ++calls; }
};

TEST(Ref, TestsFalseOnceDestructionIsAskedForAndNeverMeansAnotherObject) {
    auto thing = std::make_unique<Thing>();
    const Ref<Thing> ref = thing.get();
    EXPECT_EQ(ref->calls, 0);
    thing->Retire();
    EXPECT_FALSE(ref);
    EXPECT_THROW(ref->calls++, NullReferenceError);
    thing = nullptr;
    Thing next;  // takes the freed place
    EXPECT_FALSE(ref);
    EXPECT_TRUE(Ref<Thing>(&next));
    EXPECT_EQ(ref, Ref<Thing>());
}

TEST(Callback, KnowsItsOwnerAndItsOperation) {
    auto thing = std::make_unique<Thing>();
    Thing other;
    // Two callbacks are equal when both the owner and the method are the same.
    const Callback<void(int)> hear{thing.get(), &Thing::Hear};
    EXPECT_EQ(hear, (Callback<void(int)>{thing.get(), &Thing::Hear}));
    EXPECT_FALSE(hear == (Callback<void(int)>{thing.get(), &Thing::HearToo}));
    EXPECT_FALSE(hear == (Callback<void(int)>{&other, &Thing::Hear}));

    int count = 0;
    const Callback<void(int)> owned{thing.get(), [&count](int) { ++count; }};
    thing->Retire();
    // Once the owner is retired, CallIfAlive does nothing, while a plain call still runs. When the
    // owner is destroyed, the plain call does nothing either.
    owned.CallIfAlive(1);
    EXPECT_EQ(count, 0);
    owned(1);
    EXPECT_EQ(count, 1);
    thing = nullptr;
    owned(1);
    EXPECT_EQ(count, 1);
}

TEST(Event, CallsTheListThatStoodWhenTheRaiseBegan) {
    Event<int> event;
    std::string heard;
    const Callback<void(int)> late{[&heard](int) { heard += "late "; }};
    const Callback<void(int)> last{[&heard](int) { heard += "last "; }};
    event.Add([&](int) {
        heard += "first ";
        // Changes made during a raise count from the next one on: last is still called although it
        // has been removed, and late has to wait.
        event.Add(late);
        event.Remove(last);
    });
    event.Add(last);
    event.Raise(1);
    EXPECT_EQ(heard, "first last ");
    heard.clear();
    event.Raise(1);
    EXPECT_EQ(heard, "first late ");
}

TEST(Event, KeepsAListenerThatWasAddedTwiceAndForgetsTheDead) {
    Event<int> event;
    Thing thing;
    {
        Thing gone;
        event.Add(&gone, &Thing::Hear);
    }
    event.Add(&thing, &Thing::Hear);
    event.Add(&thing, &Thing::Hear);
    // An equal listener is there already, so AddOnce adds nothing and the raise makes 2 calls, not
    // 3.
    event.AddOnce(&thing, &Thing::Hear);
    event.Raise(1);
    EXPECT_EQ(thing.calls, 2);
    // Takes away only one of the two, so the next raise brings the count from 2 to 3.
    event.Remove(&thing, &Thing::Hear);
    event.Raise(1);
    EXPECT_EQ(thing.calls, 3);
}

TEST(Event, AnErrorEndsOneListenersCallUnlessTheRaiserWantsToKnow) {
    Event<> event;
    int calls = 0;
    event.Add([] { throw Error("no"); });
    event.Add([&calls] { ++calls; });
    event.Raise();
    EXPECT_EQ(calls, 1);
    // The strict raise lets the error out at the first listener, so the second is not reached and
    // the count stays at 1.
    EXPECT_THROW(event.RaiseStrict(), Error);
    EXPECT_EQ(calls, 1);
}

}  // namespace
}  // namespace hearth
