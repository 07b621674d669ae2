/*
 * Fills in the title and the progress of the tooltip, and leaves the showing, the timed hiding and
 * the callback to ShowFor of the base class.
 */
#include "board/screen/daily/DailyNotificationTooltip.h"

#include "engine/content/ComponentType.h"
#include "engine/ui/Text.h"

namespace hearth {

HEARTHFOLD_COMPONENT(DailyNotificationTooltip);

void DailyNotificationTooltip::Show(const std::string& title, const std::string& progress, double autoHideSeconds,
                                    Action onHidden) {
    titleTask->SetText(title);
    progressText->SetText(progress);
    ShowFor(autoHideSeconds, std::move(onHidden));
}

}  // namespace hearth
