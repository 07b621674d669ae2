#pragma once

#include <optional>
#include <string>

#include "engine/base/Callback.h"

namespace hearth {

// The shop that takes real money. What was paid for is given by the game's server, against the receipt.
class StoreGateway {
public:
    enum class Outcome { Paid, Cancelled, Failed };
    struct Result {
        Outcome outcome = Outcome::Cancelled;
        std::string receipt;  // no other purchase has this one
        std::string error;
    };
    struct Price {
        std::string text;  // as the player's country writes it
        double amount = 0;
    };

    virtual ~StoreGateway() = default;

    // None while the shop doesn't know the product: then the game's own price is shown.
    virtual std::optional<Price> PriceOf(const std::string& product) = 0;
    // `name` is what the player reads. Answers exactly once and never inside the call.
    virtual void Buy(const std::string& product, const std::string& name, Callback<void(const Result&)> answer) = 0;
};

}  // namespace hearth
