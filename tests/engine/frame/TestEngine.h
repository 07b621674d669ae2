#pragma once

#include <chrono>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/frame/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"

namespace hearth {

// An engine of its own for one test, on a held clock and with the same chances every time.
struct TestEngine {
    TestEngine() {
        PrintLog(false);
        Clock::Get().Hold(std::chrono::sys_days(std::chrono::year(2026) / 6 / 1));
        Clock::Get().SetTimeScale(1);
        Random::Get().Seed(1);
    }
    ~TestEngine() { PrintLog(true); }

    Engine engine;
};

}  // namespace hearth
