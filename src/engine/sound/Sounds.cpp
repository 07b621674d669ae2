/*
 * Plays the rendered effects by group name and keeps its own account of when each one begins and
 * ends, from the clock and the lengths of the files and not from the mixer. The constructor fills
 * the groups; Play adds an entry to playing_, and Update, in the late frame, drops those that are
 * over and begins those whose delay has passed. IsPlaying, FadeOut and SetOn work on the same
 * list.
 */
#include "engine/sound/Sounds.h"

#include <algorithm>
#include <limits>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/frame/Engine.h"
#include "engine/sound/SoundFolder.h"

namespace hearth {

Sounds& Sounds::Get() {
    return Engine::Part<Sounds>();
}

// "effects/Click" is the group Click with itself as its only variation; "effects/Emmy/EmmyHappy" is one of Emmy's.
Sounds::Sounds() {
    std::vector<std::filesystem::path> files;
    for (const SoundFile& each : SoundFiles("effects")) {
        const std::filesystem::path folder = each.place.parent_path().filename();
        const std::string name = each.place.filename().string();
        groups_[folder == "effects" ? name : folder.string()].variations.push_back(
            {name, each.file, Mixer::LengthOf(each.file)});
        files.push_back(each.file);
    }
    Mixer::Get().Prepare(std::move(files));
    Engine::Get().At(Phase::LateFrame, [this] { Update(); });
}

Sounds::~Sounds() {
    SetOn(false);
}

Sounds::Group* Sounds::Find(std::string_view group) {
    const auto found = groups_.find(group);
    if (found == groups_.end()) {
        LogWarning("there is no sound \"" + std::string(group) + "\"");
        // Later calls find this group empty and return null below, without another warning.
        groups_.emplace(group, Group{});  // said once
        return nullptr;
    }
    return found->second.variations.empty() ? nullptr : &found->second;
}

Sounds::Variation* Sounds::Find(Group& group, std::string_view variation) {
    // Three variations go 0, 1, 2, 0; each call without a name takes a turn.
    if (variation.empty()) return &group.variations[group.next++ % group.variations.size()];
    const auto found = std::ranges::find(group.variations, variation, &Variation::name);
    return found == group.variations.end() ? nullptr : &*found;
}

PlayResult Sounds::Play(std::string_view name, const SoundOptions& options) {
    Group* const group = Find(name);
    if (!group) return PlayResult::Unknown;
    // Asked after the name, so that an unknown one is reported even while sounds are off, and
    // before the variation, so that no turn is used up.
    if (!isOn_) return PlayResult::NotPlayed;
    Variation* const variation = Find(*group, options.variation);
    if (!variation) return PlayResult::Unknown;

    const double begin = Clock::Get().RealTime() + std::max(options.delay, 0.0);
    const double end = options.isLooping ? std::numeric_limits<double>::infinity() : begin + variation->length;
    playing_.push_back({group, variation, options.volume, options.isLooping, options.fadeIn, begin, end});
    if (options.delay > 0) return PlayResult::Scheduled;
    Begin(playing_.back());
    return PlayResult::Played;
}

void Sounds::Begin(Playing& playing) {
    playing.hasBegun = true;
    playing.voice = Mixer::Get().Play(playing.variation->file, playing.volume, playing.isLooping, playing.fadeIn);
}

void Sounds::Update() {
    if (playing_.empty()) return;
    const double now = Clock::Get().RealTime();
    // Erased before begun: a delayed sound due from 10.125 to 10.225 is dropped unheard when the
    // frame comes at 10.3.
    std::erase_if(playing_, [&](const Playing& playing) { return now >= playing.end; });
    for (Playing& playing : playing_)
        if (!playing.hasBegun && now >= playing.begin) Begin(playing);
}

bool Sounds::IsPlaying(std::string_view group, std::string_view variation) const {
    const auto found = groups_.find(group);
    const double now = Clock::Get().RealTime();
    return found != groups_.end() && std::ranges::any_of(playing_, [&](const Playing& playing) {
               return playing.group == &found->second && now < playing.end &&
                      (variation.empty() || playing.variation->name == variation);
           });
}

void Sounds::FadeOut(std::string_view group, double seconds, std::string_view variation) {
    const auto found = groups_.find(group);
    if (found == groups_.end()) return;
    const double end = Clock::Get().RealTime() + std::max(seconds, 0.0);
    std::erase_if(playing_, [&](Playing& playing) {
        if (playing.group != &found->second || (!variation.empty() && playing.variation->name != variation))
            return false;
        if (!playing.hasBegun) return true;
        // A fade only brings the end nearer. At 10, a sound that ends at 12 is left alone by a
        // fade of 5 seconds, while a loop, whose end is infinite, now ends at 15.
        if (end < playing.end) {
            Mixer::Get().FadeOut(playing.voice, seconds);
            playing.end = end;
        }
        // With a real fade the entry stays, and counts as playing, until its end.
        return seconds <= 0;
    });
}

double Sounds::Length(std::string_view name, std::string_view variation) {
    Group* const group = Find(name);
    // The first one is taken directly, because Find would use up a turn.
    Variation* const found = !group              ? nullptr
                             : variation.empty() ? &group->variations.front()
                                                 : Find(*group, variation);
    return found ? found->length : 0;
}

void Sounds::SetOn(bool isOn) {
    isOn_ = isOn;
    if (isOn) return;
    // Delayed sounds go with the list too, and switching on again brings nothing back.
    for (const Playing& playing : playing_) Mixer::Get().Stop(playing.voice);
    playing_.clear();
}

}  // namespace hearth
