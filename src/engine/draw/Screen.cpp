/*
 * Keeps the logical screen's size, tells listeners when it really changes, and has the world
 * painted before the interface.
 */
#include "engine/draw/Screen.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Guard.h"
#include "engine/frame/Engine.h"

namespace hearth {

Screen& Screen::Get() {
    return Engine::Part<Screen>();
}

float Screen::CanvasScale() const {
    return std::min(size_.x / Canvas.x, size_.y / Canvas.y);
}

void Screen::SetSize(Vector2 pixels) {
    if (pixels == size_) return;
    size_ = pixels;
    Resized.Raise();
}

Vector2 Screen::SizeFor(Vector2 window) {
    if (window.x <= 0 || window.y <= 0) return Canvas;
    // The tighter side keeps its canvas length and the other grows: 540 by 1200 gives 0.5, so 1080
    // by 2400.
    const float scale = std::min(window.x / Canvas.x, window.y / Canvas.y);
    return {std::round(window.x / scale), std::round(window.y / scale)};
}

void Screen::Paint(Painter& painter) {
    PaintingWorld.Raise(painter);
    PaintingInterface.Raise(painter);
}

}  // namespace hearth
