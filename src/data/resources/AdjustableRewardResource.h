#pragma once

#include <string>

#include "engine/record/Record.h"

namespace hearth {

// A reward of which designers set how often it may be won, and how likely it is beside others.
struct AdjustableRewardResource {
    std::string attempts;  // until the next reset
    std::string awardStr, key, resetPeriod;
    float weight = 0;
};
BOOST_DESCRIBE_STRUCT(AdjustableRewardResource, (), (attempts, awardStr, key, resetPeriod, weight))

}  // namespace hearth
