#pragma once

// Parameters of the configuration by which both game and server go, each with what it is until somebody says otherwise.
// A flag is 1 for yes.
namespace hearth {

template <class T>
struct NamedParameter {
    const char* name;
    T otherwise;
};

namespace NamedParameters {

inline constexpr NamedParameter<int> EnergyRestorePeriod{"energy.restore.period", 240};  // seconds for one unit
inline constexpr NamedParameter<int> WheelRewardMultiplier{"wheel.reward.multiplier", 0};
inline constexpr NamedParameter<int> FirstGiftMarathonId{"GiftMarathon.firstMarathonId", -1};
inline constexpr NamedParameter<bool> TutorialMainAvailable{"tutorial.main.available", true};

}  // namespace NamedParameters

// Time gives energy back only up to here. No parameter says otherwise.
inline constexpr int EnergyRestoreLimit = 100;

}  // namespace hearth
