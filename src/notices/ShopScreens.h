#pragma once

#include <string>
#include <vector>

#include "protocol/record/AwardRecords.h"

namespace hearth {

struct LoginRewardStructure;

// What everybody asks of the shop and of the windows around it. The main menu puts the real ones (ShopWindows) into the
// service register; in a game without a screen nothing is shown, and whoever waits for it goes on.
class ShopScreens {
public:
    virtual ~ShopScreens() = default;

    // Leads the player to where there is more of it.
    virtual void ShowNotEnough(AssetKind kind) {}
    // The player is about to get these. The counters wait until they are shown at once, or have flown there.
    virtual void AwaitAwards(const std::vector<GenericAwardStructure>& awards) {}
    virtual void ShowAtOnce(const std::vector<GenericAwardStructure>& awards) {}
    // What was just bought, and then lets it fly.
    virtual void ShowBought(const std::vector<GenericAwardStructure>& awards) {}
    // There are other products, prices or stocks than before.
    virtual void RefreshShop() {}

    // Opens the bank on this offer; when it closes, the popup queue goes on. False when it can't.
    virtual bool ShowOffer(const std::string& key) { return false; }
    virtual bool IsBankOpen() const { return false; }
    virtual bool WasBankSeen() const { return false; }  // in this run
    virtual bool IsBoardOpen() const { return false; }
    // A window is open, or the player is in the middle of something.
    virtual bool IsBusy() const { return false; }
    // The player has come home: perhaps it is time to ask for something.
    virtual void OfferPromotions() {}

    // The player has them since the log-in, but is shown them later.
    virtual void ExpectLoginReward(const std::vector<GenericAwardStructure>& awards) {}
    // A gift that came with the log-in; when its window closes, the popup queue goes on. False when there is nothing in
    // it to show.
    virtual bool ShowLoginReward(const LoginRewardStructure& gift) { return false; }
};

}  // namespace hearth
