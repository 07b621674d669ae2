#pragma once

#include "engine/base/Color.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

// Holds for its object and everything below it: fades all together, and switches the pointer off.
class CanvasGroup final : public Component {
    BOOST_DESCRIBE_CLASS(CanvasGroup, (Component), (), (), (tint_, alpha_, isInteractable_, blocksPointer_))

public:
    // Multiplied with those above. At 0 nothing is drawn, but it takes the pointer all the same.
    float Alpha() const { return alpha_; }
    void SetAlpha(float alpha) { alpha_ = alpha; }

    // A colour that darkens or tones everything, as shade lies on a corner of the house. With the alpha in it.
    Color Tint() const { return tint_.WithAlpha(tint_.a * alpha_); }
    void SetTint(Color tint) { tint_ = tint; }

    // Off: controls look disabled and do nothing, but still lie in the way.
    bool IsInteractable() const { return isInteractable_; }
    void SetInteractable(bool interactable);

    // Off: the pointer reaches through to what lies underneath.
    bool BlocksPointer() const { return blocksPointer_; }
    void SetBlocksPointer(bool blocks) { blocksPointer_ = blocks; }

protected:
    void OnEnabled() override {
        if (!isInteractable_) TellControls();
    }
    void OnDisabled() override {
        if (!isInteractable_) TellControls();
    }

private:
    void TellControls();

    Color tint_;
    float alpha_ = 1;
    bool isInteractable_ = true;
    bool blocksPointer_ = true;
};

}  // namespace hearth
