#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <vector>

namespace hearth {

// A short sound as the mixer wants it: pairs of left and right, 16 bits each. One that can't be read is logged and
// silent.
class SoundClip {
public:
    static constexpr int Rate = 44100, Channels = 2;

    explicit SoundClip(const std::filesystem::path& file);
    ~SoundClip();
    SoundClip(const SoundClip&) = delete;
    SoundClip& operator=(const SoundClip&) = delete;

    std::uint8_t* bytes = nullptr;
    std::uint32_t size = 0;
};

// The clips that were heard last stay in memory; any other is read when it is due. Whoever plays one holds it, and may
// go on when it is forgotten here.
class SoundMemory {
public:
    explicit SoundMemory(std::size_t limit) : limit_(limit) {}

    std::shared_ptr<SoundClip> Get(const std::filesystem::path& file);
    // One that may soon be heard. Without room for it, it is not taken.
    void Add(const std::filesystem::path& file, std::shared_ptr<SoundClip> clip);
    bool Has(const std::filesystem::path& file) const;
    std::size_t Size() const { return size_; }  // in bytes

private:
    struct Known {
        std::filesystem::path file;
        std::shared_ptr<SoundClip> clip;
    };

    std::size_t limit_, size_ = 0;
    std::vector<Known> known_;  // the last one was heard last
};

}  // namespace hearth
