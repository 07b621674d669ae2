/*
 * Checks the camera that shows an isometric world: its conversions between pixels and the scene,
 * its answer to fingers and wheel, its bounds, and the order in which the world is painted through
 * it. The usual measure is to note which point of the scene lies under a pixel, play some input,
 * and see which pixel shows that point now. Input takes effect when a frame runs; events sent
 * straight to Input therefore share a frame, while Press, Move and Release each run their own.
 */
#include "engine/world/WorldCamera.h"

#include <gtest/gtest.h>

#include "engine/content/Instantiate.h"
#include "engine/content/Templates.h"
#include "engine/world/IsoBox.h"
#include "engine/world/IsoObject.h"
#include "engine/world/IsoWorld.h"
#include "tests/engine/ui/RecordingPainter.h"
#include "tests/engine/ui/TestInterface.h"

namespace hearth {

namespace {

// A camera at half height 700 over a lawn, a chair and a cupboard. Its target stands at (100, 50),
// and the screen is 1080 by 1920.
struct TestWorld : TestInterface {
    TestWorld() {
        Mistakes mistakes;
        const Ref<SceneObject> layout = Templates::Get().Read("home", R"(
            <WorldCamera rect="no" target="#Target" from="-1000,-1000" to="1000,1000" nearest="400" farthest="800"
                         overview="1600">
                <Object name="Target" at="100,50"/>
                <IsoWorld name="World">
                    <Image name="Lawn" size="9000"/>
                    <IsoObject.Image.IsoBox name="Chair" corner="3,3,0" box="1,1,1" size="64,71"/>
                    <IsoObject.Image.IsoBox name="Cupboard" corner="4,4,0" box="2,1,4" size="92,190"/>
                </IsoWorld>
            </WorldCamera>)",
                                                              mistakes);
        EXPECT_TRUE(mistakes.All().empty());
        SceneObject& home = Instantiate(*layout);
        camera = home.Get<WorldCamera>();
        world = home.GetBelow<IsoWorld>();
        // A first frame, so that the tests begin with a world that has already run.
        engine.RunFrame(0.02);
    }
    // The hits come nearest first, so the first one is what a tap would mean.
    std::string HitAt(Vector2 pixel) {
        const std::vector<Ref<IsoBox>> hits = world->HitsAt(pixel);
        return hits.empty() ? "" : hits[0]->Object().Name();
    }
    Vector2 PixelOf(Vector3 place) { return camera->ToScreen(world->ToScene(place)); }

    Ref<WorldCamera> camera;
    Ref<IsoWorld> world;
};

}  // namespace

TEST(WorldCamera, PixelsLeadToPlacesAndBackAtEveryZoom) {
    TestWorld test;
    for (const float halfHeight : {700.0f, 431.0f}) {
        test.camera->ZoomTo(halfHeight, 0);
        // The target has to be in the middle of the screen. A place lies at 28 (x - y), 14 (x + y)
        // in the scene, and this one gives 28 * 200 / 56 = 100 and 14 * 100 / 28 = 50.
        EXPECT_EQ(test.PixelOf({100 / 56.0f + 50 / 28.0f, -100 / 56.0f + 50 / 28.0f, 0}), (Vector2{540, 960}));
        for (const Vector3 place : {Vector3(3.5f, 3.5f, 0.5f), Vector3(-4, 7, 2)})
            EXPECT_LT((test.world->PlaceAt(test.PixelOf(place), place.z) - place).Length(), 1e-4f);
        // The cupboard lies behind the same pixel, at (4, 4, 0.5) for one, but the chair is
        // nearer.
        EXPECT_EQ(test.HitAt(test.PixelOf({3.5f, 3.5f, 0.9f})), "Chair");
        EXPECT_EQ(test.HitAt(test.PixelOf({5, 4, 3})), "Cupboard");
        EXPECT_EQ(test.HitAt(test.PixelOf({9, 3, 0})), "");
    }
}

