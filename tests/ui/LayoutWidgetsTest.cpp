/*
 * Puts the layout and choice widgets on a test screen, moves them with fingers, calls and passing
 * time, and measures where things end up. Three fixtures build on each other's ground: a plain box
 * of 400 by 400, a row of people to choose from, and cards that slide sideways inside a scrolling
 * column. Many checks need a frame in between, because layouts, scroll places and tints are
 * brought up to date as the engine runs. Others deliberately run none, where a widget has to act
 * at once.
 */
#include <gtest/gtest.h>

#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "engine/content/Instantiate.h"
#include "engine/content/Templates.h"
#include "engine/ui/SnapScrollView.h"
#include "engine/ui/Text.h"
#include "tests/engine/ui/TestInterface.h"
#include "ui/widgets/AnimatedTimer.h"
#include "ui/widgets/CircleGraphic.h"
#include "ui/widgets/DragSplitter.h"
#include "ui/widgets/InvertMask.h"
#include "ui/widgets/MergeGridLayoutGroup.h"
#include "ui/widgets/MergeScrollGroup.h"
#include "ui/widgets/MultiColorTintButton.h"
#include "ui/widgets/SelectionResizer.h"
#include "ui/widgets/TestMarker.h"
#include "ui/widgets/UICharItem.h"
#include "ui/widgets/UISelect.h"
#include "ui/widgets/UITweener.h"
#include "ui/widgets/UITweenerGroup.h"
#include "ui/widgets/WarpText.h"

