/*
 * Checks how rows, columns and grids place and size their children, alone, nested and with a size
 * fitter. A parent of 500 by 300 units gets a group and some children, then a frame or a direct
 * call to RebuildLayout arranges them, and the tests read the edges back. Each test runs on two
 * screens, and the results are turned into canvas units so that the same numbers hold for both.
 */
#include <gtest/gtest.h>

#include "TestInterface.h"
#include "engine/ui/ContentSizeFitter.h"
#include "engine/ui/GridLayoutGroup.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/LineLayoutGroup.h"
#include "engine/ui/Text.h"

namespace hearth {
namespace {

// Both scales of the canvas must give the same layout.
struct LayoutGroupTest : testing::TestWithParam<Vector2> {
    TestInterface test{GetParam()};
    SceneObject& parent = test.Box("parent", *test.canvas, {0, 0}, {500, 300});

    // The odd place of 7, 7 shows whether a group has really moved the child, even where the right
    // answer is 0, 0.
    SceneObject& Child(float width, float height = 100) { return test.Box("child", parent, {7, 7}, {width, height}); }
    // The left and the upper edge, in canvas units from those of the parent.
    Vector2 Inset(SceneObject& object) const {
        // Corner 1 is the upper left one. World y grows upwards and the inset downwards, hence the
        // swapped subtraction for y. Rounding to hundredths lets the tests compare exactly after
        // the division by the scale.
        Vector2 own[4], around[4];
        object.Rect().WorldCorners(own);
        object.Parent()->Rect().WorldCorners(around);
        const float scale = Screen::Get().CanvasScale();
        const auto hundredths = [&](float pixels) { return std::round(pixels / scale * 100) / 100; };
        return {hundredths(own[1].x - around[1].x), hundredths(around[1].y - own[1].y)};
    }
};
INSTANTIATE_TEST_SUITE_P(CanvasScale, LayoutGroupTest, testing::Values(Vector2{1080, 1920}, Vector2{540, 1200}),
                         [](const auto& screen) { return "Width" + std::to_string(int(screen.param.x)); });

TEST_P(LayoutGroupTest, AReversedRowBeginsWithTheLastAndLeavesOutWhatIsSwitchedOff) {
    auto& row = parent.Add<HorizontalLayoutGroup>();
    row.SetReversed(true);
    row.SetSpacing(10);
    row.SetPadding({20, 0, 5, 0});
    SceneObject& first = Child(100);
    SceneObject& off = Child(60);
    SceneObject& last = Child(200);
    off.SetActive(false);
    test.engine.RunFrame();
    EXPECT_EQ(Inset(last), (Vector2{20, 5}));
    // 20 of padding + 200 for the last child + 10 of spacing = 230; the inactive child takes
    // neither room nor spacing.
    EXPECT_EQ(Inset(first), (Vector2{230, 5}));
    off.SetActive(true);
    // The order is now last, first, off, and reversed it starts with the 60 wide one: 20, then 20
    // + 60 + 10 = 90, then 90 + 100 + 10 = 200.
    last.SetSiblingIndex(0);
    test.engine.RunFrame();
    EXPECT_EQ(Inset(off), (Vector2{20, 5}));
    EXPECT_EQ(Inset(first), (Vector2{90, 5}));
    EXPECT_EQ(Inset(last), (Vector2{200, 5}));
}

TEST_P(LayoutGroupTest, ChildrenThatCodeHasMovedStayUntilSomethingChanges) {
    auto& row = parent.Add<HorizontalLayoutGroup>();
    SceneObject& a = Child(100);
    SceneObject& b = Child(100);
    test.engine.RunFrame();
    // Setting a place does not call for a new layout, so code can animate a child without the
    // group pulling it back each frame.
    b.Rect().SetAnchoredPosition({400, 0});
    test.engine.RunFrame();
    EXPECT_EQ(b.Rect().AnchoredPosition(), (Vector2{400, 0}));
    row.SetEnabled(false);
    a.Rect().SetSizeDelta({150, 100});
    test.engine.RunFrame();
    EXPECT_EQ(b.Rect().AnchoredPosition(), (Vector2{400, 0})) << "switched off it leaves them alone";
    // Back to 100, so that the second child belongs at exactly 100 once the group works again.
    a.Rect().SetSizeDelta({100, 100});
    row.SetEnabled(true);
    test.engine.RunFrame();
    EXPECT_EQ(Inset(b).x, 100) << "switched on again it arranges them anew";
}

TEST_P(LayoutGroupTest, NestedGroupsHaveTheirSizesInsideTheActivatingCall) {
    struct Window : Component {
        std::function<void()> shown;
        void OnEnabled() override { shown(); }
    };
    // Inactive while it is put together, so that OnEnabled first runs in the SetActive call below,
    // when everything is in place.
    parent.SetActive(false);
    auto& column = parent.Add<VerticalLayoutGroup>();
    column.SetControls(true, true);
    column.SetSpacing(5);
    parent.Add<ContentSizeFitter>().SetFit(SizeFit::Free, SizeFit::Preferred);
    SceneObject& row = Child(1, 1);
    row.Add<HorizontalLayoutGroup>().SetPadding({10, 10, 10, 10});
    SceneObject& icon = test.Box("icon", row, {}, {80, 70});
    SceneObject& words = Scene::Get().MakeRect("words", &parent);
    Text& text = words.Add<Text>();
    text.SetText("one two three four five six seven eight nine ten eleven twelve");
    Vector2 size;
    parent.Add<Window>([&](Window& window) {
        window.shown = [&] {
            // Without this call the sizes would be read before a frame has laid anything out.
            RebuildLayout(parent);
            size = parent.Rect().Size();
        };
    });
    parent.SetActive(true);
    EXPECT_GT(text.LineCount(), 1);
    // The icon's 80 by 70 with 10 of padding on each side. The text then starts at 90 + 5 = 95.
    EXPECT_EQ(row.Rect().Size(), (Vector2{100, 90}));
    EXPECT_EQ(Inset(icon), (Vector2{10, 10}));
    EXPECT_FLOAT_EQ(size.y, 90 + 5 + text.PreferredHeight());
    EXPECT_EQ(Inset(words), (Vector2{0, 95}));
    // The shorter text alone must reach the parent: one frame later the fitter has shrunk it too.
    text.SetText("one");
    test.engine.RunFrame();
    EXPECT_EQ(text.LineCount(), 1);
    EXPECT_FLOAT_EQ(parent.Rect().Height(), 95 + text.PreferredHeight());
}

TEST_P(LayoutGroupTest, BelowAnInactiveParentItIsLaidOutOnDemand) {
    test.canvas->SetActive(false);
    auto& row = parent.Add<HorizontalLayoutGroup>();
    row.SetChildAlignment(Alignment::MiddleCenter);
    SceneObject& child = Child(100);
    // No frame is run here. The child is centred at (500 - 100) / 2 = 200 and (300 - 100) / 2 =
    // 100, although the canvas above is inactive.
    RebuildLayout(parent);
    EXPECT_EQ(Inset(child), (Vector2{200, 100}));
}

TEST_P(LayoutGroupTest, ACanvasThatIsSwitchedOffStillLaysOut) {
    test.canvas->Get<Canvas>()->SetEnabled(false);
    parent.Add<HorizontalLayoutGroup>();
    SceneObject& child = Child(100);
    test.engine.RunFrame();
    EXPECT_EQ(Inset(child), (Vector2{0, 0}));
}

TEST_P(LayoutGroupTest, WhatIsLeftOverGoesToTheFlexible) {
    auto& row = parent.Add<HorizontalLayoutGroup>();
    row.SetControls(true, false);
    SceneObject& fixed = Child(1);
    SceneObject& wide = Child(1);
    SceneObject& wider = Child(1);
    fixed.Add<LayoutElement>().SetPreferred(100, -1);
    wide.Add<LayoutElement>().SetFlexible(1, -1);
    LayoutElement& element = wider.Add<LayoutElement>();
    element.SetFlexible(3, -1);
    test.engine.RunFrame();
    // The fixed child keeps its 100, and the 400 left over are split 1 to 3.
    EXPECT_FLOAT_EQ(fixed.Rect().Width(), 100);
    EXPECT_FLOAT_EQ(wide.Rect().Width(), 100);
    EXPECT_FLOAT_EQ(wider.Rect().Width(), 300);
    element.SetMin(450, -1);
    element.SetFlexible(0, -1);
    test.engine.RunFrame();
    // Now 100 + 0 + 450 are preferred and 500 are there. The minimum sizes take 450, and the
    // remaining 50 cover half of the 100 wished for beyond them, so the fixed child gets half of
    // its 100.
    EXPECT_FLOAT_EQ(fixed.Rect().Width(), 50) << "in a narrow row all give way, down to what they need at least";
    EXPECT_FLOAT_EQ(wider.Rect().Width(), 450);
}

TEST_P(LayoutGroupTest, AGridFillsFromItsCornerAndAlignsAsABlock) {
    auto& grid = parent.Add<GridLayoutGroup>();
    grid.SetCellSize({100, 50});
    grid.SetSpacing({10, 20});
    grid.SetConstraint(GridConstraint::FixedColumnCount, 3);
    grid.SetChildAlignment(Alignment::UpperCenter);
    std::vector<SceneObject*> cells;
    for (int i = 0; i < 4; ++i) cells.push_back(&Child(1, 1));
    test.engine.RunFrame();
    // Three columns take 3 * 100 + 2 * 10 = 320, and (500 - 320) / 2 = 90. The fourth cell starts
    // the second row at 50 + 20 = 70.
    EXPECT_EQ(Inset(*cells[0]), (Vector2{90, 0}));
    EXPECT_EQ(Inset(*cells[2]), (Vector2{310, 0}));
    EXPECT_EQ(Inset(*cells[3]), (Vector2{90, 70}));
    EXPECT_EQ(cells[3]->Rect().Size(), (Vector2{100, 50}));
    grid.SetStartCorner(GridCorner::LowerRight);
    grid.SetStartAxis(Axis::Vertical);
    test.engine.RunFrame();
    // Filled upwards, four cells in at most three columns make two to a column, so a column stays
    // unused and the block is 210 wide. It starts at 145, and its right column at 145 + 110 = 255.
    EXPECT_EQ(Inset(*cells[0]), (Vector2{255, 70})) << "two columns of two, from the lower right";
    EXPECT_EQ(Inset(*cells[1]), (Vector2{255, 0}));
    EXPECT_EQ(Inset(*cells[2]), (Vector2{145, 70}));
}

}  // namespace
}  // namespace hearth
