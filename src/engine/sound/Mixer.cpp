/*
 * Plays short sounds on the channels of SDL_mixer and lets music streams mix themselves into its
 * music hook. Play and Open both pass through IsReady, which opens the device when it is first
 * needed and again after a loss. Sounds are started from the calling thread, while the streams run
 * on the device's thread and share a locked list with it. A Voice names a channel and a serial, so
 * that one whose channel has been given to a later sound has no effect.
 */
#include "engine/sound/Mixer.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <alsa/asoundlib.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <mutex>
#include <vector>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/frame/Engine.h"
#include "engine/sound/MusicStream.h"
#include "engine/system/MainThread.h"

namespace hearth {

namespace {

constexpr int Voices = 32;
// Two bytes for each 16-bit sample.
constexpr int BytesPerSecond = SoundClip::Rate * SoundClip::Channels * 2;

// What the device's thread walks through.
struct Streams {
    std::mutex mutex;
    // Weak, so the list keeps no music alive: a stream whose last owner lets go is dropped at a
    // later mix.
    std::vector<std::weak_ptr<MusicStream>> all;

    static void Mix(void* streams, Uint8* out, int bytes) {
        Streams& self = *static_cast<Streams*>(streams);
        const std::span samples(reinterpret_cast<std::int16_t*>(out), static_cast<std::size_t>(bytes) / 2);
        // MixInto adds to what is there, so the sum has to start from silence.
        std::ranges::fill(samples, 0);
        std::lock_guard lock(self.mutex);
        std::erase_if(self.all, [&](const std::weak_ptr<MusicStream>& each) {
            // Holds the stream while it mixes. If its owner lets go meanwhile, it is destroyed
            // here, on the device's thread, and its entry leaves the list the next time.
            const std::shared_ptr<MusicStream> stream = each.lock();
            if (stream) stream->MixInto(samples);
            return !stream;
        });
    }
};

Streams& AllStreams() {
    static Streams& streams = *new Streams;  // the device's thread still mixes while the program ends
    return streams;
}

// What the sound library prints on a machine without a device: ten lines beside our one.
void Ignore(const char*, int, const char*, int, const char*, ...) {}

// The sound server has ended, as it does when it is updated. Threads of the sound library tell it.
std::atomic<bool> isDeviceLost = false;

int WatchDevice(void*, SDL_Event* event) {
    // An opened device never has the id 0. Only a flag is set, as this may run on a foreign
    // thread; IsReady does the closing.
    if (event->type == SDL_AUDIODEVICEREMOVED && !event->adevice.iscapture && event->adevice.which != 0)
        isDeviceLost = true;
    return 0;
}

int MillisecondsOf(double seconds) {
    return static_cast<int>(std::lround(seconds * 1000));
}

}  // namespace

// SDL_mixer keeps a pointer to the chunk while it plays, and the chunk points into the clip. So
// each Channel stays at one address in its unique_ptr and holds the clip, even if the memory drops
// it.
struct Mixer::Channel {
    std::uint32_t serial = 0;
    std::shared_ptr<SoundClip> clip;
    Mix_Chunk chunk{};
};

Mixer& Mixer::Get() {
    return Engine::Part<Mixer>();
}

Mixer::Mixer() = default;

Mixer::~Mixer() {
    // Asks the reading thread to stop and waits for it, before anything it uses goes away.
    preparing_ = {};
    if (isOpen_) Close();
}

void Mixer::Close() {
    SDL_DelEventWatch(&WatchDevice, nullptr);
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    // Only after the device is closed, since until then its thread may still read the chunks.
    // Music streams stay in their list and are heard again through the next device.
    channels_.clear();
    isOpen_ = false;
}

bool Mixer::IsReady() {
    const double now = Clock::Get().RealTime();
    if (isOpen_ && isDeviceLost) {
        Close();
        // Makes the next attempt due at once, in this same call.
        nextTry_ = now;
    }
    // Lost at 100 s, the device is tried at once and, if that fails, not before 105 s. If the very
    // first try fails, nextTry_ is Never and no other follows.
    if (isOpen_ || now < nextTry_) return isOpen_;
    // What was there will come back; a machine without sound is left in peace.
    nextTry_ = isDeviceLost ? now + 5 : Never;
    snd_lib_error_set_handler(&Ignore);
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) {
        LogWarning(std::string("no sound: ") + SDL_GetError());
        return false;
    }
    // The 0 permits no other format, so SDL converts where needed and Mix gets 16-bit samples.
    if (Mix_OpenAudioDevice(SoundClip::Rate, AUDIO_S16SYS, SoundClip::Channels, 1024, nullptr, 0) != 0) {
        LogWarning(std::string("no sound: ") + SDL_GetError());
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        return false;
    }
    Mix_AllocateChannels(Voices);
    Mix_HookMusic(&Streams::Mix, &AllStreams());
    isDeviceLost = false;
    SDL_AddEventWatch(&WatchDevice, nullptr);
    return isOpen_ = true;
}

