#pragma once

#include "engine/base/Event.h"
#include "engine/content/Handler.h"
#include "engine/ui/Control.h"

namespace hearth {

class ToggleGroup;

// Something that a tap switches on and off.
class Toggle : public Control, public IPointerClick {
    BOOST_DESCRIBE_CLASS(Toggle, (Control), (), (), (isOn_, mark_, group_, onChange_))

public:
    // With the new value. Listeners added by code; `Switched.Clear()` leaves what the layout binds.
    Event<bool> Switched;

    bool IsOn() const { return isOn_; }
    void SetOn(bool on);
    // Tells nobody; of a group the others still go off, quietly too.
    void SetOnQuietly(bool on);

    Ref<ToggleGroup> Group() const { return group_; }
    void SetGroup(Ref<ToggleGroup> group);

    void OnPointerClick(const PointerEvent& event) override;

protected:
    void OnBuilt() override;

private:
    void Set(bool on, bool isQuiet);

    bool isOn_ = false;
    Ref<Graphic> mark_;  // seen while it is on
    Ref<ToggleGroup> group_;
    Handler<bool> onChange_;
};

}  // namespace hearth
