#pragma once

#include <filesystem>

#include "engine/base/Error.h"

namespace hearth {

class FolderTakenError : public Error {
public:
    explicit FolderTakenError(std::string message, std::source_location where = std::source_location::current())
        : Error("FolderTakenError", std::move(message), where) {}
};

// Nobody else can lock the folder while this lives: two programs that write to one folder ruin it. Also after kill -9
// it is free again. Where the file system knows no locks, a line in the log says so.
class FolderLock {
public:
    // Makes the folder where it is missing. Throws FolderTakenError, or FileError when it can't be written to.
    explicit FolderLock(const std::filesystem::path& folder);
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;

private:
    int file_;
};

}  // namespace hearth
