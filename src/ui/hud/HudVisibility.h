#pragma once

#include <vector>

#include "engine/base/Ref.h"
#include "engine/frame/Tween.h"
#include "engine/scene/Transform.h"

namespace hearth {

class Hud;

// Clears the edges of the screen for a story or a window of the home, and brings them back: the top bar and the columns
// of buttons beside it, and the two buttons at the bottom. Each slides out by the nearest edge or corner.
class HudVisibility {
public:
    explicit HudVisibility(Hud& hud) : hud_(hud) {}

    // Without `apply` nothing changes: for one window that takes the place of another.
    void SetVisible(bool isVisible, bool apply = true);
    void SetTopVisible(bool isVisible, bool apply = true);
    void SetBottomVisible(bool isVisible, bool apply = true);

    bool IsTopVisible() const { return top_.isVisible; }
    bool IsBottomVisible() const { return bottom_.isVisible; }
    bool IsMoving() const;

    // The upright box around a rectangle, in pixels.
    static Box GetWorldRect(const RectTransform& rect);

private:
    struct Part {
        Ref<RectTransform> rect;
        int wayX, wayY;                   // by which edges it leaves: -1 left and bottom, 1 right and top
        Vector2 place = {}, offset = {};  // where it is when it is seen, and its way out from there
        TweenHandle slide = {};
    };
    struct Group {
        bool isVisible = true;
        std::vector<Part> parts;
    };

    void FindParts();
    void Slide(Group& group, bool isVisible);

    Hud& hud_;
    Group top_, bottom_;
};

}  // namespace hearth
