#pragma once

#include <string>

#include "engine/base/Event.h"

namespace hearth {

// The service that can call players back while the game is closed.
class PushMessages {
public:
    virtual ~PushMessages() = default;

    // Asks for the name by which this installation is reached. It may come at any time, also a new one, or never.
    virtual void Register() = 0;
    Event<const std::string& /*token*/> TokenReceived;
};

}  // namespace hearth
