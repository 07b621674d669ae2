#pragma once

#include "engine/base/Ref.h"

namespace hearth {

class Component;
class Image;
class RectTransform;

// A window as the animations of PopupAnimations see it: which parts of it move, and whether they are moving. Most
// windows get all of this from PopupWindow.
class IPopupWindow {
public:
    // While it opens or closes. Only PopupAnimations sets it; it keeps a window from being opened or closed twice at
    // once.
    virtual bool IsAnimating() const = 0;
    virtual void SetAnimating(bool isAnimating) = 0;

    // Whose object is switched on to show the window and off to take it away.
    virtual Component& GetMainWindow() = 0;
    // The panel that grows or slides. Without one the window is there at once, and gone at once.
    virtual Ref<RectTransform> GetPopupTransform() = 0;
    // A backdrop to be faded with it; none for most.
    virtual Ref<Image> GetBackground() = 0;

protected:
    ~IPopupWindow() = default;
};

}  // namespace hearth
