/*
 * Switches a mark on and off and keeps a group to one active toggle. Changes go through Set, which
 * stores the value, switches the others off and then tells listeners. Toggles enter and remove
 * themselves in the group's list.
 */
#include "engine/ui/Toggle.h"

#include "engine/base/Guard.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/ToggleGroup.h"

namespace hearth {

void Toggle::OnBuilt() {
    Control::OnBuilt();
    // The layout fills in group_ without listing this toggle there. Of several that are on, the
    // last one built stays on.
    SetGroup(group_);
    if (mark_) mark_->CrossFade(White.WithAlpha(isOn_ ? 1 : 0), 0);
}

void Toggle::SetGroup(Ref<ToggleGroup> group) {
    if (group_) std::erase(group_->toggles_, Ref<Toggle>(this));
    group_ = group;
    if (!group_) return;
    std::erase_if(group_->toggles_, [](const Ref<Toggle>& toggle) { return !toggle; });
    group_->toggles_.emplace_back(this);
    if (isOn_) Set(true, false);
}

void Toggle::SetOn(bool on) {
    Set(on, false);
}
void Toggle::SetOnQuietly(bool on) {
    Set(on, true);
}

void Toggle::Set(bool on, bool isQuiet) {
    const bool isNew = isOn_ != on;
    isOn_ = on;
    if (isNew && mark_) mark_->CrossFade(White.WithAlpha(on ? 1 : 0), Colors().fadeSeconds);
    if (on && group_) {
        // A copy, since listeners of the others may change the group's list meanwhile.
        const std::vector<Ref<Toggle>> others = group_->toggles_;
        for (const Ref<Toggle>& other : others)
            if (other && other.Get() != this && other->isOn_) other->Set(false, isQuiet);
    }
    if (!isNew || isQuiet) return;
    Guard([&] { onChange_(on); }, [&] { return Path(); });
    Guard([&] { Switched.RaiseStrict(on); }, [&] { return Path(); });
}

void Toggle::OnPointerClick(const PointerEvent& event) {
    // Without AllowsNone a tap can't switch off the active toggle of a group; SetOn(false) still
    // can.
    if (event.isMistaken || !IsInteractable() || (isOn_ && group_ && !group_->AllowsNone())) return;
    SetOn(!isOn_);
}

Ref<Toggle> ToggleGroup::Selected() const {
    for (const Ref<Toggle>& toggle : toggles_)
        if (toggle && toggle->IsOn()) return toggle;
    return nullptr;
}

}  // namespace hearth
