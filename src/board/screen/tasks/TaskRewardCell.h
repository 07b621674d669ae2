#pragma once

#include <vector>

#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "protocol/record/TableTexts.h"

namespace hearth {

class Image;

// One award of an order that stands by itself: it hops out of somewhere, and later flies to where the player keeps such
// things. Comes from a pool, and goes back there when it has arrived.
class TaskRewardCell : public Component {
    BOOST_DESCRIBE_CLASS(TaskRewardCell, (Component), (icon, body, dropPositions), (), ())

public:
    Ref<Image> icon;
    Ref<RectTransform> body;  // what moves; it begins in the cell's middle
    std::vector<Ref<Transform>> dropPositions;

    void SetRewardItem(const QuestAward& award);
    hearth::AssetKind AssetKind() const { return kind_; }
    // To one of the places; nearer if that lies outside of the screen.
    void Drop(int index);
    void Move();

private:
    Vector3 Target() const;
    void Land();

    hearth::AssetKind kind_{};
    Ref<SceneObject> iconRotating_;  // in place of the icon
};

}  // namespace hearth
