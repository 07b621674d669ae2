#pragma once

#include "engine/frame/Routine.h"
#include "engine/scene/Transform.h"
#include "ui/widgets/BaseTooltip.h"

namespace hearth {

// A tooltip that calls the player to something that moves, such as a cell of a strip: its tail stays with that, its
// body stays on the screen. After a while it goes by itself.
class TrackingTooltip : public BaseTooltip {
    BOOST_DESCRIBE_CLASS(TrackingTooltip, (BaseTooltip), (track, back), (), ())

public:
    Ref<RectTransform> track;
    Ref<RectTransform> back;  // the body

    void ShowFor(double seconds, Action onHidden = nullptr);
    void OnHideClick() override;

protected:
    void OnLateFrame() override { Follow(); }
    void OnDisabled() override;

private:
    void Follow();

    RoutineHandle autoHide_;
};

}  // namespace hearth