namespace hearth {
namespace {

struct LayoutWidgetsTest : testing::Test {
    TestInterface screen{{540, 960}};
    SceneObject& box = screen.Box("box", *screen.canvas, {0, 0}, {400, 400});
};

// Cells of 100 in a room of 400 that is padded by 20 at the left and the top; the places are insets of the cells.
TEST_F(LayoutWidgetsTest, AnIncompleteLineIsAlignedByItself) {
    using Places = std::vector<Vector2>;
    // The room leaves 380 beside the padding. Three cells take 300, and half of the spare 80 plus
    // the padding of 20 puts the first at 60. One cell alone has 280 to spare and stands at 160,
    // two have 180 and begin at 110.
    const struct {
        const char* what;
        int children, columns;
        GridCorner corner;
        bool onlyOneRow;
        Vector2 arch;
        Places places;
    } cases[] = {
        {"the fourth in the middle",
         4,
         3,
         GridCorner::UpperLeft,
         false,
         {},
         {{60, 20}, {160, 20}, {260, 20}, {160, 120}}},
        {"from the right",
         5,
         3,
         GridCorner::UpperRight,
         false,
         {},
         {{260, 20}, {160, 20}, {60, 20}, {210, 120}, {110, 120}}},
        {"from below", 4, 3, GridCorner::LowerLeft, false, {}, {{60, 120}, {160, 120}, {260, 120}, {160, 20}}},
        {"a single row", 2, 3, GridCorner::UpperLeft, true, {}, {{110, 20}, {210, 20}}},
        {"more than one row", 4, 3, GridCorner::UpperLeft, true, {}, {{60, 20}, {160, 20}, {260, 20}, {60, 120}}},
        {"an arch", 3, 3, GridCorner::UpperLeft, false, {0, 10}, {{60, 30}, {160, 20}, {260, 30}}},
        {"no columns count as one", 2, 0, GridCorner::UpperLeft, false, {0, 10}, {{160, 20}, {160, 120}}},
    };
    for (const auto& c : cases) {
        SceneObject& room = screen.Box("room", *screen.canvas, {}, {400, 400});
        MergeGridLayoutGroup& grid = room.Add<MergeGridLayoutGroup>([&](MergeGridLayoutGroup& grid) {
            grid.SetPadding({.left = 20, .top = 20});
            grid.SetConstraint(GridConstraint::FixedColumnCount, c.columns);
            grid.SetChildAlignment(Alignment::UpperCenter);
            grid.SetStartCorner(c.corner);
            // This matters only while the children fit into one row: two are then centred as a
            // pair at 110 and 210. A fourth child brings back the common columns, so it stands at
            // 60 under the first.
            grid.onlyOneRow = c.onlyOneRow;
            // Moves a cell for each step it is away from the middle of its row: with {0, 10} the
            // outer two of three go down to 30 and the middle one stays at 20. In a single column
            // nothing moves.
            grid.offsetInRow = c.arch;
        });
        for (int i = 0; i < c.children; ++i) screen.Box("child", room, {}, {10, 10});
        RebuildLayout(grid.Object());
        Places places;
        for (const auto& child : room.Children()) {
            const Vector2 middle = child->Rect().LocalPosition().Flat();
            // The local position is the middle of a cell, counted from the middle of the room with
            // y upwards. A middle at {-90, 130} becomes {60, 20}, the inset of the upper left
            // corner from the left and the top.
            places.push_back({middle.x + 200 - 50, 200 - middle.y - 50});
        }
        EXPECT_EQ(places, c.places) << c.what;
    }
}

TEST_F(LayoutWidgetsTest, TheMaskLetsOnlyItsTargetBeTapped) {
    SceneObject& layout = Instantiate(*Templates::Get().Find("invert_mask"), screen.canvas);
    InvertMask& mask = *layout.Get<InvertMask>();
    SceneObject& target = screen.Box("target", box, {100, 100}, {80, 100});
    // The places are counted from the middle of the target. A hit on the shade means that the tap
    // is swallowed; only where the shade is not hit does it reach what lies below.
    const auto isHit = [&](Vector2 place) { return mask.shadedPart->IsHit(target.Rect().ToWorld(place)); };

    mask.UpdateMask(target.Rect(), InvertMaskShape::Rect, 0.2f);
    layout.SetActive(true);
    EXPECT_FALSE(isHit({35, 45}));
    // The target reaches down to -50, so this place is still on it, but the 0.2 takes a strip at
    // its lower edge away from the opening.
    EXPECT_TRUE(isHit({0, -45})) << "cut off";
    EXPECT_TRUE(isHit({0, 60}));

    // The second call must not start the darkening anew with its 5 seconds, or it would be far
    // from done at 0.6.
    mask.TweenToShadow(0.5), mask.TweenToShadow(5);
    screen.engine.RunFor(0.6);
    EXPECT_FLOAT_EQ(mask.shadedPart->Alpha(), 0.7f);

    // An opening that is already shown glides to its new place. After 0.1 seconds the target is
    // still shaded, after 0.4 it is free.
    target.Rect().SetAnchoredPosition({-100, 100});
    mask.UpdateMask(target.Rect(), InvertMaskShape::Circle);
    screen.engine.RunFor(0.1);
    EXPECT_TRUE(isHit({0, 0})) << "it is on its way";
    screen.engine.RunFor(0.3);
    EXPECT_FALSE(isHit({0, 0}));
    // The corner that the rectangle let through lies about 57 from the middle, which is outside
    // the circle.
    EXPECT_TRUE(isHit({35, 45}));
    mask.UpdateMask(target.Rect(), InvertMaskShape::Circle);
    // The same target in the same place gives no reason for a new movement.
    EXPECT_FALSE(Tweens::Get().IsRunning(*mask.transparentPart));

    mask.TweenFromShadow(0.1);
    screen.engine.RunFor(0.2);
    // Once the shadow has been taken away, it does not come back until MaskReset allows it.
    mask.TweenToShadow(0.1);
    screen.engine.RunFor(0.2);
    EXPECT_EQ(mask.shadedPart->Alpha(), 0);
    mask.MaskReset();
    mask.TweenToShadow(0.1);
    screen.engine.RunFor(0.2);
    EXPECT_FLOAT_EQ(mask.shadedPart->Alpha(), 0.7f);
}

TEST_F(LayoutWidgetsTest, WordsBendAroundAnEllipse) {
    Text& text = box.Add<Text>();
    text.SetFontSize(40);
    text.SetText("Hearthfold");
    const auto baselines = [&] {
        // The letters are laid out while a frame runs, so a change of the text or the warp shows
        // only after it.
        screen.engine.RunFrame(0.02);
        std::vector<float> heights;
        for (const TextLetter& letter : text.Letters())
            heights.push_back((letter.corners[0].y + letter.corners[3].y) / 2);
        return heights;
    };
    const std::vector<float> straight = baselines();
    WarpText& warp = box.Add<WarpText>();
    EXPECT_EQ(baselines(), straight) << "no ellipse to speak of";
    warp.a = 200, warp.b = 50;
    warp.Apply();
    std::vector<float> bent = baselines();
    // The ellipse is 50 high in its middle and falls off to the sides: at 20 from the middle it
    // still has 50 * sqrt(1 - 0.01), about 49.7. The fifth letter of ten stands near there, the
    // first one well outside.
    EXPECT_GT(bent[4] - straight[4], 49);
    EXPECT_LT(bent[0] - straight[0], 48);
    // Apply is not called again here, so the warp has to follow a new text by itself.
    text.SetText("Hearth");
    bent = baselines();
    EXPECT_GT(bent[2] - straight[2], 40) << "other words are bent too";
}

// A row of three to choose from, the first of which is in the middle.
struct ChoiceTest : LayoutWidgetsTest {
    SceneObject& content = Scene::Get().MakeRect("content", &box);
    std::vector<SceneObject*> people;
    SnapScrollView* row = nullptr;

