/*
 * Once built, finds the scroll view that a tap on this element turns.
 */
#include "ui/widgets/UICharItem.h"

#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

HEARTHFOLD_COMPONENT(UICharItem);

void UICharItem::OnBuilt() {
    scrollView_ = Object().GetAbove<SnapScrollView>();
}

}  // namespace hearth
