#include "story/tutorial/screen/view/TutorialAuxiliaryRect.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "engine/content/ComponentType.h"
#include "ui/hub/AppMenu.h"

namespace hearth {

HEARTHFOLD_COMPONENT(TutorialAuxiliaryRect);

void TutorialAuxiliaryRect::Enclose(const std::vector<Box>& boxes, InvertMaskShape shape) {
    Vector2 min = boxes.at(0).min, max = min;
    for (const Box& box : boxes) {
        min = {std::min(min.x, box.min.x), std::min(min.y, box.min.y)};
        max = {std::max(max.x, box.Max().x), std::max(max.y, box.Max().y)};
    }
    Vector2 size = max - min;
    if (shape == InvertMaskShape::Circle)
        size = Vector2(1, 1) * size.Length();  // through the corners
    else if (shape == InvertMaskShape::Ellipse)
        size.y = size.x * 0.390625f;  // as the controls that it is used for
    Rect().SetPosition({Lerp(min, max, 0.5f), Rect().Position().z});
    Rect().SetSize(size / GameRegister::Get<AppMenu>().GetCanvasScaleFactor());
}

}  // namespace hearth
