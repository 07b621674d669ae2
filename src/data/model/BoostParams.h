#pragma once

namespace hearth {

// What boosters have left on a generator. Each number counts down as it is used up.
struct BoostParams {
    int higherTierItems = 0;   // drops still to come out higher
    int tierIncrement = 0;     // by so many levels
    int noEnergyUseItems = 0;  // taps still free of energy
    int extraItems = 0;        // drops beside the regular stock

    void UseNoEnergy();
    void UseHigherTier();
    // Of two items that become one: the better of each.
    static BoostParams Merge(BoostParams a, BoostParams b);

    bool operator==(const BoostParams&) const = default;
};

}  // namespace hearth
