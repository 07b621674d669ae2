#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/world/Box3.h"

namespace hearth {

class IsoObject;

// What taps and obstacles know of an IsoObject, on its own object or on one below it. An object may have several.
//
// `offset` leads from the object's corner to that of the box, `extent` is the box's size. Without an extent it is the
// object's whole box.
class IsoBox final : public Component {
    BOOST_DESCRIBE_CLASS(IsoBox, (Component), (), (), (offset_, extent_, isTrigger_))

public:
    // Where it lies in the world; of no size when there is no IsoObject.
    Box3 Bounds() const;
    // As seen from the object's corner: Box3::Around(middle, size) for a box that is known by its middle.
    void SetBox(const Box3& fromCorner);

    // Hit by taps, but nobody's obstacle.
    bool IsTrigger() const { return isTrigger_; }
    void SetTrigger(bool isTrigger) { isTrigger_ = isTrigger; }

private:
    Vector3 offset_, extent_;
    bool isTrigger_ = false;
};

}  // namespace hearth
