/*
 * Does the work that layout groups share, and measures for size fitters: it finds the children
 * that take part, reads their wishes, places their rectangles and folds what decides the result
 * into one number. Gather stores plain pointers to the children's components, and the later steps
 * rely on them, so it has to run again after the tree has changed. A fitter keeps no such list and
 * looks through its object on each call.
 */
#include "engine/ui/LayoutGroup.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/ContentSizeFitter.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/Text.h"

namespace hearth {

namespace {

float On(Axis axis, Vector2 both) {
    return axis == Axis::Horizontal ? both.x : both.y;
}

struct Wisher {
    const LayoutElement* element = nullptr;
    const ILayoutWish* wish = nullptr;

    // A group knows best what its object needs; a picture behind it only says how it was drawn.
    explicit Wisher(const SceneObject& object) {
        // Among several candidates the last enabled one wins, until a group turns up, which
        // nothing after it replaces. The element is looked for before the candidate is skipped, so
        // one that comes after the group still counts.
        bool isGroup = false;
        for (const auto& component : object.Components()) {
            if (!component->IsEnabled()) continue;
            if (const auto* own = dynamic_cast<const LayoutElement*>(component.get())) element = own;
            const auto* candidate = dynamic_cast<const ILayoutWish*>(component.get());
            if (!candidate || isGroup) continue;
            wish = candidate;
            isGroup = dynamic_cast<const LayoutGroup*>(component.get()) != nullptr;
        }
    }
};

LayoutWish Wish(const LayoutElement* element, const ILayoutWish* wish, Axis axis) {
    const LayoutWish plain = wish ? wish->WishFor(axis) : LayoutWish();
    return element ? element->Over(plain, axis) : plain;
}

}  // namespace

float LayoutGroup::Child::Size(Axis axis) const {
    return On(axis, rect_->Size());
}

LayoutWish LayoutGroup::Child::WishFor(Axis axis) const {
    return Wish(element_, wish_, axis);
}

float LayoutGroup::Size(Axis axis) const {
    return On(axis, Rect().Size());
}

float LayoutGroup::PaddingAlong(Axis axis) const {
    return axis == Axis::Horizontal ? padding_.left + padding_.right : padding_.top + padding_.bottom;
}

float LayoutGroup::StartOffset(Axis axis, float length) const {
    // Negative when the content is longer than the padded room. A size of 200 with 10 of padding
    // on both sides and a length of 100 leaves 80 free; a share of 0.5 then starts it at 10 + 40 =
    // 50.
    const float free = Size(axis) - PaddingAlong(axis) - length;
    return PaddingBefore(axis) + free * On(axis, RoomBefore(alignment_));
}

void LayoutGroup::Place(const Child& child, Axis axis, float inset, float size) {
    RectTransform& rect = *child.rect_;
    Vector2 min = rect.AnchorMin(), max = rect.AnchorMax(), delta = rect.SizeDelta(), place = rect.AnchoredPosition();
    if (axis == Axis::Horizontal) {
        // With both anchors on the same edge the size delta is the size itself, whatever the
        // parent measures. An inset of 10, a size of 40 and a pivot of 0.5 give x = 30, and y =
        // -30 in the other branch, where places count downwards from the upper edge. The axis not
        // asked for is written back as it was read.
        min.x = max.x = 0;
        delta.x = size;
        place.x = inset + size * rect.Pivot().x;
    } else {
        min.y = max.y = 1;
        delta.y = size;
        place.y = -inset - size * (1 - rect.Pivot().y);
    }
    rect.SetAnchors(min, max);
    rect.SetSizeDelta(delta);
    rect.SetAnchoredPosition(place);
}

void LayoutGroup::Gather() {
    children_.clear();
    for (const auto& object : Object().Children()) {
        if (!object->IsSelfActive() || !object->GetTransform().AsRect()) continue;
        const Wisher wisher(*object);
        if (wisher.element && wisher.element->IgnoresLayout()) continue;
        Child& child = children_.emplace_back();
        child.rect_ = object->GetTransform().AsRect();
        child.element_ = wisher.element;
        child.wish_ = wisher.wish;
    }
}

std::uint64_t LayoutGroup::Inputs() const {
    // The one added keeps a group of revision 0, without size or children, from giving 0:
    // arranged_ starts with that value, and Layout::Update would take the group for arranged.
    std::uint64_t inputs = Mix(Mix(Revision() + 1, Size(Axis::Horizontal)), Size(Axis::Vertical));
    for (const Child& child : children_) {
        // Each step multiplies what came before, so the sequence of the children counts as well as
        // who they are.
        inputs = Mix(inputs, static_cast<std::uint64_t>(child.rect_->Object().Id()));
        for (const Axis axis : {Axis::Horizontal, Axis::Vertical}) inputs = Mix(inputs, RoomFor(child, axis));
    }
    return inputs;
}

void ContentSizeFitter::Measure(Axis axis) {
    const SizeFit fit = axis == Axis::Horizontal ? width_ : height_;
    if (fit == SizeFit::Free) return;
    // When the object has a group, its wish is the one stored by its last Measure, so the group
    // has to be measured for this axis before the fitter.
    const Wisher wisher(Object());
    const LayoutWish wish = Wish(wisher.element, wisher.wish, axis);
    // A preferred size below the smallest one gives way to it: min 50 and preferred 30 make 50.
    const float length = fit == SizeFit::Min ? wish.min : std::max(wish.min, wish.preferred);
    Vector2 size = Rect().Size();
    (axis == Axis::Horizontal ? size.x : size.y) = length;
    Rect().SetSize(size);
}

std::uint64_t ContentSizeFitter::Inputs() const {
    const Wisher wisher(Object());
    // The rectangle's own size is included, so a fitter also runs again when someone else has
    // resized it.
    std::uint64_t inputs = Mix(Mix(Revision() + 1, Rect().Width()), Rect().Height());
    for (const Axis axis : {Axis::Horizontal, Axis::Vertical})
        inputs = Mix(inputs, Wish(wisher.element, wisher.wish, axis));
    return inputs;
}

}  // namespace hearth
