#pragma once

#include "engine/base/Vector.h"
#include "engine/frame/Routine.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

class RectTransform;

// What another feature has on the board's window: a cell among the orders, or the button under an event's board. The
// board gives it a place and says when to look again. What it shows, whether it is seen at all, and where a tap leads
// is its own business.
class BoardGuest : public Component {
    BOOST_DESCRIBE_CLASS(BoardGuest, (Component), (), (), ())

public:
    // As things are now.
    virtual void Rebuild() = 0;
    // An order was done, whose card was there. Lets fly in what the order has put in here; ends when that has set out.
    virtual Routine FlyIn(Vector3 from, RectTransform& strip) { co_return; }
    // The player wants to read about an item, and nothing stands before that.
    virtual void GiveWay() {}
};

}  // namespace hearth
