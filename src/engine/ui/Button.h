#pragma once

#include "engine/base/Event.h"
#include "engine/content/Handler.h"
#include "engine/ui/Control.h"

namespace hearth {

// Something to tap.
class Button : public Control, public IPointerClick {
    BOOST_DESCRIBE_CLASS(Button, (Control), (isWayOut), (), (onClick_))

public:
    // Listeners added by code. `Clicked.Clear()` takes them all away and leaves what the layout binds.
    Event<> Clicked;
    // All it does is to take away what has come over the screen: whoever is so quick to tap on it means it.
    bool isWayOut = false;

    // What a tap does: nothing unless it is interactable.
    void Click();

    void OnPointerClick(const PointerEvent& event) override;

private:
    Handler<> onClick_;
};

}  // namespace hearth
