/*
 * Turns a sprite, or a plain colour, into the mesh of a UI rectangle. BuildMesh first drops what
 * would be invisible, then picks one way to draw: nine slices, repeated tiles, a radial fan or a
 * single quad. The order of these tests matters, as a sprite can qualify for several. Boxes count
 * y from below and texture regions from above, so each way flips y on its path from one to the
 * other.
 */
#include "engine/ui/Image.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"

namespace hearth {

namespace {

// Cuts a piece out of a region; `from` and `to` are shares of it, counted from its upper left.
TextureRegion Part(const TextureRegion& whole, Vector2 from, Vector2 to) {
    const Vector2 size = whole.bottomRight - whole.topLeft;
    return {whole.texture, whole.topLeft + size * from, whole.topLeft + size * to};
}

}  // namespace

void Image::SetSprite(Ref<Sprite> sprite) {
    isMissing_ = !sprite;
    sprite_ = sprite;
}

void Image::SetSprite(std::string_view name) {
    SetSprite(Sprites::Get().Find(name));
}

void Image::SetNativeSize() {
    if (sprite_) Rect().SetSize(sprite_->Size());
}

void Image::SetFillShare(float share) {
    // The mesh code takes the share as a part of the whole; beyond 1 a quad would reach outside
    // its box.
    fillShare_ = std::clamp(share, 0.0f, 1.0f);
}

void Image::SetFill(ImageFill fill, bool isReversed) {
    fill_ = fill;
    isFillReversed_ = isReversed;
}

// The smaller of the two ratios lets the whole picture fit: a 200 by 100 sprite in a box of 100 by
// 100 is scaled by 0.5 to 100 by 50, with 25 free above and below. A sprite without extent gets
// the full box, which avoids dividing by zero.
Box Image::PictureBox() const {
    const Box box = Rect().LocalBox();
    if (!keepsAspect_ || !sprite_ || sprite_->Size().x <= 0 || sprite_->Size().y <= 0) return box;
    const Vector2 own = sprite_->Size();
    const Vector2 size = own * std::min(box.size.x / own.x, box.size.y / own.y);
    return {box.Center() - size * 0.5f, size};
}

LayoutWish Image::WishFor(Axis axis) const {
    if (!sprite_) return {};
    return {0, axis == Axis::Horizontal ? sprite_->Size().x : sprite_->Size().y, 0};
}

void Image::BuildMesh(Mesh& mesh, float fineness) {
    if (isMissing_ || (fill_ != ImageFill::Whole && fillShare_ <= 0)) return;
    const Box box = PictureBox();
    if (box.size.x <= 0 || box.size.y <= 0) return;
    // Slices need the whole picture stretched freely, so a fill or a kept aspect turns them off.
    // Repeating comes next and ignores the fill.
    if (sprite_ && fill_ == ImageFill::Whole && !keepsAspect_ && !sprite_->NineSlice().IsNone())
        return BuildSlices(mesh, box, sprite_->Texture(fineness));
    if (sprite_ && repeats_) return BuildRepeated(mesh, box, sprite_->Texture(fineness));
    TextureRegion region;
    if (sprite_) {
        const Vector2 drawn = sprite_->Size();
        // A picture drawn larger than its own size needs a finer texture: 100 units stretched to
        // 200 ask for twice the fineness. The more stretched axis decides.
        region = sprite_->Texture(fineness * detail_ * std::max(box.size.x / drawn.x, box.size.y / drawn.y));
    }
    // A full share needs no fan and falls through to the plain quad.
    if (fill_ == ImageFill::Radial && fillShare_ < 1) return BuildRadial(mesh, box, region);

    // A horizontal share of 0.25 shows x from 0 to 0.25, or from 0.75 to 1 when reversed. The
    // texture is cut by the same shares, so the picture is uncovered and not squeezed.
    Vector2 from, to{1, 1};  // the shown part, seen from the lower left
    if (fill_ == ImageFill::Horizontal)
        (isFillReversed_ ? from.x : to.x) = isFillReversed_ ? 1 - fillShare_ : fillShare_;
    if (fill_ == ImageFill::Vertical) (isFillReversed_ ? from.y : to.y) = isFillReversed_ ? 1 - fillShare_ : fillShare_;
    mesh.Quad({box.min + box.size * from, box.size * (to - from)}, Part(region, {from.x, 1 - to.y}, {to.x, 1 - from.y}),
              GetColor());
}

void Image::BuildRepeated(Mesh& mesh, const Box& box, const TextureRegion& region) {
    const Vector2 own = sprite_->Size();
    // A step of 0 would keep the loops below from ending.
    if (own.x <= 0 || own.y <= 0) return;
    for (float y = 0; y < box.size.y; y += own.y) {
        for (float x = 0; x < box.size.x; x += own.x) {
            // The last tile is cut off, not squeezed: a width of 250 with tiles of 100 gives 100,
            // 100 and 50, the last with the left half of the texture.
            const Vector2 size{std::min(own.x, box.size.x - x), std::min(own.y, box.size.y - y)};
            mesh.Quad({{box.min.x + x, box.Max().y - y - size.y}, size},
                      Part(region, {0, 0}, {size.x / own.x, size.y / own.y}), GetColor());
        }
    }
}

// Corners and edges keep their width, the middle stretches. In a box that is too small the edges share what there is.
void Image::BuildSlices(Mesh& mesh, const Box& box, const TextureRegion& region) {
    const Sprite::Edges& edges = sprite_->NineSlice();
    const Vector2 own = sprite_->Size();
    // Edges of 20 and 20 in a box 30 wide shrink by 0.75 to 15 each, which leaves no middle. The
    // small minimum avoids dividing by zero when there are no edges.
    const float shrinkX = std::min(1.0f, box.size.x / std::max(edges.left + edges.right, 1e-3f));
    const float shrinkY = std::min(1.0f, box.size.y / std::max(edges.top + edges.bottom, 1e-3f));
    const std::array<float, 4> x{0, edges.left * shrinkX, box.size.x - edges.right * shrinkX, box.size.x};
    const std::array<float, 4> y{0, edges.bottom * shrinkY, box.size.y - edges.top * shrinkY, box.size.y};
    // Texture shares stay unshrunk: a narrowed edge still shows its whole picture.
    const std::array<float, 4> u{0, edges.left / own.x, 1 - edges.right / own.x, 1};
    const std::array<float, 4> v{1, 1 - edges.bottom / own.y, edges.top / own.y, 0};

    mesh.Use(region.texture);
    const Color8 color = GetColor();
    // The mesh may already hold corners, so the indices below start from here.
    const int first = static_cast<int>(mesh.corners.size());
    for (std::size_t row = 0; row < 4; ++row)
        for (std::size_t column = 0; column < 4; ++column)
            mesh.Corner(box.min + Vector2{x[column], y[row]}, color,
                        region.topLeft + (region.bottomRight - region.topLeft) * Vector2{u[column], v[row]});
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            const std::size_t c = static_cast<std::size_t>(column), r = static_cast<std::size_t>(row);
            // Skips slices without area, such as those of an edge of width 0.
            if (x[c + 1] <= x[c] || y[r + 1] <= y[r]) continue;
            // Corners lie four to a row from the bottom up, so + 1 is the right neighbour and + 4
            // the one above.
            const int corner = first + row * 4 + column;
            mesh.Triangle(corner, corner + 4, corner + 5);
            mesh.Triangle(corner, corner + 5, corner + 1);
        }
    }
}

