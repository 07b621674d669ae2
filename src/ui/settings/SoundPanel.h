#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

class Toggle;
struct AdReport;

// The switches for sounds, music and vibration. What the player chose is kept between runs.
class SoundPanel : public Component {
    BOOST_DESCRIBE_CLASS(SoundPanel, (Component), (), (), (soundBtn_, musicBtn_, vibrationBtn_))

public:
    // The objects that are heard while they are active.
    void SetControllers(Ref<SceneObject> sound, Ref<SceneObject> music);
    // Reads what the player chose. May be called again at any time.
    void Init();
    // While an advertisement plays nothing else is heard; the panel sees to that itself. The player's choice stays what
    // it was.
    void TemporaryMute(bool isOn);

private:
    void Switch(const char* preference, bool isOn);
    void ApplyToControllers();
    void OnAdDisplayed(const AdReport&) { TemporaryMute(true); }
    void OnAdEnded(const AdReport&) { TemporaryMute(false); }

    Ref<Toggle> soundBtn_, musicBtn_, vibrationBtn_;
    Ref<SceneObject> soundController_, musicController_;
    bool isMuted_ = false, soundWasOn_ = false, musicWasOn_ = false;
};

}  // namespace hearth
