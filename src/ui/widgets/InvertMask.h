#pragma once

#include <optional>

#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Shade.h"

namespace hearth {

enum class InvertMaskShape { Circle, Rect, Ellipse };

// The tutorial's darkness: all but a hole over what the player shall tap, and taps reach through the hole alone. The
// hole glides from one target to the next; there can be a second one. The layout invert_mask has its parts.
class InvertMask : public Component {
    BOOST_DESCRIBE_CLASS(InvertMask, (Component), (transparentPart, otherPart, shadedPart), (), ())

public:
    Ref<RectTransform> transparentPart;  // the hole
    Ref<RectTransform> otherPart;        // the second one
    Ref<Shade> shadedPart;

    // While the mask is switched off the hole is at once over the target. `cutFraction`, or else `cutAmount` in canvas
    // units, is cut off at the lower edge.
    void UpdateMask(const RectTransform& target, InvertMaskShape shape, std::optional<float> cutFraction = {},
                    std::optional<float> cutAmount = {});

    // In pixels; of no size for none.
    void SetOtherHole(const Box& box);

    // How much of its darkness is seen: 0 when the player shall see everything. Taps are kept away all the same.
    void SetDarkness(float share);
    // Darkens, once until MaskReset.
    void TweenToShadow(double duration, double delay = 0);
    void TweenFromShadow(double duration, double delay = 0);
    void MaskMoveTweenReset();  // the hole stays where it is
    void MaskReset();           // no darkness

private:
    Vector3 lastPlace_;
    Vector2 lastSize_;
    bool isFading_ = false;
    float darkness_ = 1;
};

}  // namespace hearth