// A fan around the middle, from the top clockwise, whose rim follows the picture's border.
void Image::BuildRadial(Mesh& mesh, const Box& box, const TextureRegion& region) {
    mesh.Use(region.texture);
    const Color8 color = GetColor();
    const auto corner = [&](Vector2 share) {  // from the lower left of the picture
        return mesh.Corner(box.min + box.size * share, color,
                           region.topLeft + (region.bottomRight - region.topLeft) * Vector2{share.x, 1 - share.y});
    };
    // Dividing by the larger component pushes the point from the circle out to the square: turn
    // 0.125 points equally right and up and lands on the upper right corner.
    const auto rim = [&](float turn) {
        const float angle = turn * 2 * std::numbers::pi_v<float>;
        Vector2 way{std::sin(angle), std::cos(angle)};
        way = way / std::max(std::abs(way.x), std::abs(way.y));
        if (isFillReversed_) way.x = -way.x;
        return corner(Vector2{0.5f, 0.5f} + way * 0.5f);
    };
    const int middle = corner({0.5f, 0.5f});
    int last = rim(0);
    // The fan needs a point at each corner of the picture, or it would cut across it. A share of
    // 0.5 makes triangles up to 0.125, 0.375 and 0.5, then stops.
    for (const float bend : {0.125f, 0.375f, 0.625f, 0.875f, 1.0f}) {
        const int next = rim(std::min(bend, fillShare_));
        mesh.Triangle(middle, last, next);
        last = next;
        if (bend >= fillShare_) break;
    }
}

}  // namespace hearth