TEST(WorldCamera, FingersDragPinchAndLetGlide) {
    TestWorld test;
    const Vector2 start = test.camera->ToScene({500, 900});

    test.Tap({500, 900});
    EXPECT_FALSE(test.camera->WasDragged());
    EXPECT_EQ(test.camera->ToScene({500, 900}), start);

    test.Press({500, 900});
    test.Move({515, 900});
    test.Move({615, 940});
    EXPECT_TRUE(test.camera->WasDragged());
    // The point first touched is under the finger again, so the 15 pixels of the first move are
    // not lost.
    EXPECT_EQ(test.camera->ToScene({615, 940}), start);
    // After 0.6 seconds without a move the finger has no speed left to hand over.
    for (int i = 0; i < 30; ++i) test.engine.RunFrame(0.02);
    test.Release({615, 940});
    test.engine.RunFrame(0.02);
    EXPECT_EQ(test.camera->ToScene({615, 940}), start) << "the finger had rested";

    test.Press({300, 900}), test.Press({500, 900}, 1);
    test.Move({280, 900});
    // The fingers are at 280 and 500 now, so 390 is the middle between them.
    const Vector2 between = test.camera->ToScene({390, 900});
    const float before = test.camera->HalfHeight();
    // Both move within one frame, from 220 to 260 pixels apart around the same middle. The view
    // shrinks by 220 / 260 and the point in the middle stays.
    Input::Get().MovePointer(0, {260, 900}), Input::Get().MovePointer(1, {520, 900});
    test.engine.RunFrame(0.02);
    EXPECT_FLOAT_EQ(test.camera->HalfHeight(), before * 220 / 260);
    EXPECT_TRUE(test.camera->WasDragged());
    EXPECT_LT((test.camera->ToScene({390, 900}) - between).Length(), 0.1f);
    test.Release({260, 900}), test.Release({520, 900}, 1);

    // One notch back widens the view by 1 / 0.9 around the point under the wheel.
    Input::Get().Scroll({800, 1200}, -1);
    const Vector2 underWheel = test.camera->ToScene({800, 1200});
    test.engine.RunFrame(0.02);
    EXPECT_FLOAT_EQ(test.camera->HalfHeight(), before * 220 / 260 / 0.9f);
    EXPECT_LT((test.camera->ToScene({800, 1200}) - underWheel).Length(), 0.1f);

    test.Press({500, 900});
    // Nine moves of 10 pixels, one in each frame, so the finger is still moving when it lets go.
    for (int i = 1; i < 10; ++i) test.Move({500, 900 + 10.0f * static_cast<float>(i)});
    test.Release({500, 990});
    const Vector2 released = test.camera->ToScene({0, 0});
    test.engine.RunFrame(0.02);
    // The way of one frame, measured at a fixed pixel.
    const float speed = released.y - test.camera->ToScene({0, 0}).y;
    EXPECT_GT(speed, 1) << "what is let go glides on";
    // The frame measured at the end comes 25 frames, or half a second, after the first one. By
    // then the speed has to be down to about a tenth.
    for (int i = 0; i < 24; ++i) test.engine.RunFrame(0.02);
    const Vector2 later = test.camera->ToScene({0, 0});
    test.engine.RunFrame(0.02);
    EXPECT_NEAR(later.y - test.camera->ToScene({0, 0}).y, speed / 10, speed / 50);
}

TEST(WorldCamera, StaysWhereASlowFingerLeavesIt) {
    TestWorld test;
    const Vector2 start = test.camera->ToScene({500, 900});
    test.Press({500, 900});
    // One pixel in a frame of 0.02 seconds is 50 pixels a second, too slow to glide on. The 10
    // pixels themselves still count.
    for (int i = 1; i <= 10; ++i) test.Move({500 + static_cast<float>(i), 900});
    test.Release({510, 900});
    test.engine.RunFor(2, 0.02);
    EXPECT_EQ(test.camera->ToScene({510, 900}), start);
}

// On a slow machine all of it may come within a frame.
TEST(WorldCamera, GoesAsFarAsTheFingersHoweverLongAFrameIs) {
    TestWorld test;
    const Vector2 start = test.camera->ToScene({500, 900});
    test.Press({500, 900});
    // Move and release reach the camera in the same frame, and the way between them must count in
    // full.
    Input::Get().MovePointer(0, {600, 940});
    Input::Get().ReleasePointer(0, {600, 940});
    test.engine.RunFrame(0.1);
    EXPECT_EQ(test.camera->ToScene({600, 940}), start);
    test.engine.RunFrame(0.1);
    EXPECT_LT(test.camera->ToScene({600, 940}).x, start.x - 10) << "what is let go glides on";

    test.Press({300, 900}), test.Press({500, 900}, 1);
    const Vector2 left = test.camera->ToScene({300, 900}), right = test.camera->ToScene({500, 900});
    // The left finger goes 40 pixels and the right one 10, so the view has to shift and zoom
    // together for both points to stay under their fingers.
    Input::Get().MovePointer(0, {260, 900}), Input::Get().MovePointer(1, {510, 900});
    test.engine.RunFrame(0.1);
    EXPECT_LT((test.camera->ToScene({260, 900}) - left).Length(), 0.1f);
    EXPECT_LT((test.camera->ToScene({510, 900}) - right).Length(), 0.1f);
}

// Somebody has taken the touch from the finger, which may move on in the same frame.
TEST(WorldCamera, AFingerWhoseTouchWasCancelledLeadsNothing) {
    TestWorld test;
    const Vector2 start = test.camera->ToScene({500, 900});
    test.Press({500, 900});
    // From here on the moves belong to no touch that the camera may follow.
    Input::Get().CancelPointer(0);
    for (int i = 1; i <= 5; ++i) test.Move({500 + 50.0f * static_cast<float>(i), 900});
    test.Release({750, 900});
    test.engine.RunFrame(0.02);
    EXPECT_EQ(test.camera->ToScene({500, 900}), start);
}