void Mixer::Prepare(std::vector<std::filesystem::path> files) {
    // Never also stands here once the first try is over, so this has to come after UseDevice and
    // before the first sound.
    if (nextTry_ == Never) return;
    std::ranges::sort(files, {}, &LengthOf);
    preparing_ = std::jthread([this, files = std::move(files)](std::stop_token stop) {
        std::size_t size = 0;
        for (const std::filesystem::path& file : files) {
            const auto clip = std::make_shared<SoundClip>(file);
            // Ends at the first clip that passes the limit of 6291456 bytes: of clips with 100000
            // bytes each, 62 are kept.
            if (stop.stop_requested() || (size += clip->size) > MemoryLimit) return;
            // Play uses the memory too and takes no lock, so the clip is handed to the main
            // thread.
            MainThread::Run([this, file, clip] { memory_.Add(file, clip); });
        }
    });
}

double Mixer::LengthOf(const std::filesystem::path& file) {
    constexpr double Header = 44;
    std::error_code failure;
    const std::uintmax_t size = std::filesystem::file_size(file, failure);
    // Turned into a double before the subtraction: a file shorter than the header gives 0, where
    // the unsigned number would wrap.
    return failure ? 0 : std::max(static_cast<double>(size) - Header, 0.0) / BytesPerSecond;
}

Mixer::Voice Mixer::Play(const std::filesystem::path& file, float volume, bool isLooping, double fadeIn) {
    const int channel = IsReady() ? Mix_GroupAvailable(-1) : -1;
    // No device or all channels busy: the sound is left out, none is cut off for it.
    if (channel < 0) return {};
    // Lets go of the clips of sounds that have ended.
    std::erase_if(channels_, [](const auto& each) { return !Mix_Playing(each.first); });
    const std::shared_ptr<SoundClip> clip = memory_.Get(file);
    if (clip->size == 0) return {};
    // The leading 0 tells SDL_mixer that the bytes aren't its own to free.
    Channel& playing = *(channels_[channel] = std::make_unique<Channel>(
                             Channel{++lastSerial_, clip, {0, clip->bytes, clip->size, MIX_MAX_VOLUME}}));
    // A channel keeps its volume from the sound before, so it is set each time, ahead of the
    // start; 0.5 becomes 64 of 128.
    Mix_Volume(channel, static_cast<int>(std::lround(std::clamp(volume, 0.f, 1.f) * MIX_MAX_VOLUME)));
    const int loops = isLooping ? -1 : 0;
    if (fadeIn > 0)
        Mix_FadeInChannel(channel, &playing.chunk, loops, MillisecondsOf(fadeIn));
    else
        Mix_PlayChannel(channel, &playing.chunk, loops);
    return {channel, playing.serial};
}

void Mixer::FadeOut(Voice voice, double seconds) {
    const auto playing = channels_.find(voice.channel);
    // The voice {3, 7} does nothing once channel 3 plays serial 9. An empty voice ends here too;
    // its -1 would mean every channel to SDL_mixer.
    if (playing == channels_.end() || playing->second->serial != voice.serial) return;
    if (seconds > 0)
        Mix_FadeOutChannel(voice.channel, MillisecondsOf(seconds));
    else
        Mix_HaltChannel(voice.channel);
}

std::shared_ptr<MusicStream> Mixer::Open(const std::filesystem::path& file) {
    if (!IsReady()) return nullptr;
    // Opened before the lock is taken, so that the device's thread doesn't wait for the file.
    const auto stream = std::make_shared<MusicStream>(file);
    Streams& streams = AllStreams();
    std::lock_guard lock(streams.mutex);
    streams.all.push_back(stream);
    return stream;
}

}  // namespace hearth