    ChoiceTest() {
        // The people have to be in content before the row is made from it; their order gives the
        // indices 0 to 2.
        for (const char* name : {"Emmy", "Rita", "Katy"}) people.push_back(&screen.Box(name, content, {}, {250, 700}));
        row = &box.Add<SnapScrollView>([&](SnapScrollView& view) { view.SetContent(&content.Rect()); });
    }
    std::vector<float> Widths() const {
        std::vector<float> widths;
        for (const SceneObject* person : people) widths.push_back(person->Rect().SizeDelta().x);
        return widths;
    }
};

TEST_F(ChoiceTest, TheChosenOneStandsLargerAndIsNamed) {
    Text& name = screen.Box("name", *screen.canvas, {}, {100, 50}).Add<Text>();
    UISelect& select = box.Add<UISelect>([&](UISelect& added) { added.curSelectCharName = &name; });
    UICharItem& rita = people[1]->Add<UICharItem>();
    // The test passes the row's choice on to the select, which then sets the name and the widths.
    row->Selected.Add([&](int) { select.OnSelectionChanage(); });
    screen.engine.RunFor(0.1);
    EXPECT_EQ(Widths(), (std::vector<float>{300, 250, 250}));
    rita.OnItemClick();
    screen.engine.RunFor(2);
    // The click has to lead away from Emmy. Name and width are then compared with whomever the row
    // reports, so the two cannot drift apart.
    EXPECT_NE(row->SelectedIndex(), 0);
    EXPECT_EQ(name.GetText(), row->SelectedObject()->Name());
    EXPECT_EQ(row->SelectedObject()->Rect().SizeDelta().x, 300);
    rita.OnItemClick();
    screen.engine.RunFor(2);
    EXPECT_EQ(name.GetText(), "Emmy");
    EXPECT_EQ(Widths(), (std::vector<float>{300, 250, 250}));
}

TEST_F(ChoiceTest, TheChosenOneIsTwiceAsLarge) {
    SelectionResizer& resizer =
        people[0]->Add<SelectionResizer>([&](SelectionResizer& added) { added.scrollView = row; });
    screen.engine.RunFor(0.1);
    // Goes there at once, without running a frame, so Init already finds the new choice.
    row->ScrollTo(2, true);
    resizer.Init();
    // Only the one who was left and the one who is chosen get a new width, 100 and 200. Rita was
    // neither so far and keeps her 250 until her turn comes.
    EXPECT_EQ(Widths(), (std::vector<float>{100, 250, 200}));
    row->ScrollTo(1, true);
    resizer.Init();
    EXPECT_EQ(Widths(), (std::vector<float>{100, 200, 100}));
}

// Cards that slide sideways in a column that scrolls.
struct CardsInAColumnTest : LayoutWidgetsTest {
    CardsInAColumnTest() {
        for (int i = 0; i < 3; ++i) screen.Box("card", cards, {}, {400, 200});
        // The row is declared last but exists by now, as all members are made before this body.
        // Without the splitter's link to it a sideways drag on the cards would not find its way to
        // the row.
        cards.Add<DragSplitter>([&](DragSplitter& added) { added.sideways = &row; });
        row.Arrange(true);
        // The column starts at its upper end, where the cards are.
        list.SetPlace({0, 1});
        screen.engine.RunFrame(0.02);
    }
    float Height() const { return column.Rect().AnchoredPosition().y; }