TEST(WorldCamera, ItKeepsToItsBoundsAndLeavesTheInterfaceAlone) {
    TestWorld test;
    // The window covers 440 to 640 by 860 to 1060 in the middle of the screen. Touches at y 300
    // pass it by.
    test.Box("window", *test.canvas, {0, 0}, {200, 200});
    test.camera->Target()->SetPosition({5000, 0});
    // The target is far outside, but the view stops with its right edge at the bound.
    EXPECT_FLOAT_EQ(test.camera->ToScene({1080, 0}).x, 1000);
    test.Press({540, 300}), test.Move({560, 300}), test.Move({640, 300});
    // The screen's 1920 pixels show 1400 units, so 100 pixels are about 73. They count from the
    // view at the bound; counted from the target at 5000 the drag would change nothing visible.
    EXPECT_NEAR(test.camera->ToScene({1080, 0}).x, 1000 - 100 * 1400 / 1920.0f, 0.01f) << "at once, from what was seen";
    test.Release({640, 300});
    // Four seconds let the glide run out, so that what is seen now stays put for the comparisons.
    for (int i = 0; i < 200; ++i) test.engine.RunFrame(0.02);

    const Vector2 seen = test.camera->ToScene({0, 0});
    test.Press({540, 960}), test.Move({560, 960}), test.Move({860, 960}), test.Release({860, 960});
    EXPECT_EQ(test.camera->ToScene({0, 0}), seen) << "the drag began on a window";
    test.camera->FollowFingers(false);
    test.Press({540, 300}), test.Move({560, 300}), test.Move({860, 300}), test.Release({860, 300});
    EXPECT_EQ(test.camera->ToScene({0, 0}), seen);
}

TEST(WorldCamera, WhoStepsBackSeesAllOfItOnEveryScreen) {
    TestWorld test;
    test.camera->Target()->SetPosition({900, 0});
    // The first screen comes again after the wide one, so the limit has to follow the shape in
    // both directions.
    for (const Vector2 screen : {Vector2{1080, 1920}, {1080, 2400}, {1440, 1920}, {3413, 1920}, {1080, 1920}}) {
        SCOPED_TRACE(screen.x / screen.y);
        Screen::Get().SetSize(screen);
        EXPECT_LE(test.camera->HalfHeight(), test.camera->Farthest()) << "the screen before was a longer one";
        // Twelve notches widen the view about 3.5 times, enough to get from 700 to the limit on
        // the longest screen, 1600 * 2400 / 1080 / 2 = 1778.
        for (int i = 0; i < 12; ++i) {
            Input::Get().Scroll({300, 300}, -1);
            test.engine.RunFrame(0.02);
        }
        const Box view = test.camera->View();
        // The shorter side of the screen shows 1600 units: 1080 by 1920 sees 1600 across, 3413 by
        // 1920 sees 1600 from top to bottom and about 2844 across.
        EXPECT_NEAR(view.size.x, std::max(1600.0f, 1600 * screen.x / screen.y), 0.5f);
        // Seen from farthest away the view is centred, though the target stands at 900.
        EXPECT_NEAR(view.Center().x, 0, 0.5f);
    }
    // The widest view can still be dragged. 100 pixels are 100 * 1600 / 1080 = 148 units, and the
    // bounds leave 200 on either side.
    test.Press({540, 960}), test.Move({560, 960}), test.Move({460, 960}), test.Release({460, 960});
    EXPECT_GT(test.camera->View().Center().x, 100) << "what lies under a button is never to be seen";
}

TEST(IsoWorld, DrawsTheGroundThenThingsFromBackToFront) {
    TestWorld test;
    const auto drawn = [&] {
        RecordingPainter painter;
        Screen::Get().PaintingWorld.Raise(painter);
        std::string sizes;
        // Names a piece by its width, turned from pixels back into units at 1400 for 1920 pixels.
        // The layout gives the lawn 9000, the cupboard 92 and the chair 64.
        for (const RecordingPainter::Piece& piece : painter.pieces)
            sizes += std::to_string(std::lround(piece.Bounds().size.x * 1400 / 1920)) + ' ';
        return sizes;
    };
    EXPECT_EQ(drawn(), "9000 92 64 ");
    const Ref<IsoObject> chair = test.world->Object().Find("Chair")->Get<IsoObject>();
    // At y 6 the chair is behind the cupboard, which ends at 5, so it is painted before it.
    chair->SetCorner({4, 6, 0});
    EXPECT_EQ(drawn(), "9000 64 92 ");
    chair->SetSorted(false);
    // Back in front of the cupboard, but without sorting the new corner doesn't change its turn.
    // Sorting it again does.
    chair->SetCorner({3, 3, 0});
    EXPECT_EQ(drawn(), "9000 64 92 ") << "it keeps its turn";
    chair->SetSorted(true);
    EXPECT_EQ(drawn(), "9000 92 64 ");
    chair->Object().SetActive(false);
    EXPECT_EQ(drawn(), "9000 92 ");
    chair->Object().SetActive(true);
    // Destroyed at once, because no frame runs before the next drawing.
    test.world->Object().Find("Cupboard")->DestroyNow();
    EXPECT_EQ(drawn(), "9000 64 ");
}

}  // namespace hearth
