/*
 * Lays a grid over a floor, leaves out the points that obstacles take, and tests containment and
 * bounds of boxes. One floor, table and lamp serve the whole test.
 */
#include <gtest/gtest.h>

#include "core/ColliderSurfaceUtils.h"

namespace hearth {
namespace {

TEST(ColliderSurfaceTest, AFreePlaceIsClearOfWhatStandsThere) {
    using RandomUtils::GroundBox;
    // The floor measures 4 by 4, so cells of 1 give 16 points. The table covers x 1 to 2 and z 0
    // to 2, which takes two of them. The lamp spans the whole floor but hangs at heights 4 to 6,
    // and the floor does not block itself.
    const GroundBox floor{.localScale = {1, 1, 1}, .halfSize = {2, 0.1f, 2}};
    const GroundBox table{.position = {1.5f, 0, 1}, .localScale = {1, 1, 1}, .halfSize = {0.5f, 1, 1}};
    const GroundBox lamp{.position = {0, 5, 0}, .localScale = {1, 1, 1}, .halfSize = {2, 1, 2}};
    EXPECT_EQ(ColliderSurfaceUtils::GridPointsOnSurface(floor, {}, 1).size(), 16u);
    const GroundBox* obstacles[] = {&floor, &table, &lamp};
    const std::vector<Vector3> free = ColliderSurfaceUtils::GridPointsOnSurface(floor, obstacles, 1);
    EXPECT_EQ(free.size(), 14u);
    EXPECT_EQ(free.front(), Vector3(0.5f, 0, 1.5f));
    EXPECT_TRUE(ColliderSurfaceUtils::GridPointsOnSurface(floor, {}, 5).empty());
    // Height is ignored, and the edge belongs to the box.
    EXPECT_TRUE(ColliderSurfaceUtils::ContainsXZ(floor, {2, 9, -2}));
    EXPECT_FALSE(ColliderSurfaceUtils::ContainsXZ(floor, {2.1f, 0, 0}));

    // The bounds only grow: the boxes reach down to -1, so the -7 stays.
    Vector3 min(0, -7, 0), max;
    const GroundBox boxes[] = {table, lamp};
    ColliderSurfaceUtils::EncapsulateBounds(min, max, boxes);
    EXPECT_EQ(min, Vector3(-2, -7, -2));
    EXPECT_EQ(max, Vector3(2, 6, 2));
}

}  // namespace
}  // namespace hearth
