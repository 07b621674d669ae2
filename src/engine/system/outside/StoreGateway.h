#pragma once

#include <optional>
#include <string>

#include "engine/base/Event.h"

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

    // From now on the game hears of what was paid while nobody waited for an answer to Buy: it was killed while the
    // player paid, or a parent allowed it later. Told are purchases of this device only, since those of another one may
    // be another player's; and each again at every start, until the game has kept its receipt.
    virtual void Start() = 0;
    Event<const std::string& /*product*/, const std::string& /*receipt*/> PaidLate;
    // The game has kept this receipt, whichever way it came. Only now may the store close the purchase: until then
    // nobody else knows that it was paid.
    virtual void MarkKept(const std::string& receipt) = 0;

    // None while the shop doesn't know the product: then the game's own price is shown.
    virtual std::optional<Price> PriceOf(const std::string& product) = 0;
    // `name` is what the player reads. Always answers, exactly once and never inside the call: Cancelled when the
    // player turned away, and also while somebody else has yet to allow it.
    virtual void Buy(const std::string& product, const std::string& name, Callback<void(const Result&)> answer) = 0;
};

}  // namespace hearth
