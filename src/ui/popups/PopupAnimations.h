#pragma once

#include <utility>

#include "engine/frame/Tween.h"

namespace hearth {

class IPopupWindow;
class SceneObject;

// How a window comes and goes: it grows, or slides in from below, from the right or from the left.
enum class PopupAnimationKind {
    ScaleBounce = 0,
    DownUpBounce = 1,
    DownUpLineBounce = 2,  // without the bounce
    RightToLeftShift = 3,
    LeftToRightShift = 4,
};

// Opens and closes all windows of the game. They keep real time, also while the game's is stopped. Whoever calls plays
// the sounds.
namespace PopupAnimations {

// Switches the window on and moves its panel in. `onShown` is called when it has come to rest. Does nothing at all
// while the window moves; an open one comes in once more.
void Show(IPopupWindow& window, PopupAnimationKind kind, Action onShown = nullptr);

// Moves the panel out, switches the window off, and then calls `onHidden`. Does nothing at all, and calls nobody, when
// the window is not open or still moves.
void Hide(IPopupWindow& window, PopupAnimationKind kind, Action onHidden = nullptr);

// Windows stand side by side, and the one that opened last lies above the others. Show does this by itself.
void BringToFront(SceneObject& window);

// The sound of a part of a window that flies in: plays when the tween really begins.
const Action& PlayWindowPartSound();
template <class AnyTween>
AnyTween WithWindowPartSound(AnyTween tween) {
    std::move(tween).OnStart(PlayWindowPartSound());
    return tween;
}

}  // namespace PopupAnimations

}  // namespace hearth
