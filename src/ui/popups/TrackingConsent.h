#pragma once

namespace hearth::TrackingConsent {

// The player said whether advertisements may know them. Tells those who track, and the statistics.
void Decide(bool isAllowed);
// In this installation.
bool IsDecided();

}  // namespace hearth::TrackingConsent
