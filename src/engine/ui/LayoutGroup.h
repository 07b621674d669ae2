#pragma once

#include <span>
#include <vector>

#include "engine/scene/Transform.h"
#include "engine/ui/Alignment.h"
#include "engine/ui/LayoutController.h"

namespace hearth {

class LayoutElement;

struct Padding {
    float left = 0, right = 0, top = 0, bottom = 0;
};
BOOST_DESCRIBE_STRUCT(Padding, (), (left, right, top, bottom))

// Arranges the children of its object. The base of lines and grids, and of arrangements of one's own.
class LayoutGroup : public LayoutController, public ILayoutWish {
    BOOST_DESCRIBE_CLASS(LayoutGroup, (LayoutController), (), (), (padding_, alignment_))

public:
    const Padding& GetPadding() const { return padding_; }
    void SetPadding(const Padding& padding) { padding_ = padding, Changed(); }
    Alignment ChildAlignment() const { return alignment_; }
    void SetChildAlignment(Alignment alignment) { alignment_ = alignment, Changed(); }

    // As it was last measured.
    LayoutWish WishFor(Axis axis) const override { return wishes_[static_cast<int>(axis)]; }

protected:
    class Child {
    public:
        RectTransform& Rect() const { return *rect_; }
        float Size(Axis axis) const;
        LayoutWish WishFor(Axis axis) const;

    private:
        friend class LayoutGroup;
        RectTransform* rect_;
        const LayoutElement* element_;
        const ILayoutWish* wish_;
    };
    // Those that take part, in their order: switched on, rectangles, and not told to ignore the layout.
    std::span<const Child> Children() const { return children_; }

    // What counts of a child's size in this group. A group that takes no notice of it says so here.
    virtual LayoutWish RoomFor(const Child& child, Axis axis) const = 0;

    // What Measure found out for the groups around this one.
    void SetWish(Axis axis, LayoutWish wish) { wishes_[static_cast<int>(axis)] = wish; }

    float Size(Axis axis) const;
    float PaddingBefore(Axis axis) const { return axis == Axis::Horizontal ? padding_.left : padding_.top; }
    float PaddingAlong(Axis axis) const;  // on both sides together
    // From the left or upper edge to where something of this length begins when it is aligned in the padded room.
    float StartOffset(Axis axis, float length) const;
    // Puts a child so far from the left or upper edge, and gives it this size.
    static void Place(const Child& child, Axis axis, float inset, float size);

    void Gather() override;
    std::uint64_t Inputs() const override;

private:
    Padding padding_;
    Alignment alignment_ = Alignment::UpperLeft;
    std::vector<Child> children_;
    LayoutWish wishes_[2];
};

}  // namespace hearth
