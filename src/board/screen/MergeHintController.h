#pragma once

#include <array>
#include <vector>

#include "engine/base/Ref.h"

namespace hearth {

class Component;
class ItemCell;

// Those that free a webbed item are shown first.
enum class MergeHintPairKind { Locked, Common };

struct MergeHintPair {
    int firstUid = -1, secondUid = -1;
    std::vector<Ref<ItemCell>> cells;  // that show them, once they pulse

    bool operator==(const MergeHintPair& other) const {
        return firstUid == other.firstUid && secondUid == other.secondUid;
    }
};

// Left alone for a second, the board shows two items that can be merged, and another two every now and then. Items that
// an order asks for are not suggested.
class MergeHintController {
public:
    MergeHintController();
    // The board's window calls it in every frame.
    void Tick(float deltaTime);
    // The player does something.
    void Reset();
    bool IsHinted(const ItemCell& cell) const;

private:
    void CollectPairs();
    void ShowNextPair();
    void StopPulse();

    std::array<std::vector<MergeHintPair>, 2> pairs_;  // by kind
    MergeHintPair shown_;
    bool isCollected_ = false;
    float idle_ = 0, untilNext_ = 0;
};

}  // namespace hearth
