/*
 * Goes through the tracked names and fades out those still playing; ScreenplayManager::Play asks
 * for this shortly after the end.
 */
#include "story/screenplay/ScreenplaySoundTracker.h"

#include "engine/base/Log.h"
#include "engine/sound/Sounds.h"

namespace hearth {

void ScreenplaySoundTracker::Validate() const {
    for (const std::string& name : names_) {
        if (name.empty() || !Sounds::Get().IsPlaying(name)) continue;
        LogWarning("Validate: Forgot to turn off the sound '" + name + "'");
        Sounds::Get().FadeOut(name, 0.5);
    }
}

}  // namespace hearth
