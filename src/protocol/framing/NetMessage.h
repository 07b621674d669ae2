#pragma once

namespace hearth {

// Whatever travels between game and server as a whole: requests, responses, pushes, and the envelope around them.
struct NetMessage {
    virtual ~NetMessage() = default;
};

}  // namespace hearth
