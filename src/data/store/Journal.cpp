#include "data/store/Journal.h"

#include <fcntl.h>
#include <libdeflate.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <system_error>

#include "engine/base/Files.h"
#include "engine/base/Log.h"

namespace hearth {

namespace {

// An entry: the length and the checksum of what follows, its number, then for each table the lengths of its name and of
// its text, and the two. Each entry has the next number. Behind the newest one there may be whole ones from before.
using Number = std::uint32_t;
constexpr std::size_t headSize = 2 * sizeof(Number);

void AppendNumber(std::string& bytes, std::size_t number) {
    const Number value = static_cast<Number>(number);
    bytes.append(reinterpret_cast<const char*>(&value), sizeof(value));
}

// Takes a number off the beginning; where there is none, it is larger than anything.
std::size_t TakeNumber(std::string_view& bytes) {
    Number value;
    if (bytes.size() < sizeof(value)) return ~std::size_t(0);
    std::memcpy(&value, bytes.data(), sizeof(value));
    bytes.remove_prefix(sizeof(value));
    return value;
}

std::string_view TakeText(std::string_view& bytes, std::size_t length) {
    const std::string_view text = bytes.substr(0, length);
    bytes.remove_prefix(text.size());
    return text;
}

std::size_t Checksum(std::string_view bytes) {
    return libdeflate_crc32(0, bytes.data(), bytes.size());
}

}  // namespace

Journal::~Journal() {
    if (descriptor_ < 0) return;
    // Entries that don't count any more are no harm, but the player may exchange files while the game is closed.
    if (size_ == 0 && ftruncate(descriptor_, 0) != 0) LogWarning("the journal stays behind");
    close(descriptor_);
}

Journal::Tables Journal::Read() {
    Tables tables;
    const std::string content = ReadOrLayAside(file_).value_or("");
    std::string_view rest = content;
    while (!rest.empty()) {
        std::string_view entry = rest;
        const std::size_t length = TakeNumber(entry);
        const std::size_t checksum = TakeNumber(entry);
        if (length > entry.size() || Checksum(entry.substr(0, length)) != checksum) break;
        entry = entry.substr(0, length);
        const std::size_t number = TakeNumber(entry);
        if (!tables.empty() && number != lastNumber_ + 1) break;
        lastNumber_ = number;
        rest.remove_prefix(headSize + length);
        while (!entry.empty()) {
            const std::size_t nameLength = TakeNumber(entry);
            const std::size_t textLength = TakeNumber(entry);
            const std::string name(TakeText(entry, nameLength));
            tables.insert_or_assign(name, std::string(TakeText(entry, textLength)));
        }
    }
    size_ = static_cast<std::int64_t>(content.size() - rest.size());
    return tables;
}

void Journal::Open() {
    if (descriptor_ >= 0) return;
    std::error_code error;
    std::filesystem::create_directories(file_.parent_path(), error);
    descriptor_ = open(file_.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, 0600);
    if (descriptor_ < 0) Fail();
    // Old entries behind the last whole one must never be read again.
    if (ftruncate(descriptor_, size_) != 0) {
        close(descriptor_.exchange(-1));
        Fail();
    }
}

void Journal::Append(const Tables& tables) {
    std::string entry(headSize, '\0');
    AppendNumber(entry, lastNumber_ + 1);
    for (const auto& [name, text] : tables) {
        AppendNumber(entry, name.size());
        AppendNumber(entry, text.size());
        entry += name;
        entry += text;
    }
    std::string head;
    AppendNumber(head, entry.size() - headSize);
    AppendNumber(head, Checksum(std::string_view(entry).substr(headSize)));
    entry.replace(0, headSize, head);

    Open();
    // Always behind the last whole entry, also when the one before this could only be written in part.
    for (std::size_t done = 0; done < entry.size();) {
        const ssize_t written =
            pwrite(descriptor_, entry.data() + done, entry.size() - done, size_ + static_cast<std::int64_t>(done));
        if (written < 0 && errno != EINTR) Fail();
        if (written > 0) done += static_cast<std::size_t>(written);
    }
    size_ += static_cast<std::int64_t>(entry.size());
    ++lastNumber_;
}

void Journal::Flush() {
    if (descriptor_ >= 0 && fdatasync(descriptor_) != 0) Fail();
}

void Journal::Restart(const Tables& tables) {
    if (tables.empty()) {
        // Written over rather than cut off: that would keep the next commit waiting for the disk.
        size_ = 0;
        return;
    }
    Journal fresh(file_.string() + ".new");
    unlink(fresh.file_.c_str());  // what an interrupted run has left may be only to be read
    fresh.lastNumber_ = lastNumber_;
    fresh.Append(tables);
    if (rename(fresh.file_.c_str(), file_.c_str()) != 0) Fail();
    descriptor_ = fresh.descriptor_.exchange(descriptor_);
    size_ = fresh.size_;
    lastNumber_ = fresh.lastNumber_;
}

void Journal::Fail() const {
    throw FileError("can't write " + file_.string() + ": " + std::generic_category().message(errno));
}

}  // namespace hearth
