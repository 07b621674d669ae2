#pragma once

#include <atomic>
#include <filesystem>
#include <memory>
#include <span>

struct OggVorbis_File;

namespace hearth {

// A piece of music that the sound device's thread reads from its file while it plays, from the end back to the
// beginning without a gap.
class MusicStream {
public:
    explicit MusicStream(const std::filesystem::path& file);  // throws FileError
    ~MusicStream();

    // How loud it is from the next moment on; the way there is smooth. Silent it stands still.
    void SetVolume(float volume) { volume_ = volume; }

    // For the device's thread: adds its next moment to the sound, in pairs of left and right.
    void MixInto(std::span<std::int16_t> samples);

private:
    bool Read(std::span<std::int16_t> samples);

    std::unique_ptr<OggVorbis_File> file_;
    std::atomic<float> volume_ = 0;
    float reached_ = 0;
};

}  // namespace hearth
