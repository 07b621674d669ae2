/*
 * Pairs each .sco score below a content folder with its rendered file below HEARTHFOLD_SOUNDS,
 * which has the same relative path and ends in .ogg under music and in .wav elsewhere.
 */
#include "engine/sound/SoundFolder.h"

#include <algorithm>

#include "engine/base/ContentFolder.h"

namespace hearth {

std::vector<SoundFile> SoundFiles(const std::filesystem::path& folder) {
    const std::filesystem::path scores = ContentFolder() / "sounds";
    std::vector<SoundFile> files;
    std::error_code ignored;  // no such folder, no sounds
    for (const auto& entry : std::filesystem::recursive_directory_iterator(scores / folder, ignored)) {
        if (entry.path().extension() != ".sco") continue;
        std::filesystem::path place = entry.path().lexically_relative(scores).replace_extension();
        std::filesystem::path file = std::filesystem::path(HEARTHFOLD_SOUNDS) / place;
        file += *place.begin() == "music" ? ".ogg" : ".wav";
        files.push_back({std::move(place), std::move(file)});
    }
    // Directories are walked in no certain order; Sounds takes its variations in this one.
    std::ranges::sort(files, {}, &SoundFile::place);
    return files;
}

}  // namespace hearth
