/*
 * Runs particle effects through an engine whose time is moved by hand and checks how many
 * particles there are, how old they are and where. Each effect is written as a layout and
 * instantiated, then frames are run and the particles counted against burst plus rate times time.
 * Loops, very long frames, nested effects, particles left in the world and the common limits on
 * their number are covered. Budget and density belong to ParticleSystems and so apply to all
 * effects at once.
 */
#include "engine/draw/ParticleSystem.h"

#include <gtest/gtest.h>

#include "engine/content/Instantiate.h"
#include "engine/content/Templates.h"
#include "tests/engine/frame/TestEngine.h"

namespace hearth {
namespace {

struct ParticleTest : testing::Test {
    // From a layout, as all effects come.
    ParticleSystem& Make(const std::string& xml, SceneObject* parent = nullptr) {
        // Fresh for each call, so a faulty effect is reported once and not again with the next
        // one.
        Mistakes mistakes;
        // Every layout gets its own name, effect1, effect2 and so on, so that none takes the place
        // of an earlier one.
        const std::string name = "effect" + std::to_string(++made);
        const Ref<SceneObject> layout = Templates::Get().Read(name, xml, mistakes);
        for (const Mistakes::Mistake& mistake : mistakes.All()) ADD_FAILURE() << mistake.ToText();
        // The component is looked up on the outermost object, so the XML has to begin with a
        // ParticleSystem.
        return *Instantiate(*layout, parent).Get<ParticleSystem>();
    }

