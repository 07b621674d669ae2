#pragma once

#include <memory>

#include "story/screenplay/ScreenplayAct.h"

namespace hearth {

class ScreenplayActFactory {
public:
    // An unknown kind becomes an act that only says so when it is played.
    static std::unique_ptr<ScreenplayAct> Create(const ScreenplayActResource& row);
};

// Each member of ActType has one, or the game doesn't link. It stands below the act's class:
//
//     IMPLEMENT_ACT(Delay, DelayAct)
template <ActType type>
std::unique_ptr<ScreenplayAct> MakeAct(const ScreenplayActResource& row);

#define IMPLEMENT_ACT(type, Act)                                                              \
    template <>                                                                               \
    std::unique_ptr<ScreenplayAct> MakeAct<ActType::type>(const ScreenplayActResource& row) { \
        return std::make_unique<Act>(row);                                                    \
    }

}  // namespace hearth
