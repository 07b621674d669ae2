#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/ui/LayoutWish.h"

namespace hearth {

// Says how much room its object wants from the group around it, in place of what its text or picture would want.
class LayoutElement final : public Component {
    BOOST_DESCRIBE_CLASS(LayoutElement, (Component), (), (),
                         (ignoresLayout_, minWidth_, minHeight_, preferredWidth_, preferredHeight_, flexibleWidth_,
                          flexibleHeight_))

public:
    // Takes no room and is left where it is.
    bool IgnoresLayout() const { return ignoresLayout_; }

    // Negative: no opinion.
    void SetMin(float width, float height) { minWidth_ = width, minHeight_ = height; }
    void SetPreferred(float width, float height) { preferredWidth_ = width, preferredHeight_ = height; }
    void SetFlexible(float width, float height) { flexibleWidth_ = width, flexibleHeight_ = height; }

    // Its opinions over those of others.
    LayoutWish Over(LayoutWish wish, Axis axis) const;

private:
    bool ignoresLayout_ = false;
    float minWidth_ = -1, minHeight_ = -1;
    float preferredWidth_ = -1, preferredHeight_ = -1;
    float flexibleWidth_ = -1, flexibleHeight_ = -1;
};

}  // namespace hearth
