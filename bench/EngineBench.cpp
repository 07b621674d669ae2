/*
 * Runs whole frames with objects, tweens, sprites and particles. For the objects and the sprites,
 * a second benchmark does similar work on plain vectors or with SDL's own renderer. The shared
 * constants and EachSprite give both sides of a pair the same counts and places, so a change there
 * keeps them comparable. Where allocations are counted, some untimed frames run first, so that the
 * work of the first frames isn't included.
 */
#include <SDL.h>
#include <benchmark/benchmark.h>

#include "bench/Allocations.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Sprites.h"
#include "engine/scene/TransformTweens.h"
#include "tests/engine/frame/TestEngine.h"

// The engine's own cost, each time beside the bare work that is hidden in it.
namespace hearth {
namespace {

constexpr int ObjectCount = 1000, TweenCount = 200;
constexpr float Step = 1.0f / 60;

// One addition per object and frame: the least a component can do, so that what is measured is
// mostly the way to it. The bare version does the same addition in a plain loop.
struct Turning final : Component {
    float angle = 0;
    void OnFrame() override { angle += Step; }
};

void FrameOfThousandObjects(benchmark::State& state) {
    TestEngine test;
    SceneObject& root = Scene::Get().MakeRect("Root");
    for (int i = 0; i < ObjectCount; ++i) {
        SceneObject& object = Scene::Get().MakeRect("Object", &root);
        object.Add<Turning>();
        // The first 200 objects also move. Their durations run from 1 for i = 0 to 2.99 for i =
        // 199, so the tweens don't all turn round in the same frame.
        if (i < TweenCount)
            AnchoredMoveTo(object.Rect(), {100, 200}, 1 + i * 0.01)
                .With(EaseKind::InOutSine)
                .Loop(-1, LoopKind::ThereAndBack)
                .Start();
    }
    for (int i = 0; i < 3; ++i) test.engine.RunFrame(Step);
    const std::size_t before = allocations;
    for (auto _ : state) test.engine.RunFrame(Step);
    // The sum over all timed frames, not an average: a single allocation in each frame would show
    // up as the number of iterations.
    state.counters["allocations"] = static_cast<double>(allocations - before);
}
BENCHMARK(FrameOfThousandObjects)->Unit(benchmark::kMicrosecond);

void FrameOfThousandObjectsBare(benchmark::State& state) {
    std::vector<float> angles(ObjectCount);
    std::vector<Vector3> places(TweenCount);
    double time = 0;
    for (auto _ : state) {
        time += Step;
        for (float& angle : angles) angle += Step;
        for (int i = 0; i < TweenCount; ++i) {
            // Runs from 0 to 2, there and back; the part above 1 is mirrored below. For i = 0 at
            // time 1.5 it is 1.5, mirrored 0.5, which the cosine turns into a way of 0.5 and a
            // place of (50, 100, 0).
            const double share = std::fmod(time / (1 + i * 0.01), 2);
            const float way = (1 - std::cos(static_cast<float>(share > 1 ? 2 - share : share) * 3.14159265f)) / 2;
            places[static_cast<std::size_t>(i)] = Lerp(Vector3(), Vector3(100, 200, 0), way);
        }
        // Nothing else reads the two vectors. These lines make their contents count as used, or
        // the compiler could drop the loops above.
        benchmark::DoNotOptimize(angles.data());
        benchmark::DoNotOptimize(places.data());
        benchmark::ClobberMemory();
    }
}
BENCHMARK(FrameOfThousandObjectsBare)->Unit(benchmark::kMicrosecond);

// 200 pictures of ten kinds, each as large as an item on the board.
constexpr int SpriteCount = 200, KindCount = 10;

// The card (or Mesa in its place) works on by itself: wait until the frame is really there.
void Finish() {
    // Looked up by name through SDL, so nothing here links against the GL library itself. It needs
    // a current GL context, hence the call only after a renderer has been made and has drawn.
    reinterpret_cast<void (*)()>(SDL_GL_GetProcAddress("glFinish"))();
}

// Rows of 14, 72 apart, and 120 from row to row, so pictures 140 wide overlap. The last one, i =
// 199, has kind 9 and lies at (216, 1680); all of them fit into 1080 x 1920. The kind changes with
// every picture, so two in a row never share a texture.
template <class Draw>
void EachSprite(Draw&& draw) {
    for (int i = 0; i < SpriteCount; ++i)
        draw(i % KindCount, Vector2{static_cast<float>(i % 14) * 72, static_cast<float>(i / 14) * 120});
}

void DrawSprites(benchmark::State& state) {
    TestEngine test;
    Renderer renderer(1080, 1920);
    std::vector<Ref<Sprite>> kinds;
    // Takes every ninth name, indices 0 to 81, so at least 82 sprites have to be there.
    for (int i = 0; i < KindCount; ++i)
        kinds.push_back(Sprites::Get().Find(Sprites::Get().Names()[static_cast<std::size_t>(i * 9)]));
    const auto frame = [&] {
        renderer.BeginFrame({1080, 1920});
        EachSprite([&](int kind, Vector2 place) {
            renderer.Quad(kinds[static_cast<std::size_t>(kind)]->Texture(0.5f), {}, {place, {140, 140}}, White);
        });
        renderer.EndFrame();
        Finish();
    };
    // One frame before counting, so that what is made at first use is in neither the time nor the
    // allocations.
    frame();
    const std::size_t before = allocations;
    for (auto _ : state) frame();
    state.counters["allocations"] = static_cast<double>(allocations - before);
    state.counters["pieces"] = renderer.PieceCount();
}
// Drawing may be done on other threads, above all without a graphics card. So the CPU time of the
// whole process is measured, and the wall clock decides how many rounds are run.
BENCHMARK(DrawSprites)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

void DrawSpritesBare(benchmark::State& state) {
    // Has to come before the video subsystem starts, as that is when SDL chooses its driver. This
    // one needs no display.
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_InitSubSystem(SDL_INIT_VIDEO);
    SDL_Window* window = SDL_CreateWindow("", 0, 0, 1080, 1920, SDL_WINDOW_HIDDEN);
    SDL_Renderer* renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED);
    std::vector<SDL_Texture*> kinds;
    // Half-transparent in ARGB (alpha 0x80), so that blending has real work to do on each pixel.
    const std::vector<std::uint32_t> pixels(140 * 140, 0x80ff8000);
    for (int i = 0; i < KindCount; ++i) {
        kinds.push_back(SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, 140, 140));
        SDL_UpdateTexture(kinds.back(), nullptr, pixels.data(), 140 * 4);
        SDL_SetTextureBlendMode(kinds.back(), SDL_BLENDMODE_BLEND);
        SDL_SetTextureScaleMode(kinds.back(), SDL_ScaleModeLinear);
    }
    for (auto _ : state) {
        SDL_RenderClear(renderer);
        EachSprite([&](int kind, Vector2 place) {
            const SDL_FRect area{place.x, place.y, 140, 140};
            SDL_RenderCopyF(renderer, kinds[static_cast<std::size_t>(kind)], nullptr, &area);
        });
        SDL_RenderPresent(renderer);
        Finish();
    }
    // Takes the textures in kinds with it, so they aren't destroyed one by one. The renderer goes
    // before the window that it draws into.
    SDL_DestroyRenderer(renderer);
    SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}
BENCHMARK(DrawSpritesBare)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

void FrameOfThousandParticles(benchmark::State& state) {
    TestEngine test;
    // As the game's own effects are, but endless.
    SceneObject& object = Scene::Get().MakeRect("Effect");
    ParticleSystem& effect = object.Add<ParticleSystem>();
    std::vector<Particle> particles(1000);
    // Each particle has its own speed, and a lifetime that no run of frames of 1/60 will reach, so
    // the number stays the same from the first round to the last. The counter at the end shows it.
    for (std::size_t i = 0; i < particles.size(); ++i)
        particles[i] = {.velocity = {static_cast<float>(i), 0}, .lifetime = 1e9f};
    effect.SetParticles(std::move(particles));
    for (auto _ : state) test.engine.RunFrame(Step);
    state.counters["particles"] = static_cast<double>(effect.Particles().size());
}
BENCHMARK(FrameOfThousandParticles)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace hearth
