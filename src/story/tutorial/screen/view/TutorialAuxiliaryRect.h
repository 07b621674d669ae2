#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"
#include "ui/widgets/InvertMask.h"

namespace hearth {

// An unseen rectangle around what the player shall touch. The mask's hole follows it.
class TutorialAuxiliaryRect : public Component {
    BOOST_DESCRIBE_CLASS(TutorialAuxiliaryRect, (Component), (), (), ())

public:
    // In pixels, with the room that the shape needs.
    void Enclose(const Box& box, InvertMaskShape shape);
};

}  // namespace hearth
