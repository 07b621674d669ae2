/*
 * Makes a uniquely named temporary folder the data folder, and on destruction resets that setting
 * before deleting the folder.
 */
#pragma once

#include <filesystem>

#include "engine/base/Files.h"

namespace hearth {

// An empty data folder for one test.
struct TestFolder {
    TestFolder() {
        std::string name = (std::filesystem::temp_directory_path() / "hearthfold-test-XXXXXX").string();
        // mkdtemp writes the final name over the X's, so it needs a writable string.
        path = mkdtemp(name.data());
        SetDataFolder(path);
    }
    ~TestFolder() {
        SetDataFolder({});
        std::error_code ignored;
        std::filesystem::remove_all(path, ignored);
    }

    std::filesystem::path path;
};

}  // namespace hearth
