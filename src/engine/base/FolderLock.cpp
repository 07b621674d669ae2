#include "engine/base/FolderLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <system_error>

#include "engine/base/Files.h"
#include "engine/base/Log.h"

namespace hearth {

FolderLock::FolderLock(const std::filesystem::path& folder) {
    std::error_code failure;  // which the lock then meets too
    std::filesystem::create_directories(folder, failure);
    for (const std::filesystem::path& place : {folder, folder / "lock"}) MakeWritable(place);
    file_ = open((folder / "lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (file_ < 0) throw FileError("can't write to " + folder.string() + ": " + std::generic_category().message(errno));
    if (flock(file_, LOCK_EX | LOCK_NB) == 0) return;
    if (errno == EWOULDBLOCK) {
        close(file_);
        throw FolderTakenError("the game is already running with " + folder.string());
    }
    // Some folders on other machines know no locks: better to play without one than never.
    LogWarning("nothing keeps a second game away from " + folder.string() + ": " +
               std::generic_category().message(errno));
}

FolderLock::~FolderLock() {
    close(file_);
}

}  // namespace hearth
