#pragma once

#include "engine/frame/Tween.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"

namespace hearth {

class Text;

// How far the player is to the next level of an event: "28/50" on a bar.
class PointsBar : public Component {
    BOOST_DESCRIBE_CLASS(PointsBar, (Component), (bar, label, fullWidth), (), ())

public:
    Ref<RectTransform> bar;
    Ref<Text> label;
    float fullWidth = 394;

    void Show(int points, int needed);
    // Fills the bar and counts as it grows.
    Tween Grow(int from, int to, int needed, double seconds);

    // A level that needs nothing is full.
    float WidthOf(int points, int needed) const;
    void SetLabel(int points, int needed);
};

}  // namespace hearth
