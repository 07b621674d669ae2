/*
 * Turns each draw call into a piece that a test can examine afterwards. Triangles resolves the
 * indices into a plain run of corners and attaches the clip that was pushed last and not yet
 * popped, so pushes and pops have to surround the draws they are meant for. Bounds and Covers then
 * answer from the stored corners alone.
 */
#pragma once

#include <optional>
#include <vector>

#include "engine/draw/Painter.h"

namespace hearth {

// Keeps what it is told to draw.
struct RecordingPainter final : Painter {
    struct Piece {
        std::vector<Vertex> corners;  // three for each triangle
        std::optional<Box> clip;

        Box Bounds() const {
            // Starts from the first corner, so the piece needs at least one.
            Vector2 low = corners.front().position, high = low;
            for (const Vertex& corner : corners) {
                low = {std::min(low.x, corner.position.x), std::min(low.y, corner.position.y)};
                high = {std::max(high.x, corner.position.x), std::max(high.y, corner.position.y)};
            }
            return {low, high - low};
        }
        // Whether a triangle lies over this pixel with any colour in it.
        bool Covers(Vector2 p) const {
            const auto side = [](Vector2 a, Vector2 b, Vector2 c) {
                return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
            };
            for (std::size_t i = 0; i + 2 < corners.size(); i += 3) {
                const Vector2 a = corners[i].position, b = corners[i + 1].position, c = corners[i + 2].position;
                const float ab = side(a, b, p), bc = side(b, c, p), ca = side(c, a, p);
                // The signs agree when the point lies inside, whichever way round the corners run.
                // Zero passes both tests, so edges belong to the triangle. For (0,0), (4,0), (0,4)
                // and the point (1,1) the sides are 4, 8 and 4.
                if ((ab >= 0 && bc >= 0 && ca >= 0) || (ab <= 0 && bc <= 0 && ca <= 0)) return true;
            }
            return false;
        }
    };
    std::vector<Piece> pieces;
    std::vector<Box> clips;

    void Triangles(const Texture*, std::span<const Vertex> corners, std::span<const int> indices, Blend) override {
        Piece& piece = pieces.emplace_back();
        for (const int index : indices) piece.corners.push_back(corners[static_cast<std::size_t>(index)]);
        if (!clips.empty()) piece.clip = clips.back();
    }
    void PushClip(const Box& pixels) override { clips.push_back(pixels); }
    void PopClip() override { clips.pop_back(); }
    float Fineness() const override { return 1; }
};

}  // namespace hearth
