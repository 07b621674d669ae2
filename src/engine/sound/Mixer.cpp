#include "engine/sound/Mixer.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <alsa/asoundlib.h>

#include <algorithm>
#include <cmath>
#include <mutex>
#include <vector>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/frame/Engine.h"
#include "engine/sound/MusicStream.h"
#include "engine/system/MainThread.h"

namespace hearth {

namespace {

constexpr int Rate = 44100, Channels = 2, Voices = 32;
constexpr SDL_AudioFormat Format = AUDIO_S16SYS;
constexpr int BytesPerSecond = Rate * Channels * 2;

// What the device's thread walks through.
struct Streams {
    std::mutex mutex;
    std::vector<std::weak_ptr<MusicStream>> all;

    static void Mix(void* streams, Uint8* out, int bytes) {
        Streams& self = *static_cast<Streams*>(streams);
        const std::span samples(reinterpret_cast<std::int16_t*>(out), static_cast<std::size_t>(bytes) / 2);
        std::ranges::fill(samples, 0);
        std::lock_guard lock(self.mutex);
        std::erase_if(self.all, [&](const std::weak_ptr<MusicStream>& each) {
            const std::shared_ptr<MusicStream> stream = each.lock();
            if (stream) stream->MixInto(samples);
            return !stream;
        });
    }
};

Streams& AllStreams() {
    static Streams streams;
    return streams;
}

// What the sound library prints on a machine without a device: ten lines beside our one.
void Ignore(const char*, int, const char*, int, const char*, ...) {}

int MillisecondsOf(double seconds) {
    return static_cast<int>(std::lround(seconds * 1000));
}

}  // namespace

struct Mixer::Sample {
    // One that can't be read is logged and stays silent.
    explicit Sample(const std::filesystem::path& file) {
        SDL_AudioSpec spec{};
        if (!SDL_LoadWAV(file.c_str(), &spec, &chunk.abuf, &chunk.alen)) {
            LogError(SDL_GetError() + (": " + file.string()));
        } else if (spec.freq != Rate || spec.channels != Channels || spec.format != Format) {
            LogError("not two channels of 44100 samples a second, 16 bits each: " + file.string());
            chunk.alen = 0;
        }
    }
    ~Sample() { SDL_FreeWAV(chunk.abuf); }
    Sample(const Sample&) = delete;
    Sample& operator=(const Sample&) = delete;

    Mix_Chunk chunk{0, nullptr, 0, MIX_MAX_VOLUME};
};

Mixer& Mixer::Get() {
    return Engine::Part<Mixer>();
}

Mixer::Mixer() = default;

Mixer::~Mixer() {
    preparing_ = {};
    if (!isOpen_) return;
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

bool Mixer::IsReady() {
    if (isOpen_ || !wantsDevice_) return isOpen_;
    wantsDevice_ = false;  // one try
    snd_lib_error_set_handler(&Ignore);
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) {
        LogWarning(std::string("no sound: ") + SDL_GetError());
        return false;
    }
    if (Mix_OpenAudioDevice(Rate, Format, Channels, 1024, nullptr, 0) != 0) {
        LogWarning(std::string("no sound: ") + SDL_GetError());
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        return false;
    }
    Mix_AllocateChannels(Voices);
    Mix_HookMusic(&Streams::Mix, &AllStreams());
    return isOpen_ = true;
}

void Mixer::Prepare(std::vector<std::filesystem::path> files) {
    if (!wantsDevice_) return;
    preparing_ = std::jthread([this, files = std::move(files)](std::stop_token stop) {
        for (const std::filesystem::path& file : files) {
            if (stop.stop_requested()) return;
            MainThread::Run([this, file, sample = std::make_shared<Sample>(file)] { samples_.emplace(file, sample); });
        }
    });
}

double Mixer::LengthOf(const std::filesystem::path& file) {
    constexpr double Header = 44;
    std::error_code failure;
    const std::uintmax_t size = std::filesystem::file_size(file, failure);
    return failure ? 0 : std::max(static_cast<double>(size) - Header, 0.0) / BytesPerSecond;
}

Mixer::Voice Mixer::Play(const std::filesystem::path& file, float volume, bool isLooping, double fadeIn) {
    const int channel = IsReady() ? Mix_GroupAvailable(-1) : -1;
    if (channel < 0) return {};
    std::shared_ptr<Sample>& sample = samples_[file];
    if (!sample) sample = std::make_shared<Sample>(file);
    if (sample->chunk.alen == 0) return {};
    Mix_Volume(channel, static_cast<int>(std::lround(std::clamp(volume, 0.f, 1.f) * MIX_MAX_VOLUME)));
    const int loops = isLooping ? -1 : 0;
    if (fadeIn > 0)
        Mix_FadeInChannel(channel, &sample->chunk, loops, MillisecondsOf(fadeIn));
    else
        Mix_PlayChannel(channel, &sample->chunk, loops);
    serials_[channel] = ++lastSerial_;
    return {channel, lastSerial_};
}

void Mixer::FadeOut(Voice voice, double seconds) {
    if (voice.channel < 0 || !isOpen_ || serials_[voice.channel] != voice.serial) return;
    if (seconds > 0)
        Mix_FadeOutChannel(voice.channel, MillisecondsOf(seconds));
    else
        Mix_HaltChannel(voice.channel);
}

std::shared_ptr<MusicStream> Mixer::Open(const std::filesystem::path& file) {
    if (!IsReady()) return nullptr;
    const auto stream = std::make_shared<MusicStream>(file);
    Streams& streams = AllStreams();
    std::lock_guard lock(streams.mutex);
    streams.all.push_back(stream);
    return stream;
}

}  // namespace hearth
