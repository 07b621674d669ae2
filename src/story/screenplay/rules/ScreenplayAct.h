#pragma once

#include <memory>
#include <vector>

#include "data/resources/ScreenplayActResource.h"
#include "engine/frame/Routine.h"

namespace hearth {

class IScreenplayContext;

// One step of a screenplay.
class ScreenplayAct {
public:
    ScreenplayAct(int number, ActType type) : Number(number), Type(type) {}
    virtual ~ScreenplayAct() = default;

    virtual bool IsInstant() const = 0;
    // Once, when all acts of the screenplay are there.
    virtual void Init(const std::vector<std::unique_ptr<ScreenplayAct>>& acts) {}

    const int Number;
    const ActType Type;
};

// The next act follows at once.
class InstantScreenplayAct : public ScreenplayAct {
public:
    using ScreenplayAct::ScreenplayAct;
    bool IsInstant() const override { return true; }
    virtual void Execute(IScreenplayContext& context) = 0;
};

// The next act waits until this one has ended.
class WaitingScreenplayAct : public ScreenplayAct {
public:
    using ScreenplayAct::ScreenplayAct;
    bool IsInstant() const override { return false; }
    virtual Routine Execute(IScreenplayContext& context) = 0;
};

}  // namespace hearth
