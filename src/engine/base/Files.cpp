/*
 * Reads and replaces whole files through POSIX calls and keeps the one folder in which this run
 * stores its data. Where such a call fails, ErrorText() takes the reason from errno, so the text
 * has to be built before another call can change it. DataFolder() makes a temporary folder on
 * first need and SetDataFolder() swaps it, both on one static RunFolder.
 */
#include "engine/base/Files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <utility>

#include "engine/base/Log.h"

namespace hearth {

namespace {

namespace fs = std::filesystem;

std::string ErrorText(const char* what, const fs::path& file) {
    return std::string(what) + " " + file.string() + ": " + std::generic_category().message(errno);
}

// Owns one open file. Close() sets the number to -1 as it closes, so the destructor can't close
// the same number again after another open() was given it.
class Descriptor {
public:
    Descriptor(const fs::path& file, int flags) : number_(open(file.c_str(), flags | O_CLOEXEC, 0600)) {}
    ~Descriptor() { Close(); }
    Descriptor(const Descriptor&) = delete;
    Descriptor& operator=(const Descriptor&) = delete;

    explicit operator bool() const { return number_ >= 0; }
    int Number() const { return number_; }
    // Some file systems tell only here that the disk was full.
    bool Close() { return number_ < 0 || close(std::exchange(number_, -1)) == 0; }

private:
    int number_;
};

bool WriteAll(int descriptor, std::string_view content) {
    // write() may take only a part: of 100000 bytes a first call might take 65536, and the next
    // goes on with the other 34464. One that a signal interrupted is repeated.
    while (!content.empty()) {
        const ssize_t written = write(descriptor, content.data(), content.size());
        if (written < 0 && errno == EINTR) continue;
        if (written < 0) return false;
        content.remove_prefix(static_cast<std::size_t>(written));
    }
    return true;
}

void MakeFolder(const fs::path& folder) {
    if (folder.empty() || fs::is_directory(folder)) return;
    MakeFolder(folder.parent_path());
    // Another process may have made the folder since the check above, so EEXIST is fine if a
    // folder is there. This also covers "a/b/": its parent is "a/b", which the recursion has just
    // made.
    if (mkdir(folder.c_str(), 0700) != 0 && (errno != EEXIST || !fs::is_directory(folder)))
        throw FileError(ErrorText("can't make", folder));
}

struct RunFolder {
    fs::path folder;
    bool isTemporary = false;

    void Set(fs::path other) {
        if (isTemporary) {
            std::error_code ignored;
            fs::remove_all(folder, ignored);
        }
        folder = std::move(other);
        isTemporary = false;
    }
    ~RunFolder() { Set({}); }
};

RunFolder& Folder() {
    static RunFolder folder;
    return folder;
}

}  // namespace

const fs::path& DataFolder() {
    RunFolder& run = Folder();
    if (run.folder.empty()) {
        std::string name = (fs::temp_directory_path() / "hearthfold-XXXXXX").string();
        if (!mkdtemp(name.data())) throw FileError(ErrorText("can't make", name));
        run.folder = name;
        run.isTemporary = true;
    }
    return run.folder;
}

void SetDataFolder(fs::path folder) {
    // Made before the old folder is let go, so a failure here changes nothing. An empty path
    // passes through and leaves the field empty, the sign for DataFolder() to make a new temporary
    // one.
    MakeFolder(folder);
    Folder().Set(std::move(folder));
}

fs::path HomeDataFolder() {
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data) return fs::path(data) / "hearthfold";
    const char* home = std::getenv("HOME");
    return fs::path(home && *home ? home : ".") / ".local/share/hearthfold";
}

void MakeWritable(const fs::path& fileOrFolder) {
    std::error_code failure;  // whoever writes there meets it too
    const bool isFolder = fs::is_directory(fileOrFolder, failure);
    fs::permissions(fileOrFolder, isFolder ? fs::perms::owner_all : fs::perms::owner_read | fs::perms::owner_write,
                    failure);
}

bool IsDiskFull(const std::filesystem::path& folder) {
    constexpr std::uintmax_t neededRoom = 1 << 20;
    std::error_code unknown;
    const std::filesystem::space_info disk = std::filesystem::space(folder, unknown);
    return !unknown && disk.capacity > 0 && disk.available < neededRoom;
}

void ReplaceFile(const fs::path& file, std::string_view content) {
    MakeFolder(file.parent_path());
    fs::path beside = file;
    beside += ".new";
    unlink(beside.c_str());  // what an interrupted save has left may be only to be read
    Descriptor target(beside, O_WRONLY | O_CREAT | O_TRUNC);
    if (!target) throw FileError(ErrorText("can't write", beside));
    // The order matters: the content is on the disk before rename() gives it the real name, so
    // that name never stands for half a file. The copy lies in the same folder because rename()
    // can't cross file systems.
    if (!WriteAll(target.Number(), content) || fsync(target.Number()) != 0 || !target.Close() ||
        rename(beside.c_str(), file.c_str()) != 0) {
        FileError error(ErrorText("can't write", file));
        unlink(beside.c_str());
        throw error;
    }
    // The new name is part of the folder and reaches the disk with it.
    const Descriptor folder(file.has_parent_path() ? file.parent_path() : ".", O_RDONLY | O_DIRECTORY);
    if (folder) fsync(folder.Number());
}

std::optional<std::string> ReadFile(const fs::path& file) {
    const Descriptor source(file, O_RDONLY);
    if (!source) {
        if (errno == ENOENT || errno == ENOTDIR) return std::nullopt;
        throw FileError(ErrorText("can't read", file));
    }
    std::string content;
    struct stat facts{};
    // The size is only a hint for the memory; the loop reads on until read() returns 0, so a file
    // that has grown meanwhile is still read to its end.
    if (fstat(source.Number(), &facts) == 0) content.reserve(static_cast<std::size_t>(facts.st_size));
    char buffer[16384];
    for (;;) {
        const ssize_t count = read(source.Number(), buffer, sizeof(buffer));
        if (count == 0) return content;
        if (count < 0 && errno != EINTR) throw FileError(ErrorText("can't read", file));
        if (count > 0) content.append(buffer, static_cast<std::size_t>(count));
    }
}

void LayAside(const fs::path& file) {
    std::error_code isGone;
    fs::rename(file, file.string() + ".broken", isGone);
}

std::optional<std::string> ReadOrLayAside(const fs::path& file) {
    try {
        return ReadFile(file);
    } catch (const FileError& error) {
        LogWarning(error.Message() + "; it is laid aside");
        LayAside(file);
        return std::nullopt;
    }
}

}  // namespace hearth
