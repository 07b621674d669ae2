#pragma once

#include <memory>

#include "story/screenplay/rules/ScreenplayAct.h"

namespace hearth {

// Makes acts of rows. Each kind of act makes itself known before main, beside its class:
//
//     const ScreenplayActKind<DelayAct> delay(ActType::Delay);
class ScreenplayActFactory {
public:
    using ActCreator = std::unique_ptr<ScreenplayAct> (*)(const ScreenplayActResource& row);

    // An unknown kind becomes an act that only says so when it is played.
    static std::unique_ptr<ScreenplayAct> Create(const ScreenplayActResource& row);
    static void Register(ActType type, ActCreator creator);
};

template <class Act>
struct ScreenplayActKind {
    explicit ScreenplayActKind(ActType type) {
        ScreenplayActFactory::Register(type, [](const ScreenplayActResource& row) -> std::unique_ptr<ScreenplayAct> {
            return std::make_unique<Act>(row);
        });
    }
};

}  // namespace hearth
