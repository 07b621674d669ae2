#pragma once

#include <map>
#include <string>
#include <utility>
#include <vector>

namespace hearth {

// By how much long animations of the home are shortened.
class SceneParamsTable {
public:
    SceneParamsTable() = default;
    // From the parameters of the configuration. An unreadable value is reported and shortens nothing.
    explicit SceneParamsTable(const std::map<std::string, std::string>& parameters);

    // From so many seconds on, so many seconds are taken off; the longest first.
    std::vector<std::pair<float, float>> DurationSubtractions;
};

}  // namespace hearth
