#pragma once

#include <vector>

#include "engine/scene/Component.h"

namespace hearth {

// A service that must do something in every frame without being a component.
class ITickable {
public:
    virtual ~ITickable() = default;
    virtual void Tick(float deltaTime) = 0;
};

// Calls those that were added, once a frame and in that order. One that fails is reported and called again next frame;
// the others go on.
class TickBehaviour : public Component {
public:
    // Added while the others are being called, it has its first turn in the next frame.
    void Add(ITickable& tickable);

protected:
    void OnFrame() override;

private:
    std::vector<ITickable*> tickables_;
};

class Ticker {
public:
    Ticker();
    void Add(ITickable& tickable) { behaviour_->Add(tickable); }

private:
    Ref<TickBehaviour> behaviour_;
};

}  // namespace hearth
