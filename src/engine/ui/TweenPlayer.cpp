/*
 * Moves one property of its object between a remembered start and an end. Play reads the start
 * once, OnFrame moves the time forwards or backwards, and Show turns the time into values and
 * writes them. Read, End and Write must agree on which slot holds what.
 */
#include "engine/ui/TweenPlayer.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Clock.h"
#include "engine/base/Guard.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"

namespace hearth {

TweenPlayer::Values TweenPlayer::Read() const {
    const Transform& transform = GetTransform();
    switch (property_) {
        case TweenedProperty::Scale:
            return {transform.LocalScale().x, transform.LocalScale().y};
        case TweenedProperty::Move:
            return {transform.StoredPosition().x, transform.StoredPosition().y};
        case TweenedProperty::Rotate:
            return {transform.LocalAngles().z};
        case TweenedProperty::Fade:
            // A canvas group goes before a graphic, here as in Write; otherwise the start would
            // come from one and the fade go to the other.
            if (const Ref<CanvasGroup> group = Object().Get<CanvasGroup>()) return {group->Alpha()};
            if (const Ref<Graphic> graphic = Object().Get<Graphic>()) return {graphic->Alpha()};
            return {1};
        case TweenedProperty::Color:
            if (const Ref<Graphic> graphic = Object().Get<Graphic>()) {
                const Color c = graphic->GetColor();
                return {c.r, c.g, c.b, c.a};
            }
    }
    return {};
}

void TweenPlayer::Write(const Values& v) {
    Transform& transform = GetTransform();
    switch (property_) {
        case TweenedProperty::Scale:
            transform.SetLocalScale({v[0], v[1], 1});
            break;
        case TweenedProperty::Move:
            transform.SetStoredPosition({v[0], v[1], transform.StoredPosition().z});
            break;
        case TweenedProperty::Rotate:
            transform.SetLocalRotation(v[0]);
            break;
        case TweenedProperty::Fade:
            if (const Ref<CanvasGroup> group = Object().Get<CanvasGroup>())
                group->SetAlpha(v[0]);
            else if (const Ref<Graphic> graphic = Object().Get<Graphic>())
                graphic->SetAlpha(v[0]);
            break;
        case TweenedProperty::Color:
            if (const Ref<Graphic> graphic = Object().Get<Graphic>()) graphic->SetColor({v[0], v[1], v[2], v[3]});
            break;
    }
}

TweenPlayer::Values TweenPlayer::End() const {
    // Movement is relative: from 10, 20 by 0, 5 the end is 10, 25. The other properties have a
    // fixed end.
    if (property_ == TweenedProperty::Move) return {start_[0] + by_.x, start_[1] + by_.y};
    if (property_ == TweenedProperty::Color) return {color_.r, color_.g, color_.b, color_.a};
    return {to_, to_};
}

void TweenPlayer::Set(TweenedProperty property, float to, float seconds, Ease ease) {
    property_ = property;
    to_ = to;
    seconds_ = seconds;
    ease_ = std::move(ease);
}

void TweenPlayer::Play() {
    // The start is read just once. Read again in mid-movement, it would drift with each play.
    if (!hasStart_) {
        start_ = Read();
        hasStart_ = true;
        time_ = -delay_;
    }
    // A finished run begins at 0, so the delay is not waited for again; Restart does wait, as
    // Rewind sets the time to minus the delay.
    if (time_ >= Length()) time_ = 0;
    direction_ = 1;
}

void TweenPlayer::PlayBackwards() {
    // Before the first Play there is no start to go back to.
    if (hasStart_) direction_ = -1;
}

void TweenPlayer::Restart() {
    Rewind();
    Play();
}

void TweenPlayer::Rewind() {
    direction_ = 0;
    time_ = -delay_;
    if (hasStart_) Write(start_);
}

void TweenPlayer::OnEnabled() {
    if (playsItself_) Restart();
}

void TweenPlayer::OnFrame() {
    if (direction_ == 0) return;
    time_ += direction_ * (isUnscaled_ ? Clock::Get().UnscaledStep() : Clock::Get().Step());
    // Still in the delay; nothing is written yet.
    if (time_ < 0 && direction_ > 0) return;
    const bool isDone = direction_ > 0 ? time_ >= Length() - 1e-6 : time_ <= 1e-6;
    time_ = std::clamp(time_, 0.0, Length());
    Show();
    if (!isDone) return;
    // Stopped before the listeners are told, so that one of them can call Play or Restart and have
    // it last.
    direction_ = 0;
    Guard([&] { onComplete_(); }, [&] { return Path(); });
    Guard([&] { Completed.RaiseStrict(); }, [&] { return Path(); });
}

void TweenPlayer::Show() {
    double round = 0, share = 1;
    // With 0.5 seconds a round, time 1.2 gives 2.4: two rounds done and a share of 0.4. A length
    // of 0 goes straight to the end.
    if (seconds_ > 0) share = std::modf(time_ / seconds_, &round);
    // After 3 rounds the division gives round 3, share 0, which would show the start; it becomes
    // round 2, share 1.
    if (share < 1e-6 && time_ >= Length() - 1e-6 && round > 0) round -= 1, share = 1;  // the end of the last round
    // Odd rounds run back, so two rounds there and back finish at the start.
    if (loopKind_ == LoopKind::ThereAndBack && std::fmod(round, 2) == 1) share = 1 - share;
    const float way = ease_(static_cast<float>(share));
    const Values end = End();
    Values values;
    for (std::size_t i = 0; i < values.size(); ++i) values[i] = Lerp(start_[i], end[i], way);
    Write(values);
}

}  // namespace hearth
