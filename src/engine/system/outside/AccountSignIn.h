#pragma once

#include <string>

#include "engine/base/Callback.h"

namespace hearth {

// Asks the player who they are on the platform that the game came from.
class AccountSignIn {
public:
    enum class Outcome { Success, Cancelled, Failed };
    struct Result {
        Outcome outcome = Outcome::Cancelled;
        std::string accountId, token;  // the token is a secret
        std::string error;
    };

    virtual ~AccountSignIn() = default;

    // Answers exactly once and never inside the call. A quiet one shows nothing to the player and fails where it would
    // have to.
    virtual void SignIn(bool isQuiet, Callback<void(const Result&)> answer) = 0;
};

}  // namespace hearth
