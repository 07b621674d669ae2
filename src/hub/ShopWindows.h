/*
 * Declares the window side of ShopScreens, so that the economy can ask for screens through the
 * interface alone.
 */
#pragma once

#include "notices/ShopScreens.h"

namespace hearth {

// The windows that the economy opens.
class ShopWindows : public ShopScreens {
public:
    void ShowNotEnough(AssetKind kind) override;
    // Must be followed by ShowAtOnce or another release of the same counters, which otherwise
    // stand still.
    void AwaitAwards(const std::vector<GenericAwardStructure>& awards) override;
    void ShowAtOnce(const std::vector<GenericAwardStructure>& awards) override;
    void ShowBought(const std::vector<GenericAwardStructure>& awards) override;
    void RefreshShop() override;
    bool ShowOffer(const std::string& key) override;
    bool IsBankOpen() const override;
    bool WasBankSeen() const override;
    bool IsBoardOpen() const override;
    // True also during quest animations, with no window open.
    bool IsBusy() const override;
    void OfferPromotions() override;
    void ExpectLoginReward(const std::vector<GenericAwardStructure>& awards) override;
    bool ShowLoginReward(const LoginRewardStructure& gift) override;
};

}  // namespace hearth
