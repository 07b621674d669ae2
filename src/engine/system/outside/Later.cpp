/*
 * Runs an action later, as a routine on the scene's host.
 */
#include "engine/system/outside/Later.h"

#include "engine/frame/Routine.h"
#include "engine/scene/Scene.h"

namespace hearth {

namespace {

// Takes both by value, since the routine outlives the call that started it.
Routine WaitAndDo(double seconds, Action action) {
    co_await Seconds(seconds);
    action.CallIfAlive();
}

}  // namespace

void Later(double seconds, Action action) {
    Routines::Get().Start(Scene::Get().Host(), WaitAndDo(seconds, std::move(action)), {.isUnscaled = true});
}

}  // namespace hearth
