#pragma once

#include "engine/frame/Tween.h"
#include "engine/record/Record.h"
#include "engine/ui/CanvasGroup.h"

namespace hearth {

// The dust of many years: as long as it is there, a room looks dull. It belongs to what a quest takes away, and then
// the room brightens.
class Dust final : public Component {
    BOOST_DESCRIBE_CLASS(Dust, (Component), (), (), (room_, tint_))

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    Ref<CanvasGroup> room_;
    Color tint_;
    TweenHandle brightening_;
};

}  // namespace hearth
