/*
 * Plays, loops and fades sounds by the name in the row, and makes pauses. Only the pause holds the
 * screenplay up; the sounds are instant acts, so the next act follows while they are heard.
 */
#include "engine/base/Error.h"
#include "engine/base/Text.h"
#include "engine/sound/Sounds.h"
#include "story/screenplay/IScreenplayContext.h"
#include "story/screenplay/ScreenplayActFactory.h"
#include "story/screenplay/ScreenplaySoundTracker.h"

// Sounds, and silence.
namespace hearth {

namespace {

class DelayAct final : public WaitingScreenplayAct {
public:
    explicit DelayAct(const ScreenplayActResource& row) : WaitingScreenplayAct(row) {
        const auto seconds = ParseFloat(row.actParams);
        // Thrown while the act is made, so a bad row shows before its turn comes.
        if (!seconds) throw FormatError("no number of seconds: '" + row.actParams + "'");
        seconds_ = *seconds;
    }
    Routine Execute(IScreenplayContext&) override { co_await Seconds(seconds_); }

private:
    float seconds_;
};

// "Hammer", or "Katy.KatyHappy" for one of a group.
class SoundAct : public InstantScreenplayAct {
public:
    using InstantScreenplayAct::InstantScreenplayAct;

    void Execute(IScreenplayContext& context) override { Play(context, false); }

protected:
    void Play(IScreenplayContext& context, bool isLooping) {
        std::vector<std::string_view> names = Split(Row.actParams, '.');
        // "Katy.KatyHappy" gives the sound Katy and the variation KatyHappy; "Katy..KatyHappy"
        // gives the same, as empty names are dropped. With one name left, the text of the row is
        // passed on as it stands.
        std::erase(names, "");
        const bool hasVariation = names.size() > 1;
        const PlayResult result =
            Sounds::Get().Play(hasVariation ? names[0] : Row.actParams,
                               {.variation = hasVariation ? names[1] : "", .isLooping = isLooping});
        if (result == PlayResult::Unknown)
            Warn(context, "Sound '" + Row.actParams + "' CANNOT be played – probably invalid name?");
    }
};

// One that goes on until its end.
class SoundBeginAct final : public SoundAct {
public:
    using SoundAct::SoundAct;
    void Execute(IScreenplayContext& context) override {
        // Tracked under the whole text of the row, before it plays and even if Play then finds no
        // such sound.
        context.SoundTracker().Track(Row.actParams);
        Play(context, true);
    }
};

class SoundEndAct final : public InstantScreenplayAct {
public:
    using InstantScreenplayAct::InstantScreenplayAct;
    void Execute(IScreenplayContext&) override { Sounds::Get().FadeOut(Row.actParams, 0.5); }
};

}  // namespace

IMPLEMENT_ACT(Delay, DelayAct)
IMPLEMENT_ACT(Sound, SoundAct)
IMPLEMENT_ACT(SoundBegin, SoundBeginAct)
IMPLEMENT_ACT(SoundEnd, SoundEndAct)

}  // namespace hearth
