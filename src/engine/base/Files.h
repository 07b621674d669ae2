#pragma once

#include <filesystem>
#include <optional>
#include <source_location>
#include <string>
#include <string_view>

#include "engine/base/Error.h"

namespace hearth {

class FileError : public Error {
public:
    explicit FileError(std::string message, std::source_location where = std::source_location::current())
        : Error("FileError", std::move(message), where) {}
};

// Where everything of this player is kept: preferences, saved games, logs. Only its owner can look inside. Until a
// folder is set, and after an empty one was, it is one of this run alone, gone at its end, so that no test ever touches
// a real player's game.
const std::filesystem::path& DataFolder();
void SetDataFolder(std::filesystem::path folder);  // an empty path: back to a new one of this run
// The player's folder in the home directory.
std::filesystem::path HomeDataFolder();

// What came back from a backup may be only to be read. Then its owner gets back the rights that the game gives.
void MakeWritable(const std::filesystem::path& fileOrFolder);

// There is no room left to save a game in.
bool IsDiskFull(const std::filesystem::path& folder);

// Puts the content in place of the whole file, or throws FileError and leaves the old one. A crash, kill -9 or a full
// disk in between leaves one or the other, never half of it; once this returns, not even a power cut loses it. Missing
// folders are made.
void ReplaceFile(const std::filesystem::path& file, std::string_view content);

// None when there is no such file; throws FileError when there is one that can't be read.
std::optional<std::string> ReadFile(const std::filesystem::path& file);

// Out of the way of what takes its place, as "….broken": somebody may still mend it.
void LayAside(const std::filesystem::path& file);
// For what can be made anew: one that can't be read is laid aside and counts as missing.
std::optional<std::string> ReadOrLayAside(const std::filesystem::path& file);

}  // namespace hearth
