#pragma once

#include "engine/base/Ref.h"

namespace hearth {

class Component;
class Image;
class RectTransform;

// A window as the animations of PopupAnimations see it: which parts of it move, and whether they are moving. Most
// windows derive from PopupWindow, which tells all of this.
class IPopupWindow {
public:
    // While it opens or closes. Whoever moves it sets this, which is nearly always PopupAnimations: it keeps a window
    // from being opened or closed twice at once.
    bool IsAnimating() const { return isAnimating_; }
    void SetAnimating(bool isAnimating) { isAnimating_ = isAnimating; }

    // Whose object is switched on to show the window and off to take it away.
    virtual Component& GetMainWindow() = 0;
    // The panel that grows or slides. Without one the window is there at once, and gone at once.
    virtual Ref<RectTransform> GetPopupTransform() = 0;
    // What darkens the screen behind it, to be faded with it; perhaps none.
    virtual Ref<Image> GetBackground() { return nullptr; }

protected:
    ~IPopupWindow() = default;

private:
    bool isAnimating_ = false;
};

}  // namespace hearth
