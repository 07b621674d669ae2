/*
 * Gives the version as text and turns the net income share into text and back.
 */
#include "core/GameSettings.h"

#include <cmath>

#include "engine/base/Text.h"

namespace hearth {

std::string GameSettings::AppVersion() {
    return "0." HEARTHFOLD_VERSION;
}

std::string GameSettings::NetIncomeCoeffAsString() {
    return ToText(NetIncomeCoeff);
}

void GameSettings::SetNetIncomeCoeffAsString(std::string_view text) {
    const std::optional<double> number = ParseDouble(text);
    // NaN already fails the comparison with 0, but infinity passes it and needs its own check.
    if (number && *number > 0 && std::isfinite(*number)) NetIncomeCoeff = *number;
}

}  // namespace hearth
