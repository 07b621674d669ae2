#include "engine/ui/LayoutElement.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/LayoutGroup.h"

namespace hearth {

void LayoutElement::SetIgnoresLayout(bool ignores) {
    ignoresLayout_ = ignores;
    const SceneObject* parent = Object().Parent();
    if (const Ref<LayoutGroup> group = parent ? parent->Get<LayoutGroup>() : nullptr) group->OnChildrenChanged();
}

LayoutWish LayoutElement::Over(LayoutWish wish, Axis axis) const {
    const bool isWidth = axis == Axis::Horizontal;
    const float min = isWidth ? minWidth_ : minHeight_, preferred = isWidth ? preferredWidth_ : preferredHeight_,
                flexible = isWidth ? flexibleWidth_ : flexibleHeight_;
    if (min >= 0) wish.min = min;
    if (preferred >= 0) wish.preferred = preferred;
    if (flexible >= 0) wish.flexible = flexible;
    return wish;
}

}  // namespace hearth
