#pragma once

namespace hearth {

// Begins with what the device has kept of the last run: the configuration, then the player's profile. What is faulty is
// logged and left out; then nothing of the profile is saved until the server has sent its own, and none of it is sent.
void LoadLocalStore();

}  // namespace hearth
