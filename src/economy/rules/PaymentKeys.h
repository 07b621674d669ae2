#pragma once

#include <string>
#include <string_view>

namespace hearth {

// What the game reads out of the names of payments and products. Whoever names one in content/server decides by it how
// the game treats it.
namespace PaymentKeys {

// A pack of crystals for real money.
inline bool IsCreditsPack(std::string_view key) {
    return key.find("hearthfold.currency.credits") != key.npos;
}
// The same with a number: sold once in place of the pack of that number, and gives more.
inline const std::string FirstPurchase = "hearthfold.discount.currency.credits.";
// An offer that has its own window, and stays out of the bank and of the offers beside the screen.
inline bool IsInstantOffer(std::string_view key) {
    return key.find("instant") != key.npos;
}
// Opens the paid awards of an event.
inline bool IsBattlePass(std::string_view key) {
    return key.find("battle.pass.activate") != key.npos;
}
inline constexpr std::string_view InstantEnergy = "instant.energy";
inline bool IsInstantEnergy(std::string_view key) {
    return key.find(InstantEnergy) != key.npos;
}

}  // namespace PaymentKeys

}  // namespace hearth
