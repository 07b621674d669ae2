#include "engine/sound/Mixer.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <cmath>
#include <mutex>
#include <vector>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/frame/Engine.h"
#include "engine/sound/MusicStream.h"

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

int MillisecondsOf(double seconds) {
    return static_cast<int>(std::lround(seconds * 1000));
}

}  // namespace

Mixer& Mixer::Get() {
    return Engine::Part<Mixer>();
}

Mixer::Mixer() = default;

Mixer::~Mixer() {
    if (!isOpen_) return;
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

bool Mixer::IsReady() {
    if (isOpen_ || !wantsDevice_) return isOpen_;
    wantsDevice_ = false;  // one try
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

Mixer::Sample::Sample(const std::filesystem::path& file) {
    SDL_AudioSpec spec;
    if (!SDL_LoadWAV(file.c_str(), &spec, &data, &size)) throw FileError(SDL_GetError() + (": " + file.string()));
    if (spec.freq != Rate || spec.channels != Channels || spec.format != Format) {
        SDL_FreeWAV(data);
        throw FileError("sounds have two channels of 44100 samples a second, 16 bits each: " + file.string());
    }
    chunk = std::make_unique<Mix_Chunk>(Mix_Chunk{0, data, size, MIX_MAX_VOLUME});
}

Mixer::Sample::~Sample() {
    SDL_FreeWAV(data);
}

double Mixer::Sample::Length() const {
    return static_cast<double>(size) / BytesPerSecond;
}

Mixer::Voice Mixer::Play(Sample& sample, float volume, bool isLooping, double fadeIn) {
    const int channel = IsReady() ? Mix_GroupAvailable(-1) : -1;
    if (channel < 0) return {};
    Mix_Volume(channel, static_cast<int>(std::lround(std::clamp(volume, 0.f, 1.f) * MIX_MAX_VOLUME)));
    const int loops = isLooping ? -1 : 0;
    if (fadeIn > 0)
        Mix_FadeInChannel(channel, sample.chunk.get(), loops, MillisecondsOf(fadeIn));
    else
        Mix_PlayChannel(channel, sample.chunk.get(), loops);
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
