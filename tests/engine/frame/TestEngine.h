#pragma once

#include <chrono>
#include <cstdlib>
#include <string>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/frame/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"

namespace hearth {

// Simulated players have other luck with HEARTHFOLD_SEED=2.
inline std::uint64_t SeedOfPlay() {
    const char* const seed = std::getenv("HEARTHFOLD_SEED");
    return seed ? std::stoull(seed) : 1;
}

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
