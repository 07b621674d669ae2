/*
 * Lets Katy walk through SmallHome and checks where she is after a given time. A target or
 * direction is set on the navigation, the engine runs, and the agent's position is read; at a
 * speed of 3.5 the expected distances follow from the seconds run. Unless warped, she starts at
 * 1,1,0. The last test goes through pointer input instead of setting the target itself.
 */
#include <gtest/gtest.h>

#include "engine/scene/Transform.h"
#include "engine/ui/Input.h"
#include "engine/world/IsoWorld.h"
#include "location/walking/PointerControls.h"
#include "tests/location/walking/SmallHome.h"

namespace hearth {
namespace {

struct WalkTest : testing::Test {
    Vector3 Place() const { return home.agent->CurrentPosition(); }
    void Run(double seconds) { home.test.engine.RunFor(seconds); }

    SmallHome home;
};

// Round the wall, through the door and up: whatever the frame rate, each corner is touched.
TEST(Walk, IsTheSameAtAnyFrameRate) {
    for (const int framesPerSecond : {20, 60, 144}) {
        SmallHome home;
        const Vector3 target{5.3f, 13.6f, 2};
        ASSERT_TRUE(home.navigation->SetTargetPoint(target));
        std::vector<Vector3> corners = home.agent->CalculatePath(target).Corners();
        ASSERT_EQ(7u, corners.size());
        double seconds = 0;
        float length = 0;
        // The limit of 20 seconds keeps a walker that doesn't arrive from holding up the test.
        for (; home.navigation->TargetPoint() && seconds < 20; seconds += 1.0 / framesPerSecond) {
            const Vector3 before = home.agent->CurrentPosition();
            home.test.engine.RunFrame(1.0 / framesPerSecond);
            length += (home.agent->CurrentPosition() - before).Length();
            // A corner is struck off when a frame ends exactly on it. As the front one alone is
            // compared, a corner that was cut would leave itself and those after it in the list.
            if (!corners.empty() && home.agent->CurrentPosition() == corners.front()) corners.erase(corners.begin());
        }
        EXPECT_LE(corners.size(), 1u) << "the target counts as reached a little before its end";
        EXPECT_LT((home.agent->CurrentPosition() - target).Length(), 0.4f);
        // The walked length at 3.5 must match the time taken; the slack of nine frames leaves room
        // for stopping short at the corners.
        EXPECT_NEAR(length / 3.5, seconds, 9.0 / framesPerSecond);
        EXPECT_EQ(0, home.agent->Velocity().Length());
    }
}

TEST_F(WalkTest, GoesOnlyWhereAWayLeads) {
    int begun = 0;
    home.navigation->StartedMoving.Add([&] { ++begun; });
    // A target 0.3 away is accepted but dropped at once, without StartedMoving being raised.
    EXPECT_TRUE(home.navigation->SetTargetPoint({1.3f, 1, 0}));
    EXPECT_FALSE(home.navigation->TargetPoint()) << "it stands there already";
    EXPECT_FALSE(home.navigation->SetTargetPoint({1, 9, 0}));
    EXPECT_FALSE(home.navigation->SetTargetPoint({21, 1, 0}));
    EXPECT_EQ(0, begun);
    EXPECT_TRUE(home.navigation->SetTargetPoint({3, 1, 0}));
    EXPECT_EQ(1, begun);
    Run(0.1);
    EXPECT_EQ(Vector3(1, 0, 0), *home.navigation->Direction());
    EXPECT_FLOAT_EQ(3.5f, home.navigation->CurrentSpeedValue());
    // Two units take about 0.57 seconds, so the walk is over well before this ends.
    Run(1);
    EXPECT_FALSE(home.navigation->TargetPoint() || home.navigation->Direction());
    EXPECT_EQ(0, home.navigation->CurrentSpeedValue());
}

TEST_F(WalkTest, SeesWhatStandsInItsWay) {
    const NavRaycastHit free = home.navigation->GetRaycastHit({7, 1, 0});
    EXPECT_FALSE(free.hit);
    EXPECT_EQ(6, free.distance);
    const NavRaycastHit wall = home.navigation->GetRaycastHit({1, 7, 0});
    EXPECT_TRUE(wall.hit);
    // The wall begins at y 4, but the hit is given at 1,3, the last free cell before it, and so
    // the distance is 2 and not 3.
    EXPECT_EQ(Vector3(1, 3, 0), wall.point);
    EXPECT_EQ(Vector3(0, -1, 0), wall.normal);
    EXPECT_EQ(2, wall.distance);
}

// The target lies in the wall: it stands beside it, and must still be able to leave.
TEST_F(WalkTest, WalksAgainAfterAWayThatEndedShort) {
    home.agent->Warp({7, 1, 0});
    ASSERT_TRUE(home.navigation->SetTargetPoint({5, 4.4f, 0}));
    Run(5);
    // The nearest free corner to 5,4.4 is 5,5 at 0.6, closer than 6,4 at about 1.08.
    EXPECT_EQ(Vector3(5, 5, 0), Place());
    ASSERT_TRUE(home.navigation->SetTargetPoint({7, 1, 0}));
    Run(5);
    EXPECT_LT((Place() - Vector3(7, 1, 0)).Length(), 0.4f);
}

TEST_F(WalkTest, WhoIsStoppedInADoorStandsBehindIt) {
    home.agent->Warp({2, 7, 0});
    ASSERT_TRUE(home.navigation->SetTargetPoint({6, 12, 2}));
    // The link is about 3.6 long and half a second covers 1.75, so Katy is near the middle of it,
    // at a height of about 1.
    Run(0.5);
    ASSERT_GT(Place().z, 0.1f);
    ASSERT_LT(Place().z, 1.9f);
    home.navigation->ClearTarget();
    // No frame has run since ClearTarget, so the move to the link's far end must happen within the
    // call.
    EXPECT_EQ(Vector3(2, 10, 2), Place());
    Run(1);
    EXPECT_EQ(Vector3(2, 10, 2), Place());
}

TEST_F(WalkTest, CreepsWhilePausedAndGoesOnFromWhereItIsPut) {
    ASSERT_TRUE(home.navigation->SetTargetPoint({7, 1, 0}));
    Run(0.2);
    home.navigation->SetPaused(true);
    const Vector3 paused = Place();
    Run(1);
    // Paused isn't quite still: about 0.01 is covered in a second instead of 3.5.
    EXPECT_NEAR(0.01, (Place() - paused).Length(), 0.002);
    home.navigation->SetPaused(false);
    // The target at 7,1 is kept, and the way to it begins anew from the other side of the wall.
    // Half a second later she should be near y 4.25.
    home.navigation->InstantRelocateTo({7, 6, 0});
    Run(0.5);
    EXPECT_LT(Place().y, 5);
    Run(5);
    EXPECT_LT((Place() - Vector3(7, 1, 0)).Length(), 0.4f);
    // She stands near x 7, right of the wall that ends at 6, so a second of walking up isn't
    // blocked.
    home.navigation->SetDirection({0, 1, 0});
    const Vector3 before = Place();
    Run(1);
    EXPECT_NEAR(3.5, (Place() - before).y, 0.1);
}

// Stands in for whoever is led: it can refuse to be led through isActive, and counts how often it
// is told of a move.
struct Led final : Component, IMovementNotifier {
    bool isActive = true;
    int notified = 0;
    bool IsActive() const override { return isActive; }
    void NotifyAboutMove() override { ++notified; }
};

TEST(Walk, LeadsWhereTheGroundIsTapped) {
    SmallHome home(R"(<PointerControls name="Pointer" ground="#Hall"/>)");
    Led& led = home.agent->Object().Add<Led>();
    const auto controls = std::make_shared<NavigationMovementControls>(&led, home.navigation);
    home.root->Find("Pointer")->Get<PointerControls>()->Init(controls);
    const IsoWorld& world = *home.root->Get<IsoWorld>();
    Input& input = Input::Get();
    // Time passes between press, move and release, so that the controls can take in one before the
    // next.
    const auto tap = [&](Vector3 place, Vector2 drag = {}) {
        input.PressPointer(0, world.ToScene(place));
        home.test.engine.RunFor(0.05);
        input.MovePointer(0, world.ToScene(place) + drag);
        home.test.engine.RunFor(0.05);
        input.ReleasePointer(0, world.ToScene(place) + drag);
        home.test.engine.RunFor(0.05);
        return home.navigation->TargetPoint();
    };
    EXPECT_FALSE(tap({12, 1, 0})) << "beside the ground";
    EXPECT_FALSE(tap({6, 1, 0}, {0, 11})) << "the view was dragged";
    EXPECT_EQ(Vector3(6, 1, 0), tap({6, 1, 0}));
    EXPECT_EQ(1, led.notified);
    led.isActive = false;
    // The old target is still there because the second tap is over long before the five units to
    // it are walked.
    EXPECT_EQ(Vector3(6, 1, 0), tap({1, 3, 0}));
    EXPECT_EQ(1, led.notified);
}

}  // namespace
}  // namespace hearth
