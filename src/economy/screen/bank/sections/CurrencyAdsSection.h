#pragma once

#include <vector>

#include "data/resources/PaymentResource.h"
#include "economy/screen/bank/sections/BaseBankSection.h"
#include "engine/record/Shared.h"

namespace hearth {

class Button;
class Text;

// Stars or crystals for a chain of videos. Each adds something; the player takes it all when it is enough, and then the
// chain rests for a time. A layout places one and says what it gives: kind="COINS_ADS" or "CREDITS_ADS".
class CurrencyAdsSection : public BaseBankSection {
    BOOST_DESCRIBE_CLASS(CurrencyAdsSection, (BaseBankSection),
                         (kind, available, notAvailable, numbersCurrency, timer, btnWatch, OnClick), (), ())

public:
    BankProductType kind{};
    Ref<SceneObject> available, notAvailable;  // while it can be watched, and while it rests
    std::vector<Ref<Text>> numbersCurrency;    // what the player has after each video
    Ref<Text> timer;
    Ref<Button> btnWatch;

    void OnClick();
    void UpdateEverySecond() override;

protected:
    bool Fill() override;
    void OnFirstActive() override;

private:
    std::int64_t SecondsOfRest() const;
    void UpdateButton();
    void Watch(std::size_t step);
    void OnWatched(std::size_t steps);
    void LetFly();
    int AmountOf(std::size_t steps) const;  // of the first ones together

    std::vector<Shared<const PaymentResource>> chain_;
};

}  // namespace hearth
