#pragma once

#include <atomic>
#include <cstdint>
#include <filesystem>
#include <map>
#include <string>

namespace hearth {

// What was committed and doesn't stand in the files of the tables yet. One commit is one entry at the end of one file,
// and counts when it is whole: the game may be killed at any point of writing it.
class Journal {
public:
    // The texts of tables by their names.
    using Tables = std::map<std::string, std::string, std::less<>>;

    explicit Journal(std::filesystem::path file) : file_(std::move(file)) {}
    ~Journal();
    Journal(const Journal&) = delete;
    Journal& operator=(const Journal&) = delete;

    // What the last run left: the newest text of every table. To be called first. Stops at the first entry that isn't
    // whole; that one and the rest are dropped.
    Tables Read();
    // When this returns, the entry outlives the game. When the disk is full it throws FileError, and the entry isn't
    // there.
    void Append(const Tables& tables);
    // When this returns, all entries outlive a power cut. May run beside Append. Throws FileError too.
    void Flush();
    // From here on only these tables are in it.
    void Restart(const Tables& tables);
    std::int64_t Size() const { return size_; }

private:
    void Open();
    [[noreturn]] void Fail() const;

    const std::filesystem::path file_;
    std::atomic<int> descriptor_ = -1;
    std::int64_t size_ = 0;  // of the entries that count
    std::size_t lastNumber_ = 0;
};

}  // namespace hearth
