#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <memory>

struct Mix_Chunk;

namespace hearth {

class MusicStream;

// What reaches the player's ears. Sounds and playlists count time by themselves and only tell this class what should be
// heard: without a sound device everything goes on the same, in silence.
class Mixer {
public:
    Mixer();
    ~Mixer();
    static Mixer& Get();

    // For a run with a player in front of it. The device is opened when the first sound is due, so that nobody waits
    // for it at the start; when there is none, one log line says so.
    void UseDevice() { wantsDevice_ = true; }

    // A short sound that was rendered for this mixer. It stays in memory.
    struct Sample {
        Sample(const std::filesystem::path& file);  // throws FileError
        ~Sample();
        double Length() const;

        std::uint8_t* data = nullptr;
        std::uint32_t size = 0;
        std::unique_ptr<Mix_Chunk> chunk;
    };
    // One sound that is being heard. It may be kept after its end: then calls with it do nothing.
    struct Voice {
        int channel = -1;
        std::uint32_t serial = 0;
    };
    Voice Play(Sample& sample, float volume, bool isLooping, double fadeIn);
    void FadeOut(Voice voice, double seconds);
    void Stop(Voice voice) { FadeOut(voice, 0); }

    // Music is read from its file while it plays, over and over, silent at first. None without a device.
    std::shared_ptr<MusicStream> Open(const std::filesystem::path& file);

private:
    bool IsReady();

    bool wantsDevice_ = false;
    bool isOpen_ = false;
    std::uint32_t lastSerial_ = 0;
    std::map<int, std::uint32_t> serials_;  // of each channel's last sound
};

}  // namespace hearth
