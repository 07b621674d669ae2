#pragma once

#include <cstdint>
#include <vector>

#include "engine/scene/Transform.h"
#include "engine/world/Box3.h"

namespace hearth {

// Tells in which order things with a box are drawn, so that what is nearer covers what is behind it. Each pair is
// compared once; when a thing moves, only its own pairs are. Who covers whom says nothing of things that are far apart
// on the screen, and for boxes side by side there is always an answer; three that go around each other in a ring are
// drawn as well as can be.
class IsoSorter {
public:
    // Answers the thing's number. `picture` is where it can be seen in the scene.
    int Add(const Box3& box, const Box& picture, int order);
    void Change(int thing, const Box3& box, const Box& picture, int order);
    void Remove(int thing);

    // Back to front.
    const std::vector<int>& Sorted();

private:
    struct Thing {
        Box3 box;
        Box picture;
        int order = 0;
        bool isThere = false;
    };

    void Compare(std::size_t thing);
    bool IsBehind(std::size_t back, std::size_t front) const;
    void SetBehind(std::size_t back, std::size_t front, bool isBehind);
    void Sort();
    int FarthestOfARing() const;

    std::vector<Thing> things_;
    // For each thing a row with a bit for all those that must come after it.
    std::vector<std::uint64_t> isBehind_;
    std::size_t wordsOfRow_ = 0;

    bool isSorted_ = true;
    std::vector<int> sorted_;
    std::vector<int> waitsFor_;  // how many must still come before it
    std::vector<int> ready_;
};

}  // namespace hearth
