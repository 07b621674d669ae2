/*
 * Places an unseen rectangle over a box given in pixels, widened or flattened to suit the mask's
 * shape. The position stays in pixels, while the size is divided by the canvas scale.
 */
#include "story/tutorial/screen/view/TutorialAuxiliaryRect.h"

#include "core/GameRegister.h"
#include "engine/content/ComponentType.h"
#include "ui/hud/AppMenu.h"

namespace hearth {

HEARTHFOLD_COMPONENT(TutorialAuxiliaryRect);

void TutorialAuxiliaryRect::Enclose(const Box& box, InvertMaskShape shape) {
    Vector2 size = box.size;
    // A box of 30 by 40 gets a circle of diameter 50.
    if (shape == InvertMaskShape::Circle)
        size = Vector2(1, 1) * size.Length();  // through the corners
    else if (shape == InvertMaskShape::Ellipse)
        size.y = size.x * 0.390625f;  // as the controls that it is used for
    Rect().SetPosition({box.Center(), Rect().Position().z});
    Rect().SetSize(size / GameRegister::Get<AppMenu>().GetCanvasScaleFactor());
}

}  // namespace hearth
