/*
 * Measures and arranges children in a line: along it their wishes add up, across it the largest
 * counts. Measure stores the totals with padding and spacing in them, and ArrangeAlong divides the
 * real size by these totals, so it must run after Measure for the same axis and treat each child's
 * wish in the same way.
 */
#include "engine/ui/LineLayoutGroup.h"

#include <algorithm>

namespace hearth {

LayoutWish LineLayoutGroup::RoomFor(const Child& child, Axis axis) const {
    // With min and preferred both at the present size, a child that is not controlled neither
    // gives way nor grows.
    if (!Controls(axis)) {
        const float size = child.Size(axis);
        return {size, size, 0};
    }
    LayoutWish wish = child.WishFor(axis);
    // ArrangeAcross clamps between these two, and std::clamp needs the lower bound not to exceed
    // the upper.
    wish.preferred = std::max(wish.preferred, wish.min);
    return wish;
}

void LineLayoutGroup::Measure(Axis axis) {
    const bool expands = axis == Axis::Horizontal ? expandsWidth_ : expandsHeight_;
    LayoutWish all;
    for (const Child& child : Children()) {
        LayoutWish room = RoomFor(child, axis);
        if (expands) room.flexible = std::max(room.flexible, 1.0f);
        if (axis == line_) {
            all = {all.min + room.min, all.preferred + room.preferred, all.flexible + room.flexible};
        } else {
            all = {std::max(all.min, room.min), std::max(all.preferred, room.preferred),
                   std::max(all.flexible, room.flexible)};
        }
    }
    float more = PaddingAlong(axis);
    // Spacing lies only between children: three of them with a spacing of 5 add 10. Without the
    // check for none, the unsigned count minus one would wrap round to a huge number.
    if (axis == line_ && !Children().empty()) more += spacing_ * static_cast<float>(Children().size() - 1);
    SetWish(axis, {all.min + more, all.preferred + more, all.flexible});
}

void LineLayoutGroup::Arrange(Axis axis) {
    if (axis == line_)
        ArrangeAlong();
    else
        ArrangeAcross(axis);
}

void LineLayoutGroup::ArrangeAlong() {
    const bool expands = line_ == Axis::Horizontal ? expandsWidth_ : expandsHeight_;
    const LayoutWish all = WishFor(line_);
    const float size = Size(line_);
    // Between the smallest and the preferred sizes all give way alike; what is left over goes to the flexible ones.
    const float comfort =
        all.preferred > all.min ? std::clamp((size - all.min) / (all.preferred - all.min), 0.0f, 1.0f) : 1;
    // With a preferred total of 200, a flexible total of 3 and a size of 260, 60 is left and each
    // share is worth 20. Without flexible children nothing is handed out, and the alignment
    // decides where the free room lies.
    const float left = all.flexible > 0 ? std::max(size - all.preferred, 0.0f) : 0;
    const float perShare = all.flexible > 0 ? left / all.flexible : 0;
    const Vector2 before = RoomBefore(ChildAlignment());

    const float used = all.min + (all.preferred - all.min) * comfort + left;
    // The totals contain the padding, which StartOffset takes off by itself, so it must not be
    // counted twice.
    float place = StartOffset(line_, used - PaddingAlong(line_));
    const std::size_t count = Children().size();
    for (std::size_t i = 0; i < count; ++i) {
        const Child& child = Children()[isReversed_ ? count - 1 - i : i];
        LayoutWish room = RoomFor(child, line_);
        // The same rise as in Measure; otherwise the shares would not add up to the total that
        // perShare was divided by.
        if (expands) room.flexible = std::max(room.flexible, 1.0f);
        // Min 20, preferred 60 and flexible 2 give 40 at a comfort of 0.5, and 60 + 40 = 100 at
        // full comfort with 20 per share.
        const float length = room.min + (room.preferred - room.min) * comfort + room.flexible * perShare;
        const float own = Controls(line_) ? length : child.Size(line_);
        // A child that keeps its own size is aligned within its slot: 40 in a slot of 100 with a
        // share of 0.5 moves in by 30.
        Place(child, line_, place + (length - own) * (line_ == Axis::Horizontal ? before.x : before.y), own);
        place += length + spacing_;
    }
}

void LineLayoutGroup::ArrangeAcross(Axis axis) {
    const bool expands = axis == Axis::Horizontal ? expandsWidth_ : expandsHeight_;
    const float inside = Size(axis) - PaddingAlong(axis);
    for (const Child& child : Children()) {
        // For a controlled child with min 20 and preferred 60, an inside of 100 gives 60, 40 gives
        // 40 and 10 gives 20. If it may stretch, 100 gives the full 100.
        const LayoutWish room = RoomFor(child, axis);
        float length = room.preferred;
        if (Controls(axis))
            length = expands || room.flexible > 0 ? std::max(inside, room.min)
                                                  : std::clamp(inside, room.min, room.preferred);
        Place(child, axis, StartOffset(axis, length), length);
    }
}

}  // namespace hearth
