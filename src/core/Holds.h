#pragma once

#include <memory>

#include "engine/base/Callback.h"
#include "engine/base/Guard.h"
#include "engine/frame/Engine.h"

namespace hearth {

// Something that is on as long as anybody wants it. Whoever takes a hold keeps it; letting go, by `hold = nullptr` or
// by being destroyed, gives it back, so no way out can leave the thing on for ever.
class Holds {
public:
    using Hold = std::shared_ptr<const void>;

    // `switchOff` is called when the last one has let go, but not any more when the game ends.
    [[nodiscard]] Hold Take(Action switchOff = nullptr) {
        if (Hold held = all_.lock()) return held;
        const Hold first(this, [switchOff](const void*) {
            if (switchOff && !Engine::Get().IsEnding()) Guard(switchOff, [] { return "the last hold"; });
        });
        all_ = first;
        return first;
    }
    bool Any() const { return !all_.expired(); }

private:
    std::weak_ptr<const void> all_;
};

}  // namespace hearth
