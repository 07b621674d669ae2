#pragma once

#include "engine/ui/LayoutGroup.h"

namespace hearth {

// Children in one line. They keep their own sizes unless the group controls these: then each gets what it wishes, and
// `expands` lets them share what is left over.
class LineLayoutGroup : public LayoutGroup {
    BOOST_DESCRIBE_CLASS(LineLayoutGroup, (LayoutGroup), (), (),
                         (spacing_, isReversed_, controlsWidth_, controlsHeight_, expandsWidth_, expandsHeight_))

public:
    float Spacing() const { return spacing_; }
    void SetSpacing(float spacing) { spacing_ = spacing, Changed(); }
    // The last child comes first.
    void SetReversed(bool isReversed) { isReversed_ = isReversed, Changed(); }
    void SetControls(bool width, bool height) { controlsWidth_ = width, controlsHeight_ = height, Changed(); }

    void Measure(Axis axis) override;
    void Arrange(Axis axis) override;

protected:
    explicit LineLayoutGroup(Axis line) : line_(line) {}
    LayoutWish RoomFor(const Child& child, Axis axis) const override;

private:
    bool Controls(Axis axis) const { return axis == Axis::Horizontal ? controlsWidth_ : controlsHeight_; }
    void ArrangeAlong();
    void ArrangeAcross(Axis axis);

    const Axis line_;
    float spacing_ = 0;
    bool isReversed_ = false;
    bool controlsWidth_ = false, controlsHeight_ = false;
    bool expandsWidth_ = false, expandsHeight_ = false;
};

class HorizontalLayoutGroup : public LineLayoutGroup {
    BOOST_DESCRIBE_CLASS(HorizontalLayoutGroup, (LineLayoutGroup), (), (), ())
public:
    HorizontalLayoutGroup() : LineLayoutGroup(Axis::Horizontal) {}
};

class VerticalLayoutGroup : public LineLayoutGroup {
    BOOST_DESCRIBE_CLASS(VerticalLayoutGroup, (LineLayoutGroup), (), (), ())
public:
    VerticalLayoutGroup() : LineLayoutGroup(Axis::Vertical) {}
};

}  // namespace hearth