    TestEngine test;
    int made = 0;
};

TEST_F(ParticleTest, AnEffectBeginsFliesAndEnds) {
    ParticleSystem& system = Make(
        "<ParticleSystem burst='3' rate='10' duration='1' delay='0.5' lifetime='0.8' speed='100' spread='0' "
        "direction='0'/>");
    // Nine frames reach 0.45 s, just short of the delay: the effect counts as playing but has sent
    // nothing out.
    test.engine.RunFor(0.45, 0.05);
    EXPECT_TRUE(system.IsPlaying());
    EXPECT_EQ(0u, system.Particles().size());
    test.engine.RunFor(0.25, 0.05);  // 0.2 s after the delay
    // 3 from the burst and 10 * 0.2 = 2 from the rate. The first has flown 0.2 s at 100, which is
    // 20; the fourth was born 0.1 s later and is at 10.
    ASSERT_EQ(5u, system.Particles().size());
    EXPECT_NEAR(20, system.Particles()[0].position.x, 1);
    EXPECT_NEAR(0, system.Particles()[0].position.y, 0.01f);
    EXPECT_NEAR(10, system.Particles()[3].position.x, 1);
    // Now 1.1 s after the delay: the duration of 1 s is over, but the last ones born live until
    // 1.8 s. Alive and playing are therefore different things.
    test.engine.RunFor(0.9, 0.05);
    EXPECT_FALSE(system.IsPlaying());
    EXPECT_TRUE(system.IsAlive());
    test.engine.RunFor(0.8, 0.05);
    EXPECT_FALSE(system.IsAlive());
    system.Play();
    // Played again, the delay counts anew: 0.05 s remain after it, enough for the burst of 3.
    test.engine.RunFor(0.55, 0.05);
    EXPECT_GE(system.Particles().size(), 3u);
}

// However long the frames are.
TEST_F(ParticleTest, RepeatsItsBurstAndKeepsItsRate) {
    // The longest step spans more than three loops of 0.5 s, so one frame has to make up for
    // several bursts.
    for (const double step : {0.013, 0.25, 1.7}) {
        ParticleSystem& burst = Make("<ParticleSystem burst='1' loops='yes' duration='0.5' lifetime='100'/>");
        ParticleSystem& rate = Make("<ParticleSystem rate='7' loops='yes' duration='0.5' lifetime='100'/>");
        test.engine.RunFor(5.1, step);
        // The system's own clock is used, as whole frames need not end exactly at 5.1 s. With a
        // lifetime of 100 nothing dies, so the count is everything ever born.
        const double time = burst.Time();
        EXPECT_NEAR(time / 0.5, static_cast<double>(burst.Particles().size()), 1.01) << step;
        EXPECT_NEAR(time * 7, static_cast<double>(rate.Particles().size()), 1.01) << step;
    }
}

// Smoke over a chimney, in a game that nobody ends.
TEST_F(ParticleTest, KeepsItsRateForDays) {
    // 20 a second that live for 2 s make 40 at any time.
    ParticleSystem& smoke = Make("<ParticleSystem rate='20' loops='yes' lifetime='2'/>");
    for (int day = 0; day < 12; day += 4) {
        // One frame of four days. After twelve days a single precision float moves in steps of
        // 1/16 s, too coarse to add frames of 1/60 s, so time kept that way would stand still.
        test.engine.RunFrame(4 * 86400);
        // Longer than the lifetime, so only particles born in these short frames are counted.
        test.engine.RunFor(3, 1.0 / 60);
        EXPECT_NEAR(static_cast<double>(smoke.Particles().size()), 40, 1) << day;
    }
}

TEST_F(ParticleTest, StopAndClearReachThoseBelowOnlyWhenAsked) {
    ParticleSystem& system = Make(
        "<ParticleSystem rate='100' loops='yes'><ParticleSystem name='Below' rate='100' "
        "loops='yes'/></ParticleSystem>");
    ParticleSystem& below = *system.Object().Find("Below")->Get<ParticleSystem>();
    test.engine.RunFor(0.1, 0.02);
    system.Stop(false);
    system.Clear(false);
    EXPECT_TRUE(below.IsPlaying());
    EXPECT_FALSE(below.Particles().empty());
    // Without an argument Stop and Clear also reach the effects below, as Play does.
    system.Stop();
    system.Clear();
    EXPECT_FALSE(below.IsAlive());
    system.Play();
    EXPECT_TRUE(below.IsPlaying());

    test.engine.RunFor(0.1, 0.02);
    // Switching the object off drops the particles, and switching it on starts the effect from
    // time 0, as reuse from a pool needs.
    system.Object().SetActive(false);
    EXPECT_FALSE(below.IsAlive());
    system.Object().SetActive(true);  // out of its pool again
    EXPECT_TRUE(below.IsPlaying());
    EXPECT_EQ(0, below.Time());
}

TEST_F(ParticleTest, LiveParticlesCanBeCarriedOver) {
    // The speed is a range, so two effects of the same layout differ until the particles are
    // handed over.
    const char* glow = "<ParticleSystem rate='20' loops='yes' lifetime='2' speed='10,50'/>";
    ParticleSystem &from = Make(glow), &to = Make(glow);
    test.engine.RunFor(1.3, 0.02);
    to.Clear();
    to.SetParticles(from.Particles());
    ASSERT_FALSE(to.Particles().empty());
    EXPECT_EQ(from.Particles()[3].position, to.Particles()[3].position);
    const float time = to.Time();
    // Only this one moves on, so the other still shows the state before. The oldest is about 1.3 s
    // of its 2 s old, so none dies and index 3 stays the same particle.
    to.Simulate(0.05f);
    EXPECT_FLOAT_EQ(time + 0.05f, to.Time());
    EXPECT_NEAR(from.Particles()[3].age + 0.05f, to.Particles()[3].age, 1e-4);
}

TEST_F(ParticleTest, WhatStaysInTheWorldIsLeftBehind) {
    SceneObject& canvas = Scene::Get().MakeRect("Canvas");
    canvas.GetTransform().SetLocalScale(2);
    ParticleSystem& smoke =
        Make("<ParticleSystem rate='50' loops='yes' lifetime='9' width='10' staysInWorld='yes'/>", &canvas);
    smoke.GetTransform().SetPosition({100, 0});
    // Begins anew after the move, so that the first five are born at 100.
    smoke.Stop();
    smoke.Play();
    test.engine.RunFrame(0.1);
    smoke.GetTransform().SetPosition({200, 0});
    test.engine.RunFrame(0.1);
    // 50 a second give 5 in each frame of 0.1 s.
    ASSERT_EQ(10u, smoke.Particles().size());
    EXPECT_EQ((Vector2{100, 0}), smoke.Particles()[2].position);
    for (std::size_t i = 5; i < 10; ++i)  // in a row along the way, not in a heap
        EXPECT_NEAR(100 + 20 * static_cast<float>(i - 4), smoke.Particles()[i].position.x, 21);
    EXPECT_GT(smoke.Particles()[8].position.x, smoke.Particles()[6].position.x + 20);
    // The canvas is scaled by 2, so a width of 10 becomes 20 in the world.
    EXPECT_EQ(20, smoke.Particles()[0].width);
}

TEST_F(ParticleTest, ASlowMachineGetsFewer) {
    ParticleSystems::Get().SetBudget(30);
    ParticleSystem &first = Make("<ParticleSystem burst='20' lifetime='1'/>"),
                   &second = Make("<ParticleSystem burst='20' lifetime='1'/>");
    test.engine.RunFrame(0.02);
    // Both bursts want 20 each, but the budget of 30 holds for them together.
    EXPECT_EQ(30u, first.Particles().size() + second.Particles().size());
    ParticleSystems::Get().SetDensity(0.5f);
    // Their particles would otherwise still take up the budget.
    second.Clear();
    first.Clear();
    test.engine.RunFrame(0.02);
    ParticleSystem& sparse = Make("<ParticleSystem burst='10' rate='20' duration='1' lifetime='5'/>");
    test.engine.RunFor(1.1, 0.02);
    // A burst of 10 and 20 over one second would be 30; a density of 0.5 leaves 15.
    EXPECT_NEAR(15, static_cast<double>(sparse.Particles().size()), 1);
}

}  // namespace
}  // namespace hearth
