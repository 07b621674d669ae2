/*
 * Checks what the interface draws, in which order and with which colours and clips, and which
 * graphic is hit at a pixel. The tests build boxes on a canvas, let the screen paint into a
 * recording painter and read the pieces back. Since the canvas is twice as large as the screen of
 * 540 by 960, a canvas unit is half a pixel, and places count from the middle of the parent, with
 * y upwards.
 */
#include "engine/ui/Interface.h"

#include <gtest/gtest.h>

#include "RecordingPainter.h"
#include "TestInterface.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/Shade.h"

namespace hearth {
namespace {

struct InterfaceTest : testing::Test {
    TestInterface test{{540, 960}};

    // Each box is drawn in a red of its own, so that the order can be read off.
    SceneObject& Box(int red, SceneObject& parent, Vector2 at = {}, Vector2 size = {100, 100}) {
        SceneObject& object = test.Box(std::to_string(red), parent, at, size);
        // Divided by 255 here, the number comes back whole as the red byte of the drawn corner.
        object.Get<Image>()->SetColor({static_cast<float>(red) / 255, 0, 0, 1});
        return object;
    }
    RecordingPainter Draw() {
        RecordingPainter painter;
        Screen::Get().Paint(painter);
        // A clip that was pushed and not taken back would cut whatever is drawn next, so none may
        // be left at the end.
        EXPECT_TRUE(painter.clips.empty());
        return painter;
    }
    std::vector<int> Order() {
        std::vector<int> order;
        for (const RecordingPainter::Piece& piece : Draw().pieces) order.push_back(piece.corners.front().color.r);
        return order;
    }
};

TEST_F(InterfaceTest, DrawsTheTreeInOrderAndLiftedCanvasesAboveIt) {
    SceneObject& first = Box(1, *test.canvas);
    Box(2, first);
    SceneObject& lifted = Box(3, first);
    Box(4, lifted);
    SceneObject& last = Box(5, *test.canvas);
    EXPECT_EQ(Order(), (std::vector{1, 2, 3, 4, 5}));
    Canvas& canvas = lifted.Add<Canvas>();
    EXPECT_EQ(Order(), (std::vector{1, 2, 3, 4, 5}));
    // The child goes along with its canvas: 3 and 4 both move behind 5, and with a negative order
    // both come before 1.
    canvas.SetOrder(10);
    EXPECT_EQ(Order(), (std::vector{1, 2, 5, 3, 4}));
    canvas.SetOrder(-1);
    EXPECT_EQ(Order(), (std::vector{3, 4, 1, 2, 5}));
    // Switched off, a canvas hides its whole branch, so 3 and 4 are gone although their objects
    // are still active.
    canvas.SetEnabled(false);
    last.SetSiblingIndex(0);
    EXPECT_EQ(Order(), (std::vector{5, 1, 2}));
}

TEST_F(InterfaceTest, PixelsFollowTheCanvasScaleAndAlphaMultipliesDown) {
    SceneObject& outer = Box(1, *test.canvas, {100, 200}, {400, 300});
    SceneObject& inner = Box(2, outer, {0, 0}, {100, 100});
    outer.Add<CanvasGroup>().SetAlpha(0.5f);
    inner.Add<CanvasGroup>().SetAlpha(0.5f);
    inner.Get<Image>()->SetAlpha(0.8f);
    const RecordingPainter painter = Draw();
    ASSERT_EQ(painter.pieces.size(), 2u);
    // The middle lies at 270 + 100 / 2 = 320 and 480 + 200 / 2 = 580; taking off half of the 200
    // by 150 pixels gives 220 and 505.
    EXPECT_EQ(painter.pieces[0].Bounds().min, (Vector2{220, 505}));
    EXPECT_EQ(painter.pieces[0].Bounds().size, (Vector2{200, 150}));
    EXPECT_EQ(painter.pieces[1].Bounds().min, (Vector2{295, 555}));
    EXPECT_EQ(painter.pieces[0].corners[0].color.a, 128);
    // 0.5 of the outer group times 0.5 of the inner one times 0.8 of the image is 0.2, and 0.2 *
    // 255 = 51.
    EXPECT_EQ(painter.pieces[1].corners[0].color.a, 51);
    outer.Get<CanvasGroup>()->SetAlpha(0);
    EXPECT_TRUE(Draw().pieces.empty());
}

TEST_F(InterfaceTest, AMaskCutsWhatIsBelowItAndSkipsWhatIsOutside) {
    SceneObject& view = Box(1, *test.canvas, {0, 0}, {200, 200});
    view.Add<RectMask>();
    // Reaches from 30 to 130 across the mask's edge at 100, so it is drawn with a clip. The next
    // box begins at 110 and is left out, as is the fifth, which lies off the screen.
    Box(2, view, {80, 0});
    Box(3, view, {160, 0});
    Box(4, *test.canvas, {0, 0});
    Box(5, *test.canvas, {2000, 0});
    const RecordingPainter painter = Draw();
    ASSERT_EQ(Order(), (std::vector{1, 2, 4}));
    ASSERT_TRUE(painter.pieces[1].clip);
    EXPECT_EQ(painter.pieces[1].clip->min, (Vector2{220, 430}));
    EXPECT_EQ(painter.pieces[1].clip->size, (Vector2{100, 100}));
    EXPECT_FALSE(painter.pieces[2].clip);
}

TEST_F(InterfaceTest, TheSecondColourFadesInRealTimeAndLeavesTheFirstAlone) {
    Image& image = *Box(200, *test.canvas).Get<Image>();
    // Game time stands still from here on, so a fade that followed it would not move.
    Clock::Get().SetTimeScale(0);
    image.CrossFade({0.5f, 1, 1, 0.5f}, 0.2);
    test.engine.RunFrame(0.1);
    // Halfway the factor for red is 0.75, and 200 * 0.75 = 150; at the end it is 0.5, which gives
    // 100.
    EXPECT_EQ(Draw().pieces[0].corners[0].color.r, 150);
    test.engine.RunFrame(0.1);
    EXPECT_EQ(Draw().pieces[0].corners[0].color.r, 100);
    EXPECT_EQ(Draw().pieces[0].corners[0].color.a, 128);
    EXPECT_EQ(image.Alpha(), 1);
}

TEST_F(InterfaceTest, TapsReachThroughTheHoleOfAShadeAlone) {
    SceneObject& target = Box(1, *test.canvas, {200, 0}, {200, 100});
    SceneObject& other = Box(2, *test.canvas, {-200, 300}, {100, 100});
    SceneObject& cover = Scene::Get().MakeRect("shade", test.canvas);
    cover.Rect().SetSizeDelta({2160, 3840});
    Shade& shade = cover.Add<Shade>();
    // Asks the hit test and the drawing for the same pixel and demands that they agree. The shade
    // is the last child, so its piece is the last one drawn.
    const auto isDark = [&](Vector2 pixel) {
        const bool isHit = Interface::Get().GraphicAt(pixel).Get() == &shade;
        EXPECT_EQ(Draw().pieces.back().Covers(pixel), isHit) << pixel.x << "," << pixel.y;
        return isHit;
    };
    // The target covers 320 to 420 across and 455 to 505 upwards, so the corner is just inside and
    // 318 just outside.
    const Vector2 middle{370, 480}, corner{325, 500};  // of the target, in pixels
    EXPECT_TRUE(isDark(middle));
    shade.SetHole(&target.Rect());
    EXPECT_FALSE(isDark(middle));
    EXPECT_FALSE(isDark(corner));
    EXPECT_TRUE(isDark({318, 480}));
    shade.SetOtherHole(&other.Rect());
    const Vector2 between{270, 550};
    for (const Vector2 pixel : {middle, corner, Vector2(170, 630)}) EXPECT_FALSE(isDark(pixel)) << pixel.x;
    EXPECT_TRUE(isDark(between));
    // A hole without a size is no hole: its place is dark again.
    other.Rect().SetSizeDelta({});
    EXPECT_TRUE(isDark({170, 630}));
    shade.SetShape(HoleShape::Ellipse);
    // Measured in half axes of 50 and 25, the corner is at 0.9 and 0.8, and 0.81 + 0.64 is more
    // than 1. The pixel at 330 is at 0.8 on one axis alone, so it stays clear.
    EXPECT_TRUE(isDark(corner));
    EXPECT_FALSE(isDark({330, 480}));
    shade.SetShape(HoleShape::Circle);
    // 40 pixels from the middle is within the ellipse's long axis but outside the circle.
    EXPECT_TRUE(isDark({330, 480}));
    EXPECT_FALSE(isDark(middle));
    EXPECT_TRUE(isDark({5, 5}));
    EXPECT_EQ(Interface::Get().GraphicAt(middle)->Object().Name(), "1");
}

TEST_F(InterfaceTest, AFillShowsItsShareOfThePicture) {
    Image& image = *Box(1, *test.canvas, {}, {200, 200}).Get<Image>();
    const auto shows = [&](Vector2 way) {  // from the middle, in pixels
        const RecordingPainter painter = Draw();
        return !painter.pieces.empty() && painter.pieces[0].Covers(Vector2{270, 480} + way);
    };
    image.SetFill(ImageFill::Radial);
    // A quarter, clockwise from the top, is the upper right. With 0.7 the lower left at 0.625 of
    // the turn is shown and the upper left at 0.875 is not; the other way round these two sides
    // change places.
    image.SetFillShare(0.25f);
    EXPECT_TRUE(shows({20, 20}));
    EXPECT_FALSE(shows({20, -20}));
    EXPECT_FALSE(shows({-20, 20}));
    image.SetFillShare(0.7f);
    EXPECT_TRUE(shows({-20, -20}));
    EXPECT_FALSE(shows({-20, 20}));
    image.SetFill(ImageFill::Radial, true);
    EXPECT_TRUE(shows({-20, 20}));
    EXPECT_FALSE(shows({20, 20}));
    image.SetFill(ImageFill::Horizontal);
    // 0.7 of 100 pixels from the left edge at -50 ends at 20.
    EXPECT_TRUE(shows({15, 0}));
    EXPECT_FALSE(shows({25, 0}));
    image.SetFillShare(0);
    EXPECT_FALSE(shows({-49, 0}));
}

}  // namespace
}  // namespace hearth
