#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

class NotificationLabel;
class TrackingTooltip;

// Among the orders under the board: how many repairs the player has the stars for, and the way to the dearest of them.
class MetaCell : public Component {
    BOOST_DESCRIBE_CLASS(MetaCell, (Component), (OnClick, tooltip, notificationLabel), (), ())

public:
    Ref<TrackingTooltip> tooltip;  // calls the player when the cell appears
    Ref<NotificationLabel> notificationLabel;

    void UpdateTask();
    void OnClick();

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};

}  // namespace hearth
