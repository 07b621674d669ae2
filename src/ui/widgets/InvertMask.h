#pragma once

#include <optional>

#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Shade.h"

namespace hearth {

enum class InvertMaskShape { Circle, Rect, Ellipse };

// The tutorial's darkness: all but a hole over what the player shall tap, and taps reach through the hole alone. The
// hole glides from one target to the next. The layout invert_mask has its parts.
class InvertMask : public Component {
    BOOST_DESCRIBE_CLASS(InvertMask, (Component), (transparentPart, shadedPart), (), ())

public:
    Ref<RectTransform> transparentPart;  // the hole
    Ref<Shade> shadedPart;

    // While the mask is switched off the hole is at once over the target. `cutFraction`, or else `cutAmount` in canvas
    // units, is cut off at the lower edge.
    void UpdateMask(const RectTransform& target, InvertMaskShape shape, std::optional<float> cutFraction = {},
                    std::optional<float> cutAmount = {});

    // Darkens, once until MaskReset.
    void TweenToShadow(double duration, double delay = 0);
    void TweenFromShadow(double duration, double delay = 0);
    void MaskMoveTweenReset();  // the hole stays where it is
    void MaskReset();           // no darkness

private:
    Vector3 lastPlace_;
    Vector2 lastSize_;
    bool isFading_ = false;
};

}  // namespace hearth
