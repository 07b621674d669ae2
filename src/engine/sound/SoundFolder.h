#pragma once

#include <filesystem>
#include <vector>

namespace hearth {

// One score of content/sounds and the file that the build rendered from it.
struct SoundFile {
    // Below content/sounds, without an ending: "effects/Click", "music/MainTheme/Home_music".
    std::filesystem::path place;
    std::filesystem::path file;
};

// All scores below a folder of content/sounds, by name. How to write one: docs/sounds.md.
std::vector<SoundFile> SoundFiles(const std::filesystem::path& folder);

}  // namespace hearth
