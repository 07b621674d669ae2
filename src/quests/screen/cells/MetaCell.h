#pragma once

#include "board/screen/BoardGuest.h"

namespace hearth {

class NotificationLabel;
class TrackingTooltip;

// Among the orders under the board: how many repairs the player has the stars for, and the way to the dearest of them.
class MetaCell : public BoardGuest {
    BOOST_DESCRIBE_CLASS(MetaCell, (BoardGuest), (OnClick, tooltip, notificationLabel), (), ())

public:
    Ref<TrackingTooltip> tooltip;  // calls the player when the cell appears
    Ref<NotificationLabel> notificationLabel;

    void Rebuild() override;
    void GiveWay() override;
    void OnClick();

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};

}  // namespace hearth
