/*
 * Ticks small behaviour trees and compares which leaves were asked, and in what order, with how
 * the whole ended. The fixture's Leaf plays back a fixed script of endings and writes its letter
 * into the shared text told, to which Ticks adds the result of each tick. Time moves only through
 * context.Time, one second for each Tick, unless a test adds a pause itself. Nodes keep their
 * place between ticks, so each case builds fresh ones.
 */
#include <gtest/gtest.h>

#include <set>

#include "engine/content/Instantiate.h"
#include "engine/content/Templates.h"
#include "location/behaviour/BranchNodes.h"
#include "location/behaviour/LeafNodes.h"
#include "location/people/CharacterBehaviour.h"
#include "tests/engine/frame/TestEngine.h"

namespace hearth {
namespace {

// Somebody to whom trees belong that are told how their leaves end.
struct BehaviourTreeTest : testing::Test {
    // "RS" runs in its first tick and succeeds in the second one; then it begins anew.
    struct Leaf final : BehaviourNode {
        // Only a reference to told is kept, so that all leaves write into the one text of the
        // fixture, which outlives the trees built in the tests.
        Leaf(std::string name, std::string ends, std::string& told)
            : BehaviourNode(std::move(name)), ends(std::move(ends)), told(told) {}
        NodeState GoOn(CharacterBehaviour&, const BehaviourContext&) override {
            told += Name;
            // The script starts over at its end: with "RS" the calls 0, 1 and 2 read R, S and R.
            // It must not be empty, because its size is the divisor.
            const char end = ends[next++ % ends.size()];
            return end == 'S' ? NodeState::Success : end == 'F' ? NodeState::Fail : NodeState::Running;
        }
        std::string ends;
        std::string& told;
        std::size_t next = 0;
    };

    // The name comes from the number of leaves made so far, so the first is "a" and the second
    // "b".
    BehaviourNode::List Leaves(const std::vector<std::string>& ends) {
        BehaviourNode::List leaves;
        for (const std::string& each : ends)
            leaves.push_back(
                std::make_shared<Leaf>(std::string(1, static_cast<char>('a' + leaves.size())), each, told));
        return leaves;
    }
    NodeState Tick(BehaviourNode& node) {
        // The clock moves before the tick, so a node never sees the same time twice in a row.
        context.Time += 1;
        return node.Tick(katy, context);
    }
    // What was ticked, and how each tick of the whole ended: "abR bS ".
    std::string Ticks(BehaviourNode& node, int count) {
        told.clear();
        for (int i = 0; i < count; ++i) {
            // The value of NodeState picks the letter, which relies on Success, Fail and Running
            // being 0, 1 and 2. Capitals keep the results apart from the small letters of the
            // leaves.
            told += "SFR"[static_cast<int>(Tick(node))];
            told += ' ';
        }
        return told;
    }

    // Members are initialised in the order they are declared, so the engine is there before katy
    // is made from her template.
    TestEngine engine;
    CharacterBehaviour& katy = *Instantiate(*Templates::Get().Find("katy")).Get<CharacterBehaviour>();
    BehaviourContext context;
    std::string told;
};

// In the second case the sequence asks a and b, and b is running: "abR". The next tick goes on
// with b without asking a again, then asks c: "bcS"; the third begins anew. With no children a
// sequence succeeds and a selector fails.
TEST_F(BehaviourTreeTest, ChildrenFollowEachOther) {
    const struct {
        std::vector<std::string> children;
        const char *asSequence, *asSelector;
    } cases[] = {
        {{}, "S S S ", "F F F "},
        {{"S", "RS", "S"}, "abR bcS abR ", "aS aS aS "},
        {{"F", "RS", "S"}, "aF aF aF ", "abR bS abR "},
        {{"F", "RF"}, "aF aF aF ", "abR bF abR "},
        {{"S", "RF"}, "abR bF abR ", "aS aS aS "},
    };
    for (const auto& [children, asSequence, asSelector] : cases) {
        SequenceNode sequence("", Leaves(children));
        EXPECT_EQ(Ticks(sequence, 3), asSequence);
        SelectorNode selector("", Leaves(children));
        EXPECT_EQ(Ticks(selector, 3), asSelector);
    }
}

TEST_F(BehaviourTreeTest, ByChanceEachHasATurnBeforeAnyComesAgain) {
    RandomSelectorNode random("", Leaves({"RS", "S", "S"}));
    int next = 0;
    for (int round = 0; round < 3000; ++round) {
        // A round takes four ticks, since leaf a needs two and the others one each.
        told.clear();
        while (told.size() < 4) Tick(random);
        EXPECT_EQ(std::set(told.begin(), told.end()).size(), 3u) << told;
        told.erase(told.find("aa"), 1);  // it isn't drawn again while it is running
        // Counts the rounds in which the second leaf follows the first in the circle a, b, c, a.
        // After a, a draw of a or b gives b and only c gives c, so that is two of three rounds,
        // 2000 of 3000. An even choice between the two left would give about 1500.
        next += (told[0] - 'a' + 1) % 3 == told[1] - 'a';
    }
    EXPECT_NEAR(next, 2000, 100) << "whoever was drawn already gives the turn to the next one";
}

TEST_F(BehaviourTreeTest, ByChanceWhoFailsIsNotAskedForEver) {
    RandomSelectorNode nobody("", {}), nothing("", Leaves({"F", "F", "F"})), one("", Leaves({"F", "RS", "F"}));
    EXPECT_EQ(Ticks(nobody, 2), "F F ");
    for (int i = 0; i < 20; ++i) {
        told.clear();
        EXPECT_EQ(Tick(nothing), NodeState::Fail);
        // One tick may ask several leaves after failures, but none of them twice.
        EXPECT_EQ(std::set(told.begin(), told.end()).size(), told.size()) << told;
    }
    int done = 0;
    // Leaf b needs two ticks for each success, so 60 ticks allow 30 at most. Half of that must be
    // reached even though the other two always fail.
    for (int i = 0; i < 60; ++i) done += Tick(one) == NodeState::Success;
    EXPECT_GE(done, 15);
}

TEST_F(BehaviourTreeTest, WhatWasInterruptedGoesOnUnlessItsTimeIsOver) {
    const auto wait = std::make_shared<RandomWaitNode>("Wait", Range(6, 8));
    SequenceNode all("", {wait, std::make_shared<ActionNode>("", [this] { told += "done"; })});
    std::set<std::string> names;
    for (int i = 0; i < 20; ++i) {
        EXPECT_EQ(Tick(all), NodeState::Running);
        names.insert(wait->Name);
        // The node writes the seconds it has drawn behind "Wait ", so the text from the sixth
        // character on is the number.
        const double seconds = std::stod(wait->Name.substr(5)), begun = context.Time;
        EXPECT_TRUE(seconds >= 6 && seconds <= 8) << wait->Name;
        all.Abort();
        EXPECT_EQ(wait->State, NodeState::Fail);
        context.Time += i % 10;
        all.Resume();
        while (Tick(all) == NodeState::Running) {
        }
        // The pause counts as waiting. With 7.2 seconds and a pause of 3, the end comes at the
        // tick after 8 seconds; with a pause of 9 the first tick after it, at 10, is already too
        // late to wait. Ticks come at whole seconds, hence the tolerance of 1.
        EXPECT_NEAR(context.Time - begun, std::max(seconds, i % 10 + 1.0), 1);
        // Empties the text for the next round and makes sure that the action ran exactly once.
        EXPECT_EQ(std::exchange(told, ""), "done");
    }
    EXPECT_GT(names.size(), 10u);
}

}  // namespace
}  // namespace hearth
