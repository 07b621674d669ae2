/*
 * Fills an area of 1200 by 800 with random rectangles until twenty were refused, and marks their
 * cells in a map where any overlap shows. A second test tries the limits with a single rectangle
 * as large as the area.
 */
#include "engine/draw/Skyline.h"

#include <gtest/gtest.h>

#include <vector>

#include "engine/base/Random.h"

namespace hearth {
namespace {

TEST(Skyline, PutsPicturesCloselyAndNeverOntoEachOther) {
    constexpr int across = 1200, down = 800;
    Random random(1);
    Skyline skyline(across, down);
    std::vector<bool> taken(across * down);
    int area = 0;
    for (int misses = 0; misses < 20;) {
        const int width = random.Int(10, 150), height = random.Int(10, 150);
        const auto place = skyline.Take(width, height);
        if (!place) {
            ++misses;
            continue;
        }
        area += width * height;
        ASSERT_LE(place->x + width, across);
        ASSERT_LE(place->y + height, down);
        for (int y = place->y; y < place->y + height; ++y)
            for (int x = place->x; x < place->x + width; ++x) {
                ASSERT_FALSE(taken[static_cast<std::size_t>(y * across + x)]) << x << "," << y;
                taken[static_cast<std::size_t>(y * across + x)] = true;
            }
    }
    // Of 960000 cells at least 816000 must be covered. Refused sizes add nothing to the sum, and
    // the fixed seed brings the same sizes in every run.
    EXPECT_GT(area, across * down * 85 / 100);
}

TEST(Skyline, HasRoomForOneThatFillsItAll) {
    Skyline skyline(64, 32);
    EXPECT_FALSE(skyline.Take(65, 1));
    EXPECT_FALSE(skyline.Take(1, 33));
    EXPECT_TRUE(skyline.Take(64, 32));
    EXPECT_FALSE(skyline.Take(1, 1));
}

}  // namespace
}  // namespace hearth
