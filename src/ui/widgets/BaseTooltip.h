#pragma once

#include "engine/base/Event.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/ui/CanvasGroup.h"

namespace hearth {

// A bubble that pops up beside something to explain it. It grows out of nothing, and shrinks back. Switched off from
// the start; a tap on its close area is bound to OnHideClick.
class BaseTooltip : public Component {
    BOOST_DESCRIBE_CLASS(BaseTooltip, (Component), (Show, OnHideClick, canvasGroup), (), ())

public:
    Ref<CanvasGroup> canvasGroup;

    bool IsShowing = false;  // while it grows
    bool IsHiding = false;   // while it shrinks
    Event<BaseTooltip&> OnShow;
    // Called whenever it has faded out.
    void SetHiddenCallback(Action onHidden) { onHidden_ = std::move(onHidden); }

    virtual void Show();
    virtual void OnHideClick();
    // Around the hiding when another tooltip of the group takes its place.
    virtual void BeforeHide() {}
    virtual void AfterHide() {}
    // There at once, at full size.
    void StopAnimating();

protected:
    // A derived class that has its own calls this too.
    void OnDisabled() override { IsShowing = IsHiding = false; }

private:
    void StopTweens();

    Action onHidden_;
};

}  // namespace hearth
