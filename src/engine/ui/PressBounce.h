#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/ui/PointerEvents.h"

namespace hearth {

// On a control: it gives way a little under the finger. Whatever else moves or scales it goes on unharmed.
class PressBounce : public Component, public IPointerDown {
    BOOST_DESCRIBE_CLASS(PressBounce, (Component), (), (), (depth_))

public:
    void OnPointerDown(const PointerEvent& event) override;

private:
    float depth_ = 0.07f;  // share of its size
};

}  // namespace hearth