    // The order of these members matters: the cards and the row are made inside the column, and
    // the list takes the column as its content.
    SceneObject& column = screen.Box("column", box, {}, {400, 1200});
    SceneObject& cards = screen.Box("cards", column, {0, 500}, {400, 200});
    ScrollView& list = box.Add<ScrollView>([&](ScrollView& added) { added.SetContent(&column.Rect()); });
    SnapScrollView& row = Scene::Get().MakeRect("row", &column).Add<SnapScrollView>([&](SnapScrollView& added) {
        added.SetContent(&cards.Rect());
    });
};

TEST_F(CardsInAColumnTest, EachFingerDragsWhatGoesItsWay) {
    const float top = Height();
    const Vector2 card = cards.GetTransform().Position().Flat();
    screen.Press(card);
    screen.Move(card - Vector2(0, 30));
    // Pulling down at the upper end stretches the column past it, and it springs back once this
    // finger is lifted.
    EXPECT_LT(Height(), top) << "beyond its end";
    screen.Press(card, 1);
    screen.Move(card - Vector2(120, 0), 1);
    // The second finger goes sideways, which is the row's affair; the column must not be shifted
    // across by it.
    EXPECT_EQ(column.Rect().AnchoredPosition().x, 0);
    screen.Release(card - Vector2(0, 30));
    screen.engine.RunFor(1);
    EXPECT_NEAR(Height(), top, 1) << "nobody holds it any more";
    screen.Release(card - Vector2(120, 0), 1);
    screen.engine.RunFor(1);
    // The first finger is long gone by now, and its release must not have ended the drag of the
    // second.
    EXPECT_EQ(row.SelectedIndex(), 1);
}

TEST_F(CardsInAColumnTest, AFingerOnACardStopsTheColumn) {
    list.SetPlace({0, 0.5f});
    const Vector2 below = box.GetTransform().Position().Flat();
    screen.Press(below);
    // The way is cut into five moves, so that the finger is still in motion when it lets go and
    // the column has a speed to roll on with.
    for (int i = 1; i <= 5; ++i) screen.Move(below - Vector2(0, 12.0f * static_cast<float>(i)));
    screen.Release(below - Vector2(0, 60));
    const float released = Height();
    screen.engine.RunFor(0.1, 0.02);
    EXPECT_LT(Height(), released) << "it rolls on";
    screen.Press(cards.GetTransform().Position().Flat());
    // The press alone has to stop the rolling. The height is taken right after it and must not
    // change in half a second.
    const float held = Height();
    screen.engine.RunFor(0.5, 0.02);
    EXPECT_EQ(Height(), held);
}

TEST_F(CardsInAColumnTest, AFingerOnACardStopsTheRow) {
    const Vector2 card = cards.GetTransform().Position().Flat();
    const auto place = [&] { return cards.Children()[0]->Rect().LocalPosition().x; };
    // The button takes the press for itself, yet the row has to hear of it too.
    cards.Children()[0]->Add<Button>();
    row.ScrollTo(1);
    screen.engine.RunFor(0.06, 0.02);
    screen.Press(card);
    const float held = place();
    // Shows that the row was really caught between two cards, since one that had not started or
    // had already arrived would stand still anyway.
    EXPECT_TRUE(held > -400 && held < 0) << held;
    screen.engine.RunFor(0.5, 0.02);
    EXPECT_EQ(place(), held);
    screen.Release(card);
    screen.engine.RunFor(1, 0.02);
    // Let go, the row finishes its way: one card further is 400 to the left.
    EXPECT_EQ(place(), -400);
}

TEST_F(LayoutWidgetsTest, GroundsFollowAList) {
    std::vector<ScrollView*> views;
    for (const char* name : {"list", "hills"}) {
        SceneObject& view = screen.Box(name, *screen.canvas, {}, {400, 400});
        // The first view gets 1200 of content, the second 600. In windows of 400 that leaves 800
        // and 200 to scroll, so the places are shares and not distances: a quarter is 200 in the
        // one and 50 in the other.
        SceneObject& content = screen.Box("content", view, {}, {400, views.empty() ? 1200.0f : 600.0f});
        views.push_back(&view.Add<ScrollView>([&](ScrollView& added) { added.SetContent(&content.Rect()); }));
    }
    views[0]->Object().Add<MergeScrollGroup>([&](MergeScrollGroup& group) { group.backScrolls = {views[1]}; });
    screen.engine.RunFrame(0.02);
    views[0]->SetPlace({0, 0.25f});
    screen.engine.RunFrame(0.02);
    EXPECT_NEAR(views[1]->Place().y, 0.25f, 0.001f);
}

TEST_F(LayoutWidgetsTest, AButtonTintsAllThatIsInIt) {
    SceneObject& object = screen.Box("button", *screen.canvas, {}, {200, 100});
    // The icon is a child with a graphic of its own, which an ordinary tint of the button's own
    // picture would not reach.
    const Graphic& icon = *screen.Box("icon", object, {}, {50, 50}).Get<Graphic>();
    MultiColorTintButton& button = object.Add<MultiColorTintButton>();
    screen.engine.RunFrame(0.02);
    const Color rested = icon.Tint();
    button.SetInteractable(false);
    // The tint fades, so it is given time before it is compared.
    screen.engine.RunFor(0.5);
    EXPECT_NE(icon.Tint(), rested);
    button.SetInteractable(true);
    screen.engine.RunFor(0.5);
    EXPECT_EQ(icon.Tint(), rested);
}

TEST_F(LayoutWidgetsTest, ARingIsHitWhereItIsSeen) {
    CircleGraphic& circle = screen.Box("ring", *screen.canvas, {}, {100, 50}).Add<CircleGraphic>();
    const auto isHit = [&](Vector2 place) { return circle.IsHit(circle.Rect().ToWorld(place)); };
    // The ellipse in this box has the half axes 50 and 25. {49, 0} is just inside, while {40, 20}
    // gives 0.64 + 0.64 = 1.28, which is more than 1 and so outside, though still in the box.
    EXPECT_TRUE(isHit({49, 0}));
    EXPECT_FALSE(isHit({40, 20}));
    circle.mode = CircleMode::FillOutside;
    EXPECT_TRUE(isHit({40, 20}));
    circle.mode = CircleMode::Edge;
    circle.edgeThickness = 5;
    // An edge of 5 reaches from 50 inwards to 45: 47 is on it, 44 is in the hole.
    EXPECT_TRUE(isHit({47, 0}));
    EXPECT_FALSE(isHit({44, 0}));

    const auto triangles = [&](CircleMode mode, int detail) {
        circle.mode = mode, circle.detail = detail;
        Mesh mesh;
        circle.BuildMesh(mesh, 1);
        return mesh.indices.size() / 3;
    };
    EXPECT_EQ(triangles(CircleMode::FillInside, 64), 64u);
    EXPECT_EQ(triangles(CircleMode::FillOutside, 10), 12u);
    // Each piece of the ring is a four-cornered strip of two triangles, so ten pieces make twenty.
    EXPECT_EQ(triangles(CircleMode::Edge, 10), 20u);
    // Two corners enclose nothing, so nothing is drawn.
    EXPECT_EQ(triangles(CircleMode::Edge, 2), 0u);
}

TEST_F(LayoutWidgetsTest, AHintHopsUntilItIsStopped) {
    SceneObject& hint = screen.Box("hint", box, {0, 10}, {50, 50});
    SceneObject& rest = screen.Box("rest", box, {0, 0}, {1, 1});
    SceneObject& far = screen.Box("far", box, {0, 80}, {1, 1});
    UITweener& tweener = hint.Add<UITweener>([&](UITweener& tweener) {
        // The hint itself begins at 10, but it hops between the places of these two, 0 and 80.
        // That is why the checks after a stop expect 0.
        tweener.startPosition = &rest.Rect(), tweener.movePosition = &far.Rect();
        // Being in the pool is what lets the group below stop and restart this hint.
        tweener.tweenOnEnable = tweener.addToPool = true;
        tweener.tweenType = UITweenType::TweenVerticalDownUp;
    });
    const auto height = [&] { return hint.Rect().AnchoredPosition().y; };
    for (int round = 0; round < 3; ++round) {
        // One hop up and down takes twice 0.65, which is 1.3 seconds. Looking once near the top
        // and then a whole hop later each time finds the hint near the top again.
        screen.engine.RunFor(round == 0 ? 0.25 + 0.6 : 0.65 * 2);
        EXPECT_GT(height(), 75) << round;
    }
    GameRegister::Get<UITweenerGroup>().StopAll();
    EXPECT_EQ(height(), 0);
    screen.engine.RunFor(1);
    EXPECT_EQ(height(), 0);
    GameRegister::Get<UITweenerGroup>().RestartAll();
    screen.engine.RunFor(0.8);
    EXPECT_GT(height(), 75);
    tweener.SetEnabled(false);
    // Switching it off puts it back at once, without waiting for a frame.
    EXPECT_EQ(height(), 0);
}

TEST_F(LayoutWidgetsTest, AClockTellsOnceThatItHasRunDown) {
    int calls = 0;
    AnimatedTimer& timer = box.Add<AnimatedTimer>([&](AnimatedTimer& timer) {
        timer.smallArrow = &screen.Box("small", box, {}, {5, 50}).Rect();
        timer.bigArrow = &screen.Box("big", box, {}, {5, 90}).Rect();
        timer.smallArrowTurnaroundTimeSec = 20;
    });
    timer.StartTimer([&] { ++calls; });
    screen.engine.RunFor(3.9);
    EXPECT_EQ(calls, 0);
    // The clock runs down between 3.9 and 4.1 seconds, and then calls exactly once.
    screen.engine.RunFor(0.2);
    EXPECT_EQ(calls, 1);
    EXPECT_NEAR(timer.smallArrow->Rotation(), -90, 0.01);
    // The end of the first run starts a second one. The timer therefore has to forget its callback
    // before calling it, or the new one would be wiped out and the second stop could not reach it.
    // The third stop finds nothing left to end.
    timer.StartTimer([&] { timer.StartTimer([&] { calls = 10; }); });
    timer.StopTimer();
    timer.StopTimer(), timer.StopTimer();
    EXPECT_EQ(calls, 10);
}

TEST_F(LayoutWidgetsTest, PlayersSeeNoTestMarker) {
    TestMarker& marker = *Instantiate(*Templates::Get().Find("test_marker"), screen.canvas).Get<TestMarker>();
    // The server is a setting shared by the whole program, so it is put back at the end. The
    // checks are of the kind that goes on after a failure, and so the last line is reached even
    // then.
    const hearth::MainServer before = GameSettings::MainServer;
    GameSettings::MainServer = {.Name = "Beta", .IsProduction = true};
    marker.TryShow();
    EXPECT_FALSE(marker.Object().IsActive());
    GameSettings::MainServer.IsProduction = false;
    marker.TryShow();
    EXPECT_TRUE(marker.Object().IsActive());
    // The marker writes the server's name in capitals.
    EXPECT_EQ(marker.text->GetText(), "BETA SERVER");
    GameSettings::MainServer = before;
}

}  // namespace
}  // namespace hearth
