#pragma once

#include "engine/draw/Sprites.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/ui/PointerEvents.h"

namespace hearth {

class Graphic;
class Image;

enum class ControlState { Normal, Highlighted, Pressed, Selected, Disabled };
BOOST_DESCRIBE_ENUM(ControlState, Normal, Highlighted, Pressed, Selected, Disabled)

// How a control shows its state: its graphic gets another tint, another sprite, or nothing changes.
enum class ControlLook { Tint, Sprites, None };
BOOST_DESCRIBE_ENUM(ControlLook, Tint, Sprites, None)

struct ControlColors {
    Color normal, highlighted, pressed{0.78f, 0.78f, 0.78f, 1}, selected, disabled{0.78f, 0.78f, 0.78f, 0.5f};
    float fadeSeconds = 0.1f;

    Color For(ControlState state) const;
};
BOOST_DESCRIBE_STRUCT(ControlColors, (), (normal, highlighted, pressed, selected, disabled, fadeSeconds))

// None: the graphic's own sprite.
struct ControlSprites {
    Ref<Sprite> highlighted, pressed, selected, disabled;
};
BOOST_DESCRIBE_STRUCT(ControlSprites, (), (highlighted, pressed, selected, disabled))

// What the player operates: the base of buttons, toggles and text fields.
class Control : public Component, public IPointerDown, public IPointerUp, public IPointerEnter, public IPointerExit {
    BOOST_DESCRIBE_CLASS(Control, (Component), (), (), (isInteractable_, graphic_, look_, colors_, sprites_))

public:
    bool IsInteractableItself() const { return isInteractable_; }
    // Its own flag, those of all groups around it, and it is active and enabled.
    bool IsInteractable() const;
    void SetInteractable(bool interactable);

    // What shows the state; from the start the graphic on the same object.
    Ref<Graphic> TargetGraphic() const { return graphic_; }
    const ControlColors& Colors() const { return colors_; }
    ControlState State() const { return state_; }
    // Looks again whether it is interactable, pressed or selected. Happens by itself when one of these changes.
    void RefreshState(bool atOnce = false);

    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnPointerEnter(const PointerEvent& event) override;
    void OnPointerExit(const PointerEvent& event) override;

protected:
    // Shows a new state, faded or at once. A look of one's own replaces this.
    virtual void ShowState(ControlState state, bool atOnce);
    virtual bool IsSelected() const { return false; }

    // A derived class that has its own calls these too.
    void OnBuilt() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    bool isInteractable_ = true;
    Ref<Graphic> graphic_;
    ControlLook look_ = ControlLook::Tint;
    ControlColors colors_;
    ControlSprites sprites_;

    ControlState state_ = ControlState::Normal;
    bool isPressed_ = false, isOver_ = false;
    Ref<Sprite> ownSprite_;
};

}  // namespace hearth
