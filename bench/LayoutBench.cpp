/*
 * Measures two ways to get a board: reading it from XML and copying one that was already read.
 * Each has a bare counterpart, parsing the text without building anything, and making a tree of
 * the same shape without copying its field values. MakeBoards holds the loop that both kinds of
 * copying share. Each board is destroyed outside the measured time, so that a round doesn't pay
 * for what earlier ones left behind.
 */
#include <benchmark/benchmark.h>

#include <pugixml.hpp>

#include "engine/content/ComponentType.h"
#include "engine/content/Instantiate.h"
#include "engine/content/Templates.h"
#include "engine/frame/Engine.h"
#include "engine/scene/Scene.h"

// A board of 150 cells, 601 objects: reading its layout beside parsing the same XML, and copying it beside making as
// many empty objects.
namespace hearth {
namespace {

// Has fields of many kinds, since each kind has to be read from text and copied in its own way.
// The description names the private fields, so a new one must be added to that list, too, to be
// seen through it.
class Picture : public Component {
    BOOST_DESCRIBE_CLASS(Picture, (Component), (), (), (color_, text_, ease_, width_, height_, fill_, isSolid_, frame_))
    Color color_;
    std::string text_;
    Ease ease_;
    float width_ = 0, height_ = 0, fill_ = 1;
    bool isSolid_ = false;
    // In the layout, Icon refers to "#Frame", which comes after it in the text, so the object
    // meant doesn't exist yet when Icon's attributes are met.
    Ref<Picture> frame_;
};
HEARTHFOLD_COMPONENT(Picture);

const std::string& Board() {
    // Each cell is four pictures, the cell and three children, and the root comes on top: 150 * 4
    // + 1 = 601 objects. The text is put together only once.
    static const std::string xml = [] {
        std::string cells;
        for (int i = 0; i < 150; ++i)
            cells += R"(
                <Picture name="Cell" at="10,20" size="100,100" anchor="top left" color="#ffcc00" width="2" fill="0.5">
                    <Picture name="Icon" size="80" at="0,5" frame="#Frame" text="hello"/>
                    <Picture name="Frame" size="80" at="0,5" color="#ffcc0080" isSolid="yes" ease="OutBack"/>
                    <Picture name="Glow" stretch="0" active="no"/>
                </Picture>)";
        return "<Object name='Board'>" + cells + "</Object>";
    }();
    return xml;
}

void ReadLayout(benchmark::State& state) {
    Engine engine;
    for (auto _ : state) {
        Mistakes mistakes;
        const Ref<SceneObject> board = Templates::Get().Read("board", Board(), mistakes);
        // Ends the benchmark with the first mistake as its message, so that a layout which is read
        // only in part never passes for a fast one.
        if (!mistakes.IsEmpty()) state.SkipWithError(mistakes.All().front().ToText().c_str());
        // Without this clearing up, another 601 objects would stay in the scene after each round.
        // The frame lets the engine finish with the destroyed ones before the clock goes on.
        state.PauseTiming();
        board->DestroyNow();
        engine.RunFrame();
        state.ResumeTiming();
    }
}
BENCHMARK(ReadLayout)->Unit(benchmark::kMicrosecond);

void ParseLayoutBare(benchmark::State& state) {
    for (auto _ : state) {
        pugi::xml_document document;
        // Copies the text into the document's own buffer first, so Board() stays as it is for the
        // next round. That copy and the freeing of the document are timed, too.
        document.load_buffer(Board().data(), Board().size());
    }
}
BENCHMARK(ParseLayoutBare)->Unit(benchmark::kMicrosecond);

// Only the call of make is timed. It gets the board that was read once before the loop and must
// return a new object, since that is destroyed after each round; returning the original would
// leave nothing to copy.
template <class Make>
void MakeBoards(benchmark::State& state, Make make) {
    Engine engine;
    Mistakes mistakes;
    const Ref<SceneObject> board = Templates::Get().Read("board", Board(), mistakes);
    for (auto _ : state) {
        SceneObject& made = make(*board);
        state.PauseTiming();
        made.DestroyNow();
        engine.RunFrame();
        state.ResumeTiming();
    }
}

void CopyLayout(benchmark::State& state) {
    MakeBoards(state, [](const SceneObject& board) -> SceneObject& { return Instantiate(board); });
}
BENCHMARK(CopyLayout)->Unit(benchmark::kMicrosecond);

// Goes down the tree and makes each object before its children, which need it as their parent.
// Name, own active state and shape are taken over, but the new Picture keeps its default values.
// One builder serves the whole tree.
SceneObject& MakeLike(const SceneObject& original, SceneBuilder& builder, SceneObject* parent) {
    SceneObject& made = builder.Make(original.Name(), parent, true, original.IsSelfActive());
    if (!original.Components().empty()) builder.Add(made, std::make_unique<Picture>());
    for (const auto& child : original.Children()) MakeLike(*child, builder, &made);
    return made;
}

void MakeObjectsBare(benchmark::State& state) {
    MakeBoards(state, [](const SceneObject& board) -> SceneObject& {
        SceneBuilder builder(nullptr);
        SceneObject& made = MakeLike(board, builder, nullptr);
        // Called once, after the last object of the tree has been made, and still within the
        // measured time.
        builder.Finish();
        return made;
    });
}
BENCHMARK(MakeObjectsBare)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace hearth
