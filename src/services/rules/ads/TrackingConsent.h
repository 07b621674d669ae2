#pragma once

#include <optional>

#include "engine/base/Event.h"

namespace hearth {

// Whether advertisements may know the player. What they said holds for this installation, until they change their mind.
class TrackingConsent {
public:
    // Tells those who track, and the statistics.
    void Decide(bool isAllowed);
    // None while nobody has asked them.
    std::optional<bool> Answer() const;

    Event<> Decided;
};

}  // namespace hearth
