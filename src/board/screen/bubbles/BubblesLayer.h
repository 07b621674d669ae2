#pragma once

#include <vector>

#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"

namespace hearth {

class BubbleFloatingCell;
class ObjectPool;

// The bubbles that float over the board: one view for each that the current board has.
class BubblesLayer : public Component {
    BOOST_DESCRIBE_CLASS(BubblesLayer, (Component), (cellsPool), (), ())

public:
    Ref<ObjectPool> cellsPool;

    // All anew, each where the player left it. A tap on one calls back with its uid.
    void UpdateLayout(Callback<void(int)> onSelect);
    void UpdateView();
    // In the middle of the layer.
    BubbleFloatingCell& CreateBubbleCell(int uid);
    Ref<BubbleFloatingCell> GetBubbleCell(int uid) const;  // none when there is no such one
    // It bursts, and is gone two seconds later.
    void DisposeBubble(int uid, bool success);

protected:
    void OnFirstActive() override;

private:
    std::vector<Ref<BubbleFloatingCell>> cells_;
    Callback<void(int)> onSelect_;
};

}  // namespace hearth
