#pragma once

#include <vector>

#include "engine/draw/Painter.h"

namespace hearth {

// Triangles in an object's own units, as a graphic puts them together.
struct Mesh {
    std::vector<Vertex> corners;
    std::vector<int> indices;  // three for each triangle

    // The triangles from index `begin` on, up to the next part, share a texture.
    struct Part {
        const Texture* texture;
        Blend blend;
        std::size_t begin;
    };
    std::vector<Part> parts;

    void Clear();
    // For the triangles that follow. At first: none, so plain colours.
    void Use(const Texture* texture, Blend blend = Blend::Normal);
    // Answers the corner's number.
    int Corner(Vector2 place, Color8 color, Vector2 texture = {});
    void Triangle(int a, int b, int c);
    // The region of the texture over the whole box.
    void Quad(const Box& box, const TextureRegion& region, Color8 color);
};

}  // namespace hearth
