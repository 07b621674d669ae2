#pragma once

#include <vector>

#include "engine/frame/Routine.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"

namespace hearth {

class CanvasGroup;
class Image;

// How the bank comes and goes: its sections pop up one after another, and in the end the awning is pulled up.
class BankHeaderAnimator {
public:
    BankHeaderAnimator(Ref<RectTransform> header, Ref<CanvasGroup> content, Ref<Image> background,
                       std::vector<Ref<SceneObject>> sections);

    // All there, but for the sections, which have no size yet.
    void ResetView();
    Routine PlayShow(Action onShown);
    // `onHidden` is called after a frame, while the rest still fades; then the window is switched off.
    Routine PlayHide(Action onHidden, Ref<SceneObject> window, bool instantly);

private:
    Ref<RectTransform> header_;
    Ref<CanvasGroup> content_;
    Ref<Image> background_;
    std::vector<Ref<SceneObject>> sections_;  // from above
    float shownAlpha_ = 1, shownY_ = 0;
};

}  // namespace hearth
