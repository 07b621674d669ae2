#pragma once

#include <cstdint>
#include <span>

#include "engine/base/Color.h"
#include "engine/base/Vector.h"
#include "engine/scene/Transform.h"

namespace hearth {

class Texture;

// A part of a texture that holds one picture. Texture places run from 0 to 1, the first row of the picture on top.
struct TextureRegion {
    const Texture* texture = nullptr;
    Vector2 topLeft, bottomRight{1, 1};
};

struct Color8 {
    std::uint8_t r = 255, g = 255, b = 255, a = 255;

    Color8() = default;
    Color8(Color color);
};

// A corner of a triangle: its place in pixels of the logical screen (origin lower left), its colour and its place in
// the texture.
struct Vertex {
    Vector2 position;
    Color8 color;
    Vector2 texture;
};

enum class Blend { Normal, Additive };

// Takes what is drawn in a frame, back to front, and hands it to the graphics card in as few pieces as it can. It is
// only there while a frame is really drawn; a headless frame without a picture never makes one.
class Painter {
public:
    virtual ~Painter() = default;

    // `indices` are three for each triangle. No texture: plain colours.
    virtual void Triangles(const Texture* texture, std::span<const Vertex> corners, std::span<const int> indices,
                           Blend blend = Blend::Normal) = 0;
    // Two triangles around a rectangle that `place` puts onto the screen.
    void Quad(const TextureRegion& region, const Matrix& place, const Box& box, Color color,
              Blend blend = Blend::Normal);

    // Until the matching Pop nothing outside of this box and those around it is drawn.
    virtual void PushClip(const Box& pixels) = 0;
    virtual void PopClip() = 0;

    // Real pixels of the window for one of the logical screen: pictures and letters are made in this fineness.
    virtual float Fineness() const = 0;
    // Another number when the card has lost what was put onto it: places in textures that somebody kept are void then.
    virtual int Generation() const { return 0; }
};

}  // namespace hearth
