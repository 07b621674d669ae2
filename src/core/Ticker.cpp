/*
 * Calls the added tickables from one component's frame callback, and finds or makes the scene
 * object that carries it.
 */
#include "core/Ticker.h"

#include "engine/base/Clock.h"
#include "engine/base/Guard.h"
#include "engine/base/TypeName.h"
#include "engine/scene/Scene.h"

namespace hearth {

void TickBehaviour::Add(ITickable& tickable) {
    tickables_.push_back(&tickable);
}

void TickBehaviour::OnFrame() {
    const auto step = static_cast<float>(Clock::Get().Step());
    // The count is fixed before the loop because a Tick may add to the vector; indexing survives
    // the reallocation that this can cause.
    const std::size_t count = tickables_.size();
    for (std::size_t i = 0; i < count; ++i) {
        ITickable& tickable = *tickables_[i];
        Guard([&] { tickable.Tick(step); }, [&] { return "ticking " + TypeName(typeid(tickable)); });
    }
}

Ticker::Ticker() {
    const Ref<SceneObject> object = Scene::Get().Find("Ticker");
    behaviour_ = object ? object->GetOrAdd<TickBehaviour>() : Ref(&Scene::Get().Make("Ticker").Add<TickBehaviour>());
}

}  // namespace hearth
