#pragma once

#include <string>

#include "engine/base/Callback.h"

namespace hearth {

// What the others of these services stand on where they run in a cloud.
class CloudServices {
public:
    virtual ~CloudServices() = default;

    // Answers exactly once and never inside the call: what went wrong, or nothing.
    virtual void Initialize(const std::string& environment, Callback<void(const std::string& error)> answer) = 0;
};

}  // namespace hearth
