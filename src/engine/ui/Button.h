#pragma once

#include "engine/base/Event.h"
#include "engine/content/Handler.h"
#include "engine/ui/Control.h"

namespace hearth {

// Something to tap.
class Button : public Control, public IPointerClick {
    BOOST_DESCRIBE_CLASS(Button, (Control), (), (), (onClick_))

public:
    // Listeners added by code. `Clicked.Clear()` takes them all away and leaves what the layout binds.
    Event<> Clicked;

    // What a tap does: nothing unless it is interactable.
    void Click();

    void OnPointerClick(const PointerEvent& event) override;

private:
    Handler<> onClick_;
};

}  // namespace hearth
