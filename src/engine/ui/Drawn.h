#pragma once

#include "engine/draw/Painter.h"

namespace hearth {

// Where and how something of the interface or the world is to be drawn.
struct DrawPlace {
    Matrix toPixels;       // from the object's own units to the logical screen
    Matrix sceneToPixels;  // from the scene: the interface lies on the screen, a world is seen by its camera
    Color tint;            // of all groups around it, multiplied in
    float fineness = 1;    // real pixels for a unit: what pictures and letters are asked for
    Box visible;           // pixels; what lies outside of them need not be drawn

    // Whether anything of a box, in the object's own units, can be seen.
    bool Shows(const Box& box) const {
        const Box pixels = box.Moved(toPixels);
        return pixels.min.x < visible.Max().x && pixels.min.y < visible.Max().y && pixels.Max().x > visible.min.x &&
               pixels.Max().y > visible.min.y;
    }
};

// A component that is seen, in the order of the tree: graphics, and effects between them. It is asked in frames that
// are really drawn, while it is enabled.
class Drawn {
public:
    virtual void Draw(Painter& painter, const DrawPlace& place) = 0;

protected:
    ~Drawn() = default;
};

}  // namespace hearth
