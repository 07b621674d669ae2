/*
 * Locates the content folder and indexes its files by bare name. The folder is settled at the
 * first call and then kept; listing and naming files both start from it.
 */
#include "engine/base/ContentFolder.h"

#include <cstdlib>

#include "engine/base/Log.h"

namespace hearth {

const std::filesystem::path& ContentFolder() {
    static const std::filesystem::path folder = [] {
        const char* named = std::getenv("HEARTHFOLD_CONTENT");
        // An empty variable counts as unset.
        return std::filesystem::path(named && *named ? named : HEARTHFOLD_CONTENT);
    }();
    return folder;
}

std::map<std::string, std::filesystem::path, std::less<>> ContentFiles(const std::string& folder,
                                                                       const std::string& extension) {
    std::map<std::string, std::filesystem::path, std::less<>> files;
    std::error_code missing;
    // With `missing` passed, a folder that is not there gives an empty map instead of an
    // exception. The first file found under a name stays; a later one is only logged.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(ContentFolder() / folder, missing))
        if (entry.path().extension() == extension)
            if (const auto [file, isNew] = files.emplace(entry.path().stem().string(), entry.path()); !isNew)
                LogError(entry.path().string() + ":1: " + NameOfContent(file->second) + " has the same name");
    return files;
}

std::string NameOfContent(const std::filesystem::path& file) {
    return file.lexically_relative(ContentFolder().parent_path()).string();
}

}  // namespace hearth
