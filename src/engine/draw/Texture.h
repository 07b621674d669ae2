#pragma once

#include "engine/base/Vector.h"

struct SDL_Texture;

namespace hearth {

// A picture on the graphics card. Small ones share one, so that they can be drawn together.
class Texture {
public:
    Vector2 Size() const { return size_; }

private:
    friend class Renderer;

    SDL_Texture* handle_ = nullptr;
    Vector2 size_;
    Vector2 white_{-1, -1};  // where plain colours are read; outside when there is no such place
};

}  // namespace hearth
