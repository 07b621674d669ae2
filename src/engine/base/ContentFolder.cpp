#include "engine/base/ContentFolder.h"

#include <cstdlib>

namespace hearth {

const std::filesystem::path& ContentFolder() {
    static const std::filesystem::path folder = [] {
        const char* named = std::getenv("HEARTHFOLD_CONTENT");
        return std::filesystem::path(named && *named ? named : HEARTHFOLD_CONTENT);
    }();
    return folder;
}

}  // namespace hearth
