#pragma once

#include <string>

#include "data/resources/PaymentResource.h"
#include "engine/base/Event.h"
#include "engine/record/Shared.h"

namespace hearth {

class PlayerProfile;

// A piggy bank into which each order puts some crystals. From a certain amount on the player can buy what is in it. The
// server counts; here is how much the player sees of it.
class PiggyBankController {
public:
    PiggyBankController();
    void Init();
    Event<> Changed;  // how much is in it, or whether there is one at all

    // The player has the level for it, and the server one for the player.
    bool IsAvailable() const;
    int Minimum() const;  // to be opened
    int Maximum() const;
    int CurrentAmount() const;
    bool IsFull() const { return IsAvailable() && CurrentAmount() >= Maximum(); }
    std::string GetProgressText() const;  // "120/300", "Full"

    // What opens it; none when the configuration has no such payment.
    Shared<const PaymentResource> Product() const;
    // True once for each time that it has become full, in whichever run.
    bool TakeFullNews();

private:
    void OnProfileUpdated(bool, bool);

    PlayerProfile& profile_;
    std::string told_;  // what was true at the last change
};

}  // namespace hearth
