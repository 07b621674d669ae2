/*
 * Checks that the sorter lists things from back to front, where larger x and y lie farther back
 * and larger z lies higher. A thing is added with its box in the world, its area on the screen and
 * its layer, and is known from then on by the number Add returns; Change and Remove take that
 * number, and Sorted lists the numbers. The tests go from single pairs through a large moving
 * crowd to a ring without a right order.
 */
#include "engine/world/IsoSorter.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>

namespace hearth {

namespace {

// From -1000 to 1000 both ways. Things that share this area overlap on the screen, so their boxes
// alone decide the order.
constexpr Box Everywhere{{-1000, -1000}, {2000, 2000}};

}  // namespace

TEST(IsoSorter, TheNearerThingComesLast) {
    struct Case {
        const char* what;
        Box3 back, front;
    };
    // A box is its lowest corner and its size. In the fourth case the upper thing starts at 0.96
    // under a top of 1, in the fifth it reaches y 3.2 into a wall that starts at 3; such small
    // overlaps must not turn the order round.
    const Case cases[] = {
        {"farther along x", {{3, 0, 0}, {1, 1, 1}}, {{2, 0, 0}, {1, 1, 5}}},
        {"farther along y", {{0, 3, 0}, {9, 1, 5}}, {{4, 2, 0}, {1, 1, 1}}},
        {"below", {{0, 0, 0}, {3, 3, 1}}, {{2, 2, 1}, {1, 1, 1}}},
        {"sunk a little into what carries it", {{0, 0, 0}, {3, 3, 1}}, {{2, 2, 0.96f}, {1, 1, 1}}},
        {"leans into a wall", {{0, 3, 0}, {9, 0.4f, 5}}, {{2, 2.2f, 0}, {1, 1, 4}}},
    };
    for (const auto& [what, back, front] : cases) {
        IsoSorter sorter;
        // The front one is added first, so the order of adding can't give the right answer by
        // chance.
        const int first = sorter.Add(front, Everywhere, 0), second = sorter.Add(back, Everywhere, 0);
        EXPECT_EQ(sorter.Sorted(), (std::vector{second, first})) << what;
        // A higher layer comes later, whatever the boxes say.
        sorter.Change(second, back, Everywhere, 1);
        EXPECT_EQ(sorter.Sorted(), (std::vector{first, second})) << what << ", but lifted above the other";
    }
}

TEST(IsoSorter, ManyThingsStayRightWhileSomeWalkComeAndGo) {
    // A fixed seed makes the same walk on each run.
    std::minstd_rand chance(7);
    const auto anyCell = [&] { return Vector3(static_cast<float>(chance() % 20), static_cast<float>(chance() % 20)); };
    IsoSorter sorter;
    std::vector<std::pair<int, Box3>> things;
    for (int i = 0; i < 300; ++i) {
        // With 0.1 left free on either side, boxes in different cells never overlap. Those in the
        // same cell are equal, and the comparison below passes over them.
        const Box3 box{anyCell() + Vector3(0.1f, 0.1f), {0.8f, 0.8f, 2}};
        things.emplace_back(sorter.Add(box, Everywhere, 0), box);
    }
    for (int round = 0; round < 20; ++round) {
        for (int i = 0; i < 10; ++i) {
            auto& [number, box] = things[chance() % things.size()];
            if (i == 0) {
                sorter.Remove(number);
                number = sorter.Add(box, Everywhere, 0);
            }
            box.min = anyCell() + Vector3(0.1f, 0.1f);
            sorter.Change(number, box, Everywhere, 0);
        }
        const std::vector<int>& sorted = sorter.Sorted();
        ASSERT_EQ(sorted.size(), things.size());
        std::vector<std::size_t> turn(things.size());
        // The numbers serve as indices here. That holds because the sorter gives a removed number
        // out again, so 300 things keep to 0 through 299.
        for (std::size_t i = 0; i < sorted.size(); ++i) turn[static_cast<std::size_t>(sorted[i])] = i;
        for (const auto& [a, boxA] : things)
            for (const auto& [b, boxB] : things)
                // Straight behind the other, and nothing that could speak against it.
                if (boxA.min.x >= boxB.min.x && boxA.min.y >= boxB.min.y && !(boxA == boxB))
                    ASSERT_GT(turn[static_cast<std::size_t>(b)], turn[static_cast<std::size_t>(a)]);
    }
}

TEST(IsoSorter, ARingOfThingsLeavesTheOthersInOrder) {
    IsoSorter sorter;
    // Two walls at a corner and a railing that runs into one of them: each lies behind another one. The balcony waits
    // for them, and the flowers, which are farther away than all, for the balcony.
    for (const Box3& box :
         {Box3{{0, 10, 0}, {4.5f, 0.4f, 1.2f}}, {{-0.4f, 10, 0}, {0.4f, 4, 0.55f}}, {{-6, 11, 0}, {6, 0.16f, 1.4f}}})
        sorter.Add(box, {{0, 0}, {10, 10}}, 0);
    // On the screen the flowers begin at 12 and the ring ends at 10, so they don't meet. The
    // balcony, from 8 to 18, meets both and links them.
    const int flowers = sorter.Add({{19, -4.4f, 0.9f}, {2, 0.4f, 1}}, {{12, 0}, {10, 10}}, 0);
    const int balcony = sorter.Add({{14, -4, 0}, {8, 0.16f, 1.4f}}, {{8, 0}, {10, 10}}, 0);
    const std::vector<int>& sorted = sorter.Sorted();
    ASSERT_EQ(sorted.size(), 5);
    EXPECT_LT(std::ranges::find(sorted, balcony) - sorted.begin(), std::ranges::find(sorted, flowers) - sorted.begin());
}

}  // namespace hearth
