#pragma once

#include "engine/base/Event.h"
#include "engine/base/Vector.h"
#include "engine/scene/Transform.h"

namespace hearth {

class Painter;

// The logical screen: the pixels in which the interface is laid out and the pointer is told. It has the window's shape,
// also when that is pulled larger or maximised; a headless run or a test has one too.
class Screen {
public:
    static constexpr Vector2 Canvas{1080, 1920};

    static Screen& Get();

    Vector2 Size() const { return size_; }
    // Pixels for one canvas unit; the root of the interface carries it as its scale.
    float CanvasScale() const;

    // Tests set one whose scale is not 1.
    void SetSize(Vector2 pixels);
    // Between two frames. What hangs on the screen's edges and corners has followed by itself; whoever has worked out a
    // place or a size from the screen's does so again.
    Event<> Resized;
    // The canvas, lengthened on one side to the shape of such a window.
    static Vector2 SizeFor(Vector2 window);

    // The part of it that no notch or rounded corner covers: all of it, unless somebody says otherwise.
    Box SafeArea() const { return safeArea_.size.x > 0 ? safeArea_ : Box{{}, size_}; }
    void SetSafeArea(const Box& pixels) { safeArea_ = pixels; }

    // At most so many frames a second are shown; the display may allow fewer.
    int FrameRate() const { return frameRate_; }
    void SetFrameRate(int perSecond) { frameRate_ = perSecond; }

    // Raised in the draw phase of each frame that is really shown or kept as a picture: first the world, then the
    // interface on top of it. Everybody who has something to show paints it then.
    Event<Painter&> PaintingWorld, PaintingInterface;
    void Paint(Painter& painter);

private:
    Vector2 size_ = Canvas;
    Box safeArea_;
    int frameRate_ = 60;
};

}  // namespace hearth
