/*
 * Keeps the shown number at the balance less the reserved amount and what flights still carry:
 * with a balance of 100 and flights of 10 and 5 it is 85. SetOut starts a flight, Land pays out
 * its shares and End removes it.
 */
#include "ui/hud/CurrencyCounter.h"

#include <algorithm>
#include <utility>

namespace hearth {

int CurrencyCounter::Coming() const {
    int coming = reserved_;
    for (const auto& flight : flights_) coming += flight->left;
    return coming;
}

void CurrencyCounter::Refresh(int balance) {
    shown_ = std::max(0, balance - Coming());
    if (isHeld_) shown_ = std::min(shown_, most_);
}

void CurrencyCounter::Hold() {
    // A second Hold keeps the limit of the first.
    if (!std::exchange(isHeld_, true)) most_ = shown_;
    for (const auto& flight : flights_) flight->endsHold = false;  // they belong to what came before
}

std::shared_ptr<CurrencyCounter::Flight> CurrencyCounter::SetOut(int amount, int balance) {
    // Must come before Missing, which would otherwise still count this amount as coming and give
    // the flight too little.
    reserved_ -= std::clamp(amount, 0, reserved_);
    const int missing = std::max(0, Missing(balance));
    flights_.push_back(std::make_shared<Flight>(Flight{std::clamp(amount, 0, missing), isHeld_}));
    Refresh(balance);
    return flights_.back();
}

void CurrencyCounter::Land(Flight& flight, int share, int balance) {
    const int landed = std::clamp(share, 0, flight.left);
    flight.left -= landed;
    // Raises the limit too, or a held counter would stand still while pictures land.
    most_ += landed;
    Refresh(balance);
}

void CurrencyCounter::End(const std::shared_ptr<Flight>& flight, int balance) {
    std::erase(flights_, flight);
    const auto endsHold = [](const auto& other) { return other->endsHold; };
    if (flight->endsHold && std::ranges::none_of(flights_, endsHold)) isHeld_ = false;
    Refresh(balance);
}

void CurrencyCounter::ForgetFlights() {
    // The flights stay listed until End; later landings are clamped to 0.
    for (const auto& flight : flights_) flight->left = 0;
}

}  // namespace hearth
