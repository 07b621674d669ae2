/*
 * Measures what a frame costs in a made-up isometric world and in the game's own home, and what
 * sorting costs alone. Home builds the made-up world and lets it settle before the timing begins;
 * its Run then moves the walkers, advances the engine and paints into a painter that draws
 * nothing. The benchmarks of the lived-in home run the engine or tick behaviour directly, without
 * painting. Allocations are told as the difference of one running counter, so its starting value
 * must be read after the preparations.
 */
#include <benchmark/benchmark.h>

#include "bench/Allocations.h"
#include "engine/animation/Animator.h"
#include "engine/content/Instantiate.h"
#include "engine/content/Templates.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Screen.h"
#include "engine/frame/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Image.h"
#include "engine/world/IsoObject.h"
#include "engine/world/IsoWorld.h"
#include "engine/world/WorldCamera.h"
#include "location/people/IsoAnimationController.h"
#include "location/walking/GridSurfacesSystem.h"
#include "tests/location/people/LivedInHome.h"

// A home with 500 things and 20 people, each of 14 parts, who walk among them. All of it is in view.
namespace hearth {
namespace {

// Counts how often the texture changes between one call and the next: a, a, b, a makes three.
// Textures are only compared by address, and clips don't count as changes.
struct SilentPainter final : Painter {
    void Triangles(const Texture* texture, std::span<const Vertex>, std::span<const int>, Blend) override {
        if (texture != last) ++changes;
        last = texture;
    }
    void PushClip(const Box&) override {}
    void PopClip() override {}
    float Fineness() const override { return 1; }

    const Texture* last = nullptr;
    int changes = 0;
};

struct Home {
    Engine engine;
    Renderer renderer{64, 64};
    SilentPainter painter;
    std::vector<IsoObject*> walkers;
    SceneObject* switched = nullptr;
    int frame = 0;

    explicit Home(bool isInhabited) {
        SceneObject& camera = Scene::Get().Make("Home");
        camera.Add<WorldCamera>().ZoomTo(2000, 0);
        SceneObject& world = Scene::Get().Make("World", &camera);
        world.Add<IsoWorld>();
        world.Add<GridSurfacesSystem>();
        const char* sprites[] = {"chair", "stool", "crate", "weeds_1", "flower_rose"};
        for (int i = 0; i < 500; ++i) {
            SceneObject& thing = Scene::Get().MakeRect("Thing", &world);
            Image& image = thing.Add<Image>();
            image.SetSprite(sprites[i % 5]);
            image.SetNativeSize();
            // Twenty rows of 25, two units apart: thing 37 is in column 12 of row 1 and stands at
            // 4, -8. The division of i by 25 must stay one of whole numbers, or the rows would
            // slant.
            thing.Add<IsoObject>().SetCorner({i % 25 * 2.0f - 20, i / 25 * 2.0f - 10, 0});
        }
        switched = &Scene::Get().Make("Switched", &world);
        for (int i = 0; i < (isInhabited ? 20 : 0); ++i) {
            SceneObject& person = Instantiate(*Templates::Get().Find("person"), &world);
            person.GetBelow<Animator>()->SetNumber("Speed", 3.5f);
            walkers.push_back(person.Get<IsoObject>().Get());
        }
        // Almost a second of game time, so that the work of the first frames stays out of the
        // measurement.
        for (int i = 0; i < 60; ++i) Run();
    }

