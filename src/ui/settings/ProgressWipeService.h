#pragma once

#include <string>

#include "data/sync/ServerService.h"

namespace hearth {

// Lets the player begin from scratch: after a warning and a code that has to be copied, the server and this device
// forget all progress, and the game ends.
class ProgressWipeService : public ServerService {
public:
    void StartWipe();
    // When the house is another one now, such as a new one: the text says why, and with the game's end this device
    // forgets what it has. Whoever has been asked isn't asked once more.
    void AskToRestart(std::string_view text);
    // This device alone forgets.
    static void WipeDevice();

private:
    void AskForCode();
    void SendWipe(const std::string& code);

    bool hasAsked_ = false;
};

}  // namespace hearth
