/*
 * Loads short sounds and keeps them in a list up to a limit in bytes. Get moves what it finds or
 * reads to the end, Add puts its clip at the front, and forgetting begins at the front.
 */
#include "engine/sound/SoundMemory.h"

#include <SDL.h>

#include <algorithm>

#include "engine/base/Log.h"

namespace hearth {

SoundClip::SoundClip(const std::filesystem::path& file) {
    SDL_AudioSpec spec{};
    if (!SDL_LoadWAV(file.c_str(), &spec, &bytes, &size)) {
        LogError(SDL_GetError() + (": " + file.string()));
    } else if (spec.freq != Rate || spec.channels != Channels || spec.format != AUDIO_S16SYS) {
        LogError("not two channels of 44100 samples a second, 16 bits each: " + file.string());
        // Without a size there is nothing to play; the bytes stay for the destructor to free.
        size = 0;
    }
}

SoundClip::~SoundClip() {
    SDL_FreeWAV(bytes);
}

bool SoundMemory::Has(const std::filesystem::path& file) const {
    return std::ranges::find(known_, file, &Known::file) != known_.end();
}

std::shared_ptr<SoundClip> SoundMemory::Get(const std::filesystem::path& file) {
    const auto found = std::ranges::find(known_, file, &Known::file);
    if (found != known_.end()) {
        std::rotate(found, found + 1, known_.end());
        return known_.back().clip;
    }
    const auto clip = std::make_shared<SoundClip>(file);
    known_.push_back({file, clip});
    size_ += clip->size;
    // A clip larger than the whole limit pushes out all others and then itself; the caller still
    // holds it.
    while (size_ > limit_) {
        size_ -= known_.front().clip->size;
        known_.erase(known_.begin());
    }
    return clip;
}

void SoundMemory::Add(const std::filesystem::path& file, std::shared_ptr<SoundClip> clip) {
    if (size_ + clip->size > limit_ || Has(file)) return;
    size_ += clip->size;
    known_.insert(known_.begin(), {file, std::move(clip)});
}

}  // namespace hearth
