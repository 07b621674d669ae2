/*
 * Keeps three switches, the stored preferences and what they control in step. Init puts the stored
 * choices into the switches, then listens to advertisements and to the switches; a change made by
 * the player goes through Switch, which saves it and applies it. An advertisement turns sound and
 * music off through TemporaryMute without touching the preferences. ApplyToControllers reads the
 * switches, so they must be set before it runs.
 */
#include "ui/settings/SoundPanel.h"

#include "core/GameRegister.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/Sounds.h"
#include "engine/system/Preferences.h"
#include "engine/system/outside/OutsideServices.h"
#include "engine/ui/Toggle.h"
#include "ui/settings/VibrationFeedback.h"

namespace hearth {

HEARTHFOLD_COMPONENT(SoundPanel);

namespace {

constexpr const char *SoundKey = "SoundSettings", *MusicKey = "MusicSettings", *VibrationKey = "VibrationSettings";

// What was chosen before; without a choice the switch stays as the layout has it.
void Restore(Toggle& toggle, const char* key) {
    const std::string stored = Preferences::Get().Text(key);
    if (!Trim(stored).empty()) toggle.SetOnQuietly(stored == "on");
}

}  // namespace

// Only remembers the two objects; they follow the switches from the next ApplyToControllers on,
// for example in Init.
void SoundPanel::SetControllers(Ref<SceneObject> sound, Ref<SceneObject> music) {
    soundController_ = sound;
    musicController_ = music;
}

void SoundPanel::Init() {
    // While muted, the sound and music switches are forced off; restoring them now would let the
    // music back in during the advertisement.
    if (isMuted_) return;
    if (!Preferences::Get().Has(VibrationKey)) Preferences::Get().SetText(VibrationKey, "on");
    Restore(*soundBtn_, SoundKey);
    Restore(*musicBtn_, MusicKey);
    Restore(*vibrationBtn_, VibrationKey);
    ApplyToControllers();

    for (const AdKind kind : {AdKind::Rewarded, AdKind::Interstitial}) {
        AdEvents& ads = OutsideServices::Get().ads->Events(kind);
        ads.Displayed.AddOnce(this, &SoundPanel::OnAdDisplayed);
        ads.Hidden.AddOnce(this, &SoundPanel::OnAdEnded);
        ads.DisplayFailed.AddOnce(this, &SoundPanel::OnAdEnded);
    }
    for (const auto& [toggle, key] :
         {std::pair(soundBtn_, SoundKey), {musicBtn_, MusicKey}, {vibrationBtn_, VibrationKey}}) {
        // Init may run again; without clearing, one tap would then click and save twice.
        toggle->Switched.Clear();
        toggle->Switched.Add(this, [this, key = key](bool isOn) { Switch(key, isOn); });
    }
}

void SoundPanel::Switch(const char* preference, bool isOn) {
    // A change during an advertisement must not replace the stored choice.
    if (isMuted_) return;
    Sounds::Get().Play("Click");
    LogMessage(std::string(preference) + (isOn ? " on" : " off"));
    Preferences::Get().SetText(preference, isOn ? "on" : "off");
    Preferences::Get().Save();
    ApplyToControllers();
}

void SoundPanel::ApplyToControllers() {
    if (soundController_) soundController_->SetActive(soundBtn_->IsOn());
    if (musicController_) musicController_->SetActive(musicBtn_->IsOn());
    GameRegister::Get<VibrationFeedback>().IsEnabled = vibrationBtn_->IsOn();
}

void SoundPanel::TemporaryMute(bool isOn) {
    // A second mute would remember the switches as already off, and an unmute without a mute would
    // turn both off, as the remembered values start as false.
    if (isMuted_ == isOn) return;
    isMuted_ = isOn;
    if (isOn) {
        soundWasOn_ = soundBtn_->IsOn();
        musicWasOn_ = musicBtn_->IsOn();
    }
    // With sound on and music off before, both are off while muted; afterwards sound is on again
    // and music stays off.
    soundBtn_->SetOnQuietly(!isOn && soundWasOn_);
    musicBtn_->SetOnQuietly(!isOn && musicWasOn_);
    ApplyToControllers();
}

}  // namespace hearth
