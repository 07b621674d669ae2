/*
 * Builds a tree of boxes like an open board and times what the interface does with it: frames in
 * which nothing changes, frames after one object was switched, and the drawing walk alone. The
 * walk draws into a painter that throws everything away, so no graphics card takes part in the
 * time. Labels with effects and a chain of matrix products are measured by themselves, which helps
 * to tell where a frame's time goes.
 */
#include <benchmark/benchmark.h>

#include "bench/Allocations.h"
#include "engine/draw/Renderer.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/GridLayoutGroup.h"
#include "engine/ui/Interface.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextStyle.h"
#include "tests/engine/ui/TestInterface.h"

// An open board that nobody touches, beside the bare multiplication of as many matrices.
namespace hearth {
namespace {

// Marks the corners as used, so that the work of computing them can't be optimised away, and drops
// them. Clips are ignored, too.
struct SilentPainter final : Painter {
    void Triangles(const Texture*, std::span<const Vertex> corners, std::span<const int>, Blend) override {
        benchmark::DoNotOptimize(corners.data());
    }
    void PushClip(const Box&) override {}
    void PopClip() override {}
    float Fineness() const override { return 1; }
};

// 63 slots with an item in each, a grid that holds them, and a bar of counters: some 600 objects.
struct Board {
    TestInterface test;
    int count = 0;

    Board() {
        SceneObject& window = test.Box("window", *test.canvas, {}, {1000, 1600});
        SceneObject& field = test.Box("field", window, {}, {980, 1260});
        // The slots are all made at the same place, and the grid spreads them: 980 / 140 gives 7
        // columns, and 63 slots then make 9 rows, 9 * 140 = 1260, just the height of the field.
        GridLayoutGroup& grid = field.Add<GridLayoutGroup>();
        grid.SetCellSize({140, 140});
        for (int i = 0; i < 63; ++i) {
            SceneObject& slot = test.Box("slot", field, {}, {140, 140});
            SceneObject& cell = test.Box("cell", slot, {}, {140, 140});
            cell.Add<CanvasGroup>();
            // Parts 5 and 6 are switched off in every odd cell, so 32 cells show seven parts and
            // 31 show five. The inactive ones stay in the tree, as they do in a real window.
            for (int part = 0; part < 7; ++part)
                test.Box("part", cell, {part * 5.0f, 0}, {50, 50}).SetActive(part < 5 || i % 2 == 0);
        }
        SceneObject& bar = test.Box("bar", window, {0, 750}, {900, 90});
        for (int i = 0; i < 8; ++i) {
            SceneObject& counter = test.Box("counter", bar, {i * 100.0f, 0}, {90, 90});
            SceneObject& label = Scene::Get().MakeRect("label", &counter);
            label.Add<Text>().SetText("1234");
        }
        Input::Get().MovePointer(0, {500, 900});
        // Lets the layout and the pointer settle, so that the timed frames find nothing new to do.
        for (int i = 0; i < 3; ++i) test.engine.RunFrame(0.016);
        // Counts the Graphic components below the first root, not the scene objects, so it needn't
        // match the number of boxes made above.
        count = static_cast<int>(Scene::Get().Roots()[0]->GetAllBelow<Graphic>(true).size());
    }
};

void IdleBoard(benchmark::State& state) {
    Board board;
    const std::size_t before = allocations;
    for (auto _ : state) board.test.engine.RunFrame(0.016);
    state.counters["objects"] = board.count;
    state.counters["allocations"] = static_cast<double>(allocations - before);
}
BENCHMARK(IdleBoard)->Unit(benchmark::kMicrosecond);

void IdleBoardAfterOneSwitch(benchmark::State& state) {
    Board board;
    // Sits on the canvas beside the window, so the board itself stays unchanged. The time above
    // that of IdleBoard is what a single switch costs.
    SceneObject& object = board.test.Box("switched", *board.test.canvas, {}, {10, 10});
    bool isOn = true;
    for (auto _ : state) {
        // Starts switched on, so the first round turns it off, and every timed frame follows a
        // real change.
        object.SetActive(isOn = !isOn);
        board.test.engine.RunFrame(0.016);
    }
}
BENCHMARK(IdleBoardAfterOneSwitch)->Unit(benchmark::kMicrosecond);

void DrawingWalkOfTheBoard(benchmark::State& state) {
    Board board;
    SilentPainter painter;
    // Letters come from the graphics card's store, which this has none of.
    for (const Ref<Text>& text : board.test.canvas->GetAllBelow<Text>()) text->SetEnabled(false);
    // No engine frame runs in between: this is the walk over an unchanged tree and nothing else.
    for (auto _ : state) Interface::Get().Draw(painter);
}
BENCHMARK(DrawingWalkOfTheBoard)->Unit(benchmark::kMicrosecond);

// Of ten letters each, with outline and shadow.
void DrawingWalkOfHundredLabels(benchmark::State& state) {
    TestInterface test;
    // Nothing is drawn with it, as the walk goes into the silent painter. It is there for the
    // letters, which need a store on the graphics card.
    Renderer renderer(64, 64);
    TextStyles::Get().Set("heavy", {.outline = 0.1f, .shadow = {0, -0.1f}});

    for (int i = 0; i < 100; ++i) {
        SceneObject& object = Scene::Get().MakeRect("label", test.canvas);
        object.Rect().SetSizeDelta({400, 50});
        Text& text = object.Add<Text>();
        // Starting at 10000 keeps all numbers at five digits, so the labels, "Text 10000" to "Text
        // 10099", are equally long but all different.
        text.SetText("Text " + std::to_string(10000 + i));
        text.SetStyle("heavy");
    }
    SilentPainter painter;
    for (auto _ : state) Interface::Get().Draw(painter);
}
BENCHMARK(DrawingWalkOfHundredLabels)->Unit(benchmark::kMicrosecond);

void BareMatrices(benchmark::State& state) {
    std::vector<Matrix> places(600, Matrix{0.9f, 0.1f, -0.1f, 0.9f, 3, 4});
    for (auto _ : state) {
        // Starts anew in each round. If the first four values are the linear part, each product
        // shrinks it by the root of 0.82, about 0.906, and 600 of them leave some 1e-26. Carried
        // on into a second round, it would fall below what a float can hold at full precision.
        // Each product needs the one before, as a child needs its parent's place.
        Matrix all;
        for (const Matrix& place : places) benchmark::DoNotOptimize(all = all * place);
    }
}
BENCHMARK(BareMatrices)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace hearth
