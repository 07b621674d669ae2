#pragma once

#include "engine/base/Color.h"
#include "engine/base/Event.h"
#include "engine/content/Handler.h"
#include "engine/frame/Ease.h"
#include "engine/frame/Tween.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

class CanvasGroup;
class Graphic;

enum class TweenedProperty { Scale, Move, Rotate, Fade, Color };
BOOST_DESCRIBE_ENUM(TweenedProperty, Scale, Move, Rotate, Fade, Color)
BOOST_DESCRIBE_ENUM(LoopKind, Restart, ThereAndBack)

// A movement that a layout holds: a pulse, a hint that swings, a badge that hops. It starts from what the property is
// when it is first played and runs while its object is active.
class TweenPlayer : public Component {
    BOOST_DESCRIBE_CLASS(TweenPlayer, (Component), (Play, PlayBackwards, Pause, Restart, Rewind), (),
                         (property_, to_, by_, color_, seconds_, delay_, ease_, loops_, loopKind_, isUnscaled_,
                          playsItself_, onComplete_))

public:
    Event<> Completed;

    // For code that adds one: to this alpha, scale or turn.
    void Set(TweenedProperty property, float to, float seconds, Ease ease = {});
    void SetLoops(int times, LoopKind kind) { loops_ = times, loopKind_ = kind; }

    // On from where it stands; a finished one begins anew.
    void Play();
    // Back to the start from where it stands.
    void PlayBackwards();
    void Pause() { direction_ = 0; }
    void Restart();
    // To the start, and waits there.
    void Rewind();
    bool IsPlaying() const { return direction_ != 0; }

protected:
    void OnEnabled() override;
    void OnFrame() override;

private:
    using Values = TweenProperty::Values;
    Values Read() const;
    void Write(const Values& values);
    Values End() const;
    void Show();
    double Length() const { return loops_ < 0 ? 1e30 : seconds_ * loops_; }

    TweenedProperty property_ = TweenedProperty::Scale;
    float to_ = 1;  // for scale, turn in degrees and alpha
    Vector2 by_;    // for movements, from where it stands
    Color color_;
    float seconds_ = 0.5f, delay_ = 0;
    Ease ease_;
    int loops_ = 1;  // -1: for ever
    LoopKind loopKind_ = LoopKind::Restart;
    bool isUnscaled_ = false;
    bool playsItself_ = true;  // from the start whenever it is switched on
    Handler<> onComplete_;

    bool hasStart_ = false;
    Values start_{};
    double time_ = 0;  // negative while it waits
    int direction_ = 0;
};

}  // namespace hearth
