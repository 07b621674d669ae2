/*
 * Draws SVG files on the CPU into one surface, laying each later one over what is there. Draw()
 * yields pixels packed as ABGR8888; the constructor blends them as they are and swaps red and blue
 * once at the end, so that Pixels() shows ARGB8888. The view borrows the surface's memory and is
 * good only while the picture lives.
 */
#include "engine/draw/SvgPicture.h"

#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>

#include "engine/base/Log.h"

namespace hearth {

namespace {

PictureView View(const SDL_Surface& surface) {
    return {surface.w, surface.h, static_cast<std::uint32_t*>(surface.pixels), surface.pitch / 4};
}

// Colours aren't multiplied by their alpha. Take 200 at alpha 128 over an opaque 100: shown is
// 127, both is 255, and the channel becomes (200 * 128 + 100 * 127) / 255 = 150.
std::uint32_t Over(std::uint32_t below, std::uint32_t above) {
    const std::uint32_t alpha = above >> 24, shown = (below >> 24) * (255 - alpha) / 255, both = alpha + shown;
    // Both are clear, and the channels would be divided by zero.
    if (both == 0) return 0;
    const auto channel = [&](int shift) {
        return ((above >> shift & 0xff) * alpha + (below >> shift & 0xff) * shown) / both << shift;
    };
    return both << 24 | channel(16) | channel(8) | channel(0);
}

}  // namespace

void SvgPicture::Free::operator()(SDL_Surface* surface) const {
    SDL_FreeSurface(surface);
}

SvgPicture::Surface SvgPicture::Draw(const std::filesystem::path& file, int width, int height) {
    SDL_RWops* source = SDL_RWFromFile(file.c_str(), "rb");
    Surface drawn(source ? IMG_LoadSizedSVG_RW(source, width, height) : nullptr);
    if (source) SDL_RWclose(source);
    // Over() and the swap of colours count on this packing, so any other counts as a failure.
    if (drawn && drawn->format->format == SDL_PIXELFORMAT_ABGR8888) return drawn;
    LogError("The picture " + file.string() + " can't be drawn: " + SDL_GetError());
    return nullptr;
}

SvgPicture::SvgPicture(std::span<const std::filesystem::path> layers, Vector2 pixels) {
    for (const std::filesystem::path& file : layers) {
        Surface layer = Draw(file, static_cast<int>(pixels.x), static_cast<int>(pixels.y));
        if (!surface_) {
            surface_ = std::move(layer);
        } else if (layer) {
            const PictureView below = Pixels(), above = View(*layer);
            // The first file that could be drawn sets the size; of later ones only the part that
            // fits is blended.
            for (int row = 0; row < std::min(below.height, above.height); ++row) {
                std::uint32_t* const first = below.pixels + row * below.rowLength;
                std::transform(first, first + std::min(below.width, above.width), above.pixels + row * above.rowLength,
                               first, Over);
            }
        }
    }
    // Nothing could be drawn: one clear pixel gives Pixels() a surface to look at.
    if (!surface_) surface_.reset(SDL_CreateRGBSurfaceWithFormat(0, 1, 1, 32, SDL_PIXELFORMAT_ABGR8888));
    // Large ones take some megabytes, so they are changed where they are.
    const PictureView all = Pixels();
    // 0xff112233 becomes 0xff332211. Padding at the end of a row is swapped along with it.
    std::transform(all.pixels, all.pixels + all.rowLength * all.height, all.pixels, [](std::uint32_t pixel) {
        return (pixel & 0xff00ff00) | (pixel & 0xff) << 16 | (pixel >> 16 & 0xff);
    });
}

PictureView SvgPicture::Pixels() const {
    return View(*surface_);
}

}  // namespace hearth
