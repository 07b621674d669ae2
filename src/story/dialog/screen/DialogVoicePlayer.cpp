/*
 * Keeps one voice waiting in next_ and one that was started in playing_. Set fades out the old and
 * lines up the new; Play starts it.
 */
#include "story/dialog/screen/DialogVoicePlayer.h"

#include <utility>

#include "engine/record/Enum.h"
#include "engine/sound/Sounds.h"

namespace hearth {

void DialogVoicePlayer::Set(DialogEmotion emotion, const std::string& personId) {
    if (!playing_.group.empty()) Sounds::Get().FadeOut(playing_.group, 0.2, playing_.variation);
    std::string_view feeling = EnumName(emotion);
    constexpr std::string_view dirty = "Dirty";
    if (feeling.starts_with(dirty)) feeling.remove_prefix(dirty.size());  // soot doesn't change a voice
    next_ = {personId, personId + std::string(feeling)};
    // KatyHappy after KatyDirtyHappy is the same voice: nothing waits, so Play stays silent.
    if (next_ == playing_)
        next_ = {};
    else
        playing_ = {};
}

void DialogVoicePlayer::Play() {
    if (next_.group.empty()) return;
    const PlayResult result = Sounds::Get().Play(next_.group, {.variation = next_.variation});
    // A voice that didn't start stays in next_ for another Play.
    if (result == PlayResult::Played || result == PlayResult::Scheduled) playing_ = std::exchange(next_, {});
}

void DialogVoicePlayer::Stop() {
    // An empty person differs from whoever spoke, so playing_ is forgotten and the same voice may
    // be heard again.
    Set({}, {});
    next_ = {};
}

}  // namespace hearth
