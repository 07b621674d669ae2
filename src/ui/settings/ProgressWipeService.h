#pragma once

#include <string>

#include "data/sync/ServerService.h"

namespace hearth {

// Lets the player begin from scratch: after a warning and a code that has to be copied, the server and this device
// forget all progress, and the game ends.
class ProgressWipeService : public ServerService {
public:
    void StartWipe();
    // This device alone forgets.
    static void WipeDevice();

private:
    void AskForCode();
    void SendWipe(const std::string& code);
};

}  // namespace hearth
