#pragma once

#include "core/Holds.h"
#include "engine/base/Ref.h"

namespace hearth {

class CanvasGroup;
class SceneObject;

// Covers the screen while the game waits for something and the player can do nothing else. Until the start has bound
// the object that does it, every call is ignored.
class LoadingOverlay {
public:
    void Bind(Ref<SceneObject> overlay);

    // For whoever waits for the server, which others may do at the same time: whatever else is shown and hidden
    // meanwhile, it stays until the last one has let go. The board rests as long.
    [[nodiscard]] Holds::Hold Hold();
    bool IsHeld() const { return holds_.Any(); }

    bool IsShown() const;
    void Show();
    // Takes the taps at once, but is only seen after the delay: most waiting ends before.
    void ShowFaded(double delay, double fadeDuration);
    // Takes the taps without being seen, while somebody else has the player's eyes.
    void Block() {
        if (overlay_) ShowAt(0);
    }
    void Hide() { SetVisible(false); }
    // Nobody can take it away while it is held.
    void SetVisible(bool isVisible);
    // Trembles, and is gone.
    void Shake(double duration);

private:
    void ShowAt(float alpha);

    Ref<SceneObject> overlay_;
    Ref<CanvasGroup> group_;
    Holds holds_;
};

}  // namespace hearth
