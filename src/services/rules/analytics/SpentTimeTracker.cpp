/*
 * Runs a routine that adds a second at a time to the played total and checks it against three
 * marks. A stored flag for each mark keeps its event from being sent again in later runs.
 */
#include "services/rules/analytics/SpentTimeTracker.h"

#include "core/Wait.h"
#include "engine/base/Text.h"
#include "engine/system/Preferences.h"
#include "services/rules/analytics/MarketingAnalytics.h"

namespace hearth {

void SpentTimeTracker::StartCounting(int seconds) {
    seconds_ = seconds;
    // A former count is stopped first, or two routines would both add to the same seconds.
    counting_.Stop();
    counting_ = CoroutineManager::Start(Count());
}

Routine SpentTimeTracker::Count() {
    for (;;) {
        ++seconds_;
        CheckMilestones();
        co_await Seconds(1);
    }
}

void SpentTimeTracker::CheckMilestones() const {
    constexpr int tellingTime = 300;  // whoever was past a mark already when this was built is not told of late
    for (const int minutes : {30, 60, 120}) {
        // For 30 minutes the window runs from 1800 to 2100 seconds, both included.
        if (seconds_ < minutes * 60 || seconds_ > minutes * 60 + tellingTime) continue;
        Preferences& preferences = Preferences::Get();
        const std::string told = Format("SpentTimePrefs_{0}", minutes);
        // Leaving the whole loop loses nothing, as the windows don't overlap and no other mark can
        // be due.
        if (preferences.Has(told)) return;
        MarketingAnalytics::SendSpentTimeEvent(minutes);
        preferences.SetInt(told, 1);
        preferences.Save();
    }
}

}  // namespace hearth
