#pragma once

#include "data/resources/BoosterItemResource.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

class Image;
class Text;

// How much is left of one kind of boost.
class BoosterCell : public Component {
    BOOST_DESCRIBE_CLASS(BoosterCell, (Component), (icon, label, type), (), ())

public:
    Ref<Image> icon;
    Ref<Text> label;
    BoosterAction type = BoosterAction::TierUp;

    // Hidden at 0.
    void SetValue(int count, bool isAnimated);
};

}  // namespace hearth
