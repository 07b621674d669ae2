/*
 * Turns what Start, Pause and FadeTo ask for into the volumes of music streams. Those calls only
 * set fields; Update compares them with voices_, brings the wanted piece to the end of that list
 * and moves the volumes on by a step. The last voice rises while the others fall, so a change of
 * piece is a crossfade.
 */
#include "engine/sound/PlaylistController.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/content/ComponentType.h"
#include "engine/sound/Mixer.h"
#include "engine/sound/Music.h"
#include "engine/sound/MusicStream.h"
#include "engine/sound/Sounds.h"

namespace hearth {

HEARTHFOLD_COMPONENT(PlaylistController);

namespace {

constexpr float ChangeSeconds = 0.8f;
constexpr float Yielding = 0.2f, YieldSeconds = 0.5f, ReturnSeconds = 2;

float Approach(float from, float to, float step) {
    return from < to ? std::min(from + step, to) : std::max(from - step, to);
}

std::shared_ptr<MusicStream> Open(const std::filesystem::path& file) {
    try {
        return Mixer::Get().Open(file);
    } catch (const FileError& error) {
        LogError(error.Message());
        return nullptr;
    }
}

}  // namespace

void PlaylistController::OnBuilt() {
    volumeAfterFade_ = volume_;
    Music::Get().controllers_.push_back(this);
    // Update follows the result of Find for piece_ without a check, so piece_ must be empty or
    // name a piece of playlist_.
    if (const Music::Piece* first = playlist_.empty() ? nullptr : Music::Get().Find(playlist_, piece_))
        piece_ = first->name;
    else
        piece_.clear();
}

void PlaylistController::Start(std::string_view playlist, std::string_view piece) {
    if (piece.empty() && playlist == playlist_) piece = piece_;
    if (const Music::Piece* found = Music::Get().Find(playlist, piece)) {
        playlist_ = playlist;
        piece_ = found->name;
        isPaused_ = false;
    }
}

void PlaylistController::FadeTo(float volume, double seconds) {
    volumeAfterFade_ = volume;
    fadeLeft_ = seconds;
    if (seconds <= 0) volume_ = volume;
}

float PlaylistController::Loudness() const {
    return volume_ * room_ * Music::Get().Volume();
}

void PlaylistController::Update() {
    const double step = Clock::Get().UnscaledStep();
    const bool yields =
        std::ranges::any_of(yieldsTo_, [](const std::string& tune) { return Sounds::Get().IsPlaying(tune); });
    const float seconds = yields ? YieldSeconds : ReturnSeconds;
    // The way between 1 and 0.2 is 0.8 long: a step of 0.1 seconds takes off 0.16 while yielding
    // and gives back 0.04 afterwards.
    room_ = Approach(room_, yields ? Yielding : 1, static_cast<float>(step) * (1 - Yielding) / seconds);
    if (fadeLeft_ > 0) {
        // Taking a share of the rest keeps the fade even: from 1 to 0 in 2 seconds, steps of 0.5
        // give 0.75, then 0.5. A step longer than the rest lands on the target.
        volume_ += (volumeAfterFade_ - volume_) * static_cast<float>(std::min(step / fadeLeft_, 1.0));
        fadeLeft_ -= step;
    }

    const bool isHeard = IsActiveAndEnabled() && !isPaused_ && !piece_.empty();
    // A file that can't be opened gets a voice too, without a stream, so it is not tried again at
    // each Update.
    if (isHeard && (voices_.empty() || voices_.back().piece != piece_)) {
        // One that was heard before stood still in between, and goes on where it was.
        const auto known = std::ranges::find(voices_, piece_, &Voice::piece);
        if (known != voices_.end())
            std::rotate(known, known + 1, voices_.end());
        else
            voices_.push_back({piece_, Open(Music::Get().Find(playlist_, piece_)->file), 0});
    }

    for (Voice& voice : voices_) {
        const bool isWanted = isHeard && &voice == &voices_.back();
        voice.presence = Approach(voice.presence, isWanted ? 1 : 0, static_cast<float>(step) / ChangeSeconds);
        if (voice.stream) voice.stream->SetVolume(voice.presence * Loudness());
    }
}

}  // namespace hearth
