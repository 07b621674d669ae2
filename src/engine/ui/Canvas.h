#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

// The ground on which the interface stands. A canvas that lies in no other covers the whole screen and carries the
// screen's scale, so that everything below counts in canvas units. One inside of another only matters for the order:
// with an order of its own it is lifted out of the tree and drawn (and hit) above all canvases of a lower order.
//
// With this component disabled nothing below is drawn or takes the pointer, while layout goes on.
class Canvas final : public Component {
    BOOST_DESCRIBE_CLASS(Canvas, (Component), (), (), (order_, hasOwnOrder_))

public:
    bool IsRoot() const;
    // Pixels for one canvas unit.
    float Scale() const;

    int Order() const { return order_; }
    // Sets it apart from the canvas around it.
    void SetOrder(int order);
    void FollowTree();
    // Whether the order counts: always for a root.
    bool HasOwnOrder() const { return hasOwnOrder_ || IsRoot(); }

    // Lays the rectangle of a root over the screen again. Happens by itself when it is built, and when the screen takes
    // another shape.
    void FitScreen();

protected:
    void OnBuilt() override;

private:
    int order_ = 0;
    bool hasOwnOrder_ = false;
};

}  // namespace hearth
