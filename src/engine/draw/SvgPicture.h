#pragma once

#include <filesystem>
#include <memory>
#include <span>

#include "engine/draw/Renderer.h"

namespace hearth {

// The pixels of a drawing. Any thread may make one.
class SvgPicture {
public:
    // Of several files the later ones lie above the earlier ones. What can't be drawn is told and left out.
    SvgPicture(std::span<const std::filesystem::path> layers, Vector2 pixels);

    // To be handed to Renderer::Keep.
    PictureView Pixels() const;

private:
    struct Free {
        void operator()(SDL_Surface* surface) const;
    };
    using Surface = std::unique_ptr<SDL_Surface, Free>;
    static Surface Draw(const std::filesystem::path& file, int width, int height);

    Surface surface_;
};

}  // namespace hearth