    void Run() {
        ++frame;
        // Walkers go from -20 to about 26 in 800 frames and then jump back to the start. Their
        // lines have odd numbers, from -11 to 27, while the things stand on even ones, so they
        // pass between the rows. A step of 0.058 in 0.016 seconds is about 3.6 units a second,
        // close to the speed the animator is given.
        for (std::size_t i = 0; i < walkers.size(); ++i)
            walkers[i]->SetCorner({static_cast<float>(frame % 800) * 0.058f - 20, static_cast<float>(i) * 2 - 11, 0});
        engine.RunFrame(0.016);
        // The count is for this frame alone. If the last texture were kept, a frame that begins
        // with the one the previous frame ended with would count one too few.
        painter.last = nullptr;
        painter.changes = 0;
        Screen::Get().Paint(painter);
    }
};

void WorldWithWalkers(benchmark::State& state) {
    Home home(true);
    const std::size_t before = allocations;
    for (auto _ : state) home.Run();
    // The sum over all iterations, not the number for one frame; the textures are those of the
    // last frame.
    state.counters["allocations"] = static_cast<double>(allocations - before);
    state.counters["textures"] = home.painter.changes;
}
BENCHMARK(WorldWithWalkers)->Unit(benchmark::kMicrosecond);

void WorldAtRest(benchmark::State& state) {
    Home home(false);
    const std::size_t before = allocations;
    for (auto _ : state) home.Run();
    state.counters["allocations"] = static_cast<double>(allocations - before);
}
BENCHMARK(WorldAtRest)->Unit(benchmark::kMicrosecond);

void WorldAfterOneSwitch(benchmark::State& state) {
    Home home(false);
    for (auto _ : state) {
        // The object is empty and changes state before each frame, so the difference from
        // WorldAtRest is what the switch itself sets off.
        home.switched->SetActive(!home.switched->IsSelfActive());
        home.Run();
    }
}
BENCHMARK(WorldAfterOneSwitch)->Unit(benchmark::kMicrosecond);

// The home of the game while four live in it, without its pictures.
void HomeLivedIn(benchmark::State& state) {
    LivedInHome home;
    home.BringToLife();
    const std::size_t before = allocations;
    for (auto _ : state) home.engine.RunFrame(0.016);
    state.counters["allocations"] = static_cast<double>(allocations - before) / static_cast<double>(state.iterations());
}
BENCHMARK(HomeLivedIn)->Unit(benchmark::kMicrosecond);

// Whoever can do nothing tries again each frame: the parrot may not walk, and the corgi finds no room open.
void HomeOfThoseWhoCanDoNothing(benchmark::State& state) {
    const std::string nothing = "<availableCharacterAnimations/></Part>";
    LivedInHome home("<Part name='Parrot'>" + nothing + "<Part name='Corgi'>" + nothing);
    home.BringToLife();
    CharacterBehaviour &parrot = home.Get(CharacterId::Parrot), &corgi = home.Get(CharacterId::Corgi);
    // Ticks the behaviour tree without an engine frame, so that nothing else in the home adds
    // allocations.
    const auto tryAgain = [&](CharacterBehaviour& who) { return who.GetRoot()->Tick(who, {.IsActive = true}); };
    std::size_t before = allocations, failures = 0;
    // The parrot's thousand tries are only counted; the benchmark's time is the corgi's alone.
    for (int i = 0; i < 1000; ++i) failures += tryAgain(parrot) == NodeState::Fail;
    state.counters["parrot"] = static_cast<double>(allocations - before);
    home.profile.completedQuestIds.clear();
    home.Run(60);  // until it has ended its walk
    // Read anew, or the parrot's tries and the sixty frames would be charged to the corgi.
    before = allocations;
    for (auto _ : state) failures += tryAgain(corgi) == NodeState::Fail;
    state.counters["corgi"] = static_cast<double>(allocations - before);
    // Tries less failures: 1000 for the parrot and 5000 iterations with 6000 failures give 0.
    // Anything above that means somebody found something to do, and the numbers no longer describe
    // idle tries.
    state.counters["successes"] = static_cast<double>(1000 + state.iterations()) - static_cast<double>(failures);
}
BENCHMARK(HomeOfThoseWhoCanDoNothing)->Unit(benchmark::kMicrosecond);

void SortingFiveHundredThingsAnew(benchmark::State& state) {
    for (auto _ : state) {
        // A new sorter each time, so no order found earlier can shorten the work.
        IsoSorter sorter;
        for (int i = 0; i < 500; ++i) {
            const Vector3 place(static_cast<float>(i % 25), static_cast<float>(i / 25));
            // Unit cubes side by side, which touch but don't overlap. Number 28 is at column 3,
            // row 1, and so at 56, 56 on the screen.
            sorter.Add({place, {1, 1, 1}}, {{28 * (place.x - place.y), 14 * (place.x + place.y)}, {100, 100}}, 0);
        }
        benchmark::DoNotOptimize(sorter.Sorted().data());
    }
}
BENCHMARK(SortingFiveHundredThingsAnew)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace hearth
