#pragma once

#include <cstdint>
#include <filesystem>
#include <limits>
#include <map>
#include <memory>
#include <thread>
#include <vector>

#include "engine/sound/SoundMemory.h"

namespace hearth {

class MusicStream;

// What reaches the player's ears. Sounds and playlists count time by themselves and only tell this class what should be
// heard: without a sound device everything goes on the same, in silence.
class Mixer {
public:
    Mixer();
    ~Mixer();
    static Mixer& Get();

    // For a run with a player in front of it, before the first sound. The device is opened when that one is due, so
    // that nobody waits for it at the start; when there is none, one log line says so. One that goes away is opened
    // anew with a later sound.
    void UseDevice() { nextTry_ = 0; }

    // With a device, as many of these as the memory holds are read now, beside the frames; first the shortest, which
    // are heard most. Any other is read when it is played.
    void Prepare(std::vector<std::filesystem::path> files);
    static double LengthOf(const std::filesystem::path& file);  // 0 when it can't be read

    // One sound that is being heard. It may be kept after its end: then calls with it do nothing.
    struct Voice {
        int channel = -1;
        std::uint32_t serial = 0;
    };
    Voice Play(const std::filesystem::path& file, float volume, bool isLooping, double fadeIn);
    void FadeOut(Voice voice, double seconds);
    void Stop(Voice voice) { FadeOut(voice, 0); }

    // Music is read from its file while it plays, over and over, silent at first. None without a device.
    std::shared_ptr<MusicStream> Open(const std::filesystem::path& file);

private:
    struct Channel;
    static constexpr std::size_t MemoryLimit = 6 << 20;

    static constexpr double Never = std::numeric_limits<double>::infinity();

    bool IsReady();
    void Close();

    double nextTry_ = Never;  // to open the device
    bool isOpen_ = false;
    SoundMemory memory_{MemoryLimit};
    std::jthread preparing_;
    std::uint32_t lastSerial_ = 0;
    std::map<int, std::unique_ptr<Channel>> channels_;  // what was heard last on each
};

}  // namespace hearth
