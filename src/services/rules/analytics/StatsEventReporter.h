#pragma once

#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Text.h"

namespace hearth {

// Tells the game server's statistics what players do and see, one exchange for each event. Nobody waits for it, and an
// event that gets lost is lost.
class StatsEventReporter {
public:
    static constexpr std::string_view AppLaunch = "appLaunch", BubbleSpawn = "bubbleSpawn", ShowConsent = "showGdpr",
                                      ConsentDecision = "gdprUserDecision";
    // The statistics know these too; nobody sends them.
    static constexpr std::string_view Tutorial = "tutorial", EnterBattle = "enterBattle", StageCleared = "stageCleared",
                                      AdTrackingDecision = "idfaUserDecision";

    // All values travel as texts; one that is none is left out.
    using Parameters = std::vector<std::pair<std::string_view, TextValue>>;
    void SendEvent(std::string_view type, const Parameters& parameters = {});
};

}  // namespace hearth
