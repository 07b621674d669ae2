/*
 * Turns a disc to the sector of a result, while pegs strike a pointer. StartTurn keeps the disc
 * going at an even speed until the result is there; Turn replaces that with one slowing spin, and
 * Settle lets the pointer come to rest before the callbacks run. OnFail stops the disc and turns
 * it back to 0. While isSpinning_ is set, OnLateFrame moves the pointer; once it is cleared, a
 * spin can no longer report its end.
 */
#include "events/screen/wheel/FortuneWheel.h"

#include <algorithm>
#include <cmath>

#include "core/GameRegister.h"
#include "data/resources/ResourceManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/content/ComponentType.h"
#include "engine/record/Enum.h"
#include "engine/scene/TransformTweens.h"
#include "engine/sound/Sounds.h"
#include "events/screen/wheel/FortuneWheelSection.h"

namespace hearth {

HEARTHFOLD_COMPONENT(FortuneWheel);

namespace {

constexpr float FullTurns = 6 * 360, Speed = 540;  // of each spin; degrees in a second
constexpr float BetweenPegs = 45, FromPegToPointer = -5;
constexpr int Jitter = 19;  // so far beside a sector's middle it may stop
constexpr double LeastSeconds = 4, PauseAfterStop = 1.55;
constexpr float MostDeflected = -45;
constexpr int FramesOfKick = 3;

// From 0 to 360.
float Positive(float degrees) {
    // fmod keeps the sign, so -90 stays -90 and becomes 270 below.
    const float rest = std::fmod(degrees, 360.0f);
    return rest < 0 ? rest + 360 : rest;
}
// The short way to 0, and so from -180 to 180.
float Signed(float degrees) {
    // Rounds to the nearest full turn: 350 gives -10, and 190 gives -170.
    return std::remainder(degrees, 360.0f);
}

}  // namespace

void FortuneWheel::InitWheel(bool isFreeSpinLook) {
    freeSpinLook_ = isFreeSpinLook;
    const auto& sectors = GameRegister::Get<ResourceManager>().WheelSectors();
    // Stops at the shorter list, so sections without a sector aren't touched.
    for (std::size_t i = 0; i < std::min(sectors.size(), sections.size()); ++i) sections[i]->Init(sectors[i]);
    for (const auto& [object, isOfFreeLook] :
         {std::pair(circle, true), std::pair(arrow, true), std::pair(circleSecond, false),
          std::pair(arrowSecond, false), std::pair(addBulbs, false)})
        object->SetActive(isOfFreeLook == isFreeSpinLook);
    isSpinning_ = false;
}

// --- Turning ---

void FortuneWheel::StartTurn() {
    BeginSpin();
    isAwaitingResult_ = true;
    TurnWhileWaiting();
}

void FortuneWheel::BeginSpin() {
    isSpinning_ = true;
    lastAngle_ = std::trunc(Positive(wheel->LocalAngles().z));
    tickCountdown_ = lastAngle_ - BetweenPegs * std::fmod(lastAngle_, BetweenPegs) + FromPegToPointer;
}

void FortuneWheel::TurnWhileWaiting() {
    // One round is 2160 degrees at 540 a second, so 4 seconds. It starts itself again at the same
    // even speed until Turn or OnFail clears the flag.
    RotateTo(*wheel, wheel->LocalAngles().z - FullTurns, FullTurns / Speed)
        .With(EaseKind::Linear)
        .Unscaled()
        .OnComplete({this,
                     [this] {
                         if (isAwaitingResult_) TurnWhileWaiting();
                     }})
        .Start();
}

void FortuneWheel::Turn(const Result& result, Action onFinished, Callback<void(const Result&)> onSelect) {
    isAwaitingResult_ = false;
    // The waiting turn has to stop first, or two tweens would rotate the disc at once.
    Tweens::Get().Stop(*wheel);
    // Turn also works without StartTurn, when the result is known from the beginning.
    if (!isSpinning_) BeginSpin();
    const Ref<FortuneWheelSection> target = FindTarget(result);
    const auto rest = [=, this] {
        // Clearing the flag here lets the callbacks run once at most, and not after OnFail. If the
        // wheel is inactive by now, they are dropped.
        if (!std::exchange(isSpinning_, false) || !IsActiveAndEnabled()) return;
        onSelect.CallIfAlive(result);
        onFinished.CallIfAlive();
    };
    const int way = static_cast<int>(Positive(target->GetTransform().Rotation()));
    // A sector at 90 with a random 100 gives 2260 degrees: six turns, then the sector stops at
    // -10, near the top. The jitter of 19 is less than half of the 45 degrees between pegs.
    const float whole = FullTurns + static_cast<float>(Random::Get().Int(way - Jitter, way + Jitter));
    RotateTo(*wheel, wheel->LocalAngles().z - whole, std::max<double>(whole / Speed + 0.5, LeastSeconds))
        .With(EaseKind::OutSine)
        .Unscaled()
        .OnComplete({this, [=, this] { StartRoutine(Settle(target), {this, rest}); }})
        .Start();
}

// Which one the server names; else the first that gives what was won.
Ref<FortuneWheelSection> FortuneWheel::FindTarget(const Result& result) const {
    const auto named = result.purchaseParams.find(std::string(EnumName(PurchaseParamKey::fortuneWheelSector)));
    const bool isNamed = named != result.purchaseParams.end();
    const std::optional<int> sector = isNamed ? ParseInt(named->second) : std::nullopt;
    const auto found = std::ranges::find_if(sections, [&](const Ref<FortuneWheelSection>& section) {
        return isNamed ? section->Sector() == sector : IsAwardEqual(section->Rewards(), result.awards);
    });
    // Without a match the first section is taken, so the list must not be empty.
    return found == sections.end() ? sections.front() : *found;
}

Routine FortuneWheel::Settle(Ref<FortuneWheelSection> target) {
    // The disc stands still now, and OnLateFrame does nothing without movement, so the pointer has
    // to be brought down from here.
    while (std::abs(Signed(Pointer().LocalAngles().z)) > 1) {
        LetPointerFall();
        co_await EndOfFrame();
    }
    Sounds::Get().Play("RouletteStop");
    target->SelectSection();
    co_await Seconds(PauseAfterStop);
}

void FortuneWheel::OnFail() {
    Tweens::Get().Stop(*wheel);
    // Both flags are cleared, so neither the waiting turn nor the end of a spin goes on.
    isSpinning_ = isAwaitingResult_ = false;
    wheel->SetLocalRotation(0);
}

// The pointer: pegs between the sectors strike it. When the disc has been moved for this frame.

void FortuneWheel::OnLateFrame() {
    if (!isSpinning_) return;
    const float angle = std::trunc(Positive(wheel->LocalAngles().z));
    // The short way keeps the step small across 0: from 2 to 357 is 5 degrees, not 355.
    const float way = std::abs(Signed(angle - lastAngle_));
    if (way == 0) return;
    lastAngle_ = angle;
    tickCountdown_ -= way;
    if (tickCountdown_ <= Positive(Pointer().LocalAngles().z) + FromPegToPointer) {
        tickCountdown_ += BetweenPegs;
        // The tick of a strike sounds when its kick ends. If the next peg comes before that, it is
        // played now, or it would be lost.
        if (kickFrames_ > 0) Sounds::Get().Play("RouletteTick");
        kickFrames_ = FramesOfKick;
        Deflect(way);
    } else if (kickFrames_ > 0) {
        Deflect(way);
        if (--kickFrames_ == 0) Sounds::Get().Play("RouletteTick");
    } else {
        LetPointerFall();
    }
}

// The faster the disc, the further.
void FortuneWheel::Deflect(float way) {
    const float angle = std::trunc(Positive(Pointer().LocalAngles().z));
    // The pointer's angle is read as 0 to 360 and made negative again: 350 is -10, and a step of 9
    // takes it to -19, but not beyond -45.
    Pointer().SetLocalRotation(std::max((angle == 0 ? 0 : angle - 360) - way, MostDeflected));
}

void FortuneWheel::LetPointerFall() {
    // At 60 frames a second about a fifteenth of the angle goes in each frame. The limit of 1
    // keeps a long frame from throwing the pointer past 0.
    const float share = std::min(1.0f, 4 * static_cast<float>(Clock::Get().UnscaledStep()));
    Pointer().SetLocalRotation(Signed(Pointer().LocalAngles().z) * (1 - share));
}

}  // namespace hearth
