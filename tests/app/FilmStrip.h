#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "engine/draw/Window.h"

struct SDL_Surface;

namespace hearth {

// What was seen, in small pictures of one file: two a second, five seconds in a row on a phone, half of that on a wide
// screen. A long film has several files, 30 seconds each.
class FilmStrip {
public:
    FilmStrip(Window& window, std::filesystem::path folder, std::string name);
    ~FilmStrip() { Save(); }
    FilmStrip(const FilmStrip&) = delete;

    // Is called all the time, and takes a picture when it is due.
    void Watch();

private:
    void Save();

    Window& window_;
    std::filesystem::path folder_;
    std::string name_;
    double next_;
    int files_ = 0;
    std::vector<SDL_Surface*> pictures_;
};

}  // namespace hearth
