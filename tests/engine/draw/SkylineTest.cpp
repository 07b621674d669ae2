#include "engine/draw/Skyline.h"

#include <gtest/gtest.h>

#include <vector>

#include "engine/base/Random.h"

namespace hearth {
namespace {

TEST(Skyline, PutsPicturesCloselyAndNeverOntoEachOther) {
    constexpr int size = 1000;
    Random random(1);
    Skyline skyline(size);
    std::vector<bool> taken(size * size);
    int area = 0;
    for (int misses = 0; misses < 20;) {
        const int width = random.Int(10, 150), height = random.Int(10, 150);
        const auto place = skyline.Take(width, height);
        if (!place) {
            ++misses;
            continue;
        }
        area += width * height;
        ASSERT_LE(place->x + width, size);
        ASSERT_LE(place->y + height, size);
        for (int y = place->y; y < place->y + height; ++y)
            for (int x = place->x; x < place->x + width; ++x) {
                ASSERT_FALSE(taken[static_cast<std::size_t>(y * size + x)]) << x << "," << y;
                taken[static_cast<std::size_t>(y * size + x)] = true;
            }
    }
    EXPECT_GT(area, size * size * 85 / 100);
}

TEST(Skyline, HasRoomForOneThatFillsItAll) {
    Skyline skyline(64);
    EXPECT_FALSE(skyline.Take(65, 1));
    EXPECT_FALSE(skyline.Take(1, 65));
    EXPECT_TRUE(skyline.Take(64, 64));
    EXPECT_FALSE(skyline.Take(1, 1));
}

}  // namespace
}  // namespace hearth
