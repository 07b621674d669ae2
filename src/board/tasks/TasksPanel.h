#pragma once

#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"

namespace hearth {

// The strip under the board with the player's orders. From left to right: what waits in the inbox, ways to other
// boards, then the orders, those first that can be handed in.
class TasksPanel : public Component {
    BOOST_DESCRIBE_CLASS(TasksPanel, (Component), (rewardSlotContainer), (), ())

public:
    Ref<RectTransform> rewardSlotContainer;

    bool IsTaskCompletion = false;        // an order is being handed in: the player stays on the board
    bool IsRewardSlotStopUpdate = false;  // the slot of the inbox keeps what it shows

    // Once, by the board's window.
    void Init();
    // All of it at once, as it is now.
    void Rebuild();
    // The same with movement: what is done goes, what is new comes.
    void RebuildSlow();
    void ScrollTo(float position, double duration);
    // Now and then, while the board is open.
    void Tick() {}
};

}  // namespace hearth
