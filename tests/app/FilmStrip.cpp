/*
 * Takes a small picture of the window every half second and lays the pictures out in rows on a
 * PNG. Watch grabs, shrinks and collects them in pictures_, which owns the surfaces until Save has
 * copied them to the strip and freed them. Save runs at 60 pictures, and once more from the
 * destructor for what is left over.
 */
#include "FilmStrip.h"

#include <SDL_image.h>

#include "engine/base/Clock.h"
#include "engine/draw/Screen.h"

namespace hearth {

FilmStrip::FilmStrip(Window& window, std::filesystem::path folder, std::string name)
    : window_(window), folder_(std::move(folder)), name_(std::move(name)), next_(Clock::Get().Time()) {}

void FilmStrip::Watch() {
    constexpr double Every = 0.5;
    if (Clock::Get().Time() < next_ - 0.01) return;
    // Counts on from the time that was due and not from now, so a late frame doesn't shift the
    // rhythm: due at 1.0 and taken at 1.2, the next is still due at 1.5.
    next_ += Every;
    const std::filesystem::path file = folder_ / (name_ + "-now.png");
    window_.SavePicture(file);
    SDL_Surface* const picture = IMG_Load(file.c_str());
    std::filesystem::remove(file);
    const Vector2 screen = Screen::Get().Size();
    const int width = screen.x < screen.y ? 216 : 432;
    const int height = static_cast<int>(static_cast<float>(width) * screen.y / screen.x);
    SDL_Surface* const small = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, picture->format->format);
    SDL_SoftStretchLinear(picture, nullptr, small, nullptr);
    SDL_FreeSurface(picture);
    pictures_.push_back(small);
    if (pictures_.size() == 60) Save();
}

void FilmStrip::Save() {
    constexpr int Across = 2160, Gap = 4;
    if (pictures_.empty()) return;
    const int width = pictures_[0]->w, height = pictures_[0]->h, inRow = Across / width;
    // Rounds up, so that a row begun gets its place: 25 pictures with 2160 / 216 = 10 in a row
    // need (25 + 9) / 10 = 3 rows.
    const int count = static_cast<int>(pictures_.size()), rows = (count + inRow - 1) / inRow;
    SDL_Surface* const strip = SDL_CreateRGBSurfaceWithFormat(0, inRow * (width + Gap), rows * (height + Gap), 32,
                                                              pictures_[0]->format->format);
    SDL_FillRect(strip, nullptr, ~0u);
    for (int i = 0; i < count; ++i) {
        SDL_Rect place{i % inRow * (width + Gap), i / inRow * (height + Gap), width, height};
        SDL_SetSurfaceBlendMode(pictures_[i], SDL_BLENDMODE_NONE);
        SDL_BlitSurface(pictures_[i], nullptr, strip, &place);
        SDL_FreeSurface(pictures_[i]);
    }
    pictures_.clear();
    IMG_SavePNG(strip, (folder_ / (name_ + (files_ ? "-" + std::to_string(files_ + 1) : "") + ".png")).c_str());
    SDL_FreeSurface(strip);
    ++files_;
}

}  // namespace hearth
