#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <span>
#include <string>

#include "engine/base/Vector.h"

namespace hearth {

// What the player, or a program that plays, asked for on the command line. People automate with these names.
struct Options {
    bool isHelpAsked = false;
    bool isHeadless = false;
    std::optional<double> seconds;  // then the run ends
    std::filesystem::path picture;  // of its last moment
    std::filesystem::path script;
    std::optional<std::uint64_t> seed;
    std::filesystem::path dataFolder;
    std::string server;
    Vector2 window;  // none: as large as suits the display
    std::string look;

    // Perhaps nobody is there then: such a run must never wait for a click. Without any limit the player ends the game.
    bool EndsByItself() const { return isHeadless || seconds || !script.empty(); }

    // Throws ArgumentError with a line for the player.
    static Options Read(std::span<const char* const> arguments);
    static const char* Help();
};

}  // namespace hearth
