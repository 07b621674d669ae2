#pragma once

#include <string>

#include "ui/widgets/TrackingTooltip.h"

namespace hearth {

class Text;

// Says that one of today's tasks is done.
class DailyNotificationTooltip : public TrackingTooltip {
    BOOST_DESCRIBE_CLASS(DailyNotificationTooltip, (TrackingTooltip), (titleTask, progressText), (), ())

public:
    Ref<Text> titleTask, progressText;

    using TrackingTooltip::Show;
    void Show(const std::string& title, const std::string& progress, double autoHideSeconds, Action onHidden);
};

}  // namespace hearth
