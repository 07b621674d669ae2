/*
 * Passes the walking speed to the animators in each frame and turns the body a share of the way to
 * where the navigation leads. Others can ask for a turn as well, in such steps or as one timed
 * turn. Both kinds first complete a timed turn still under way, so that two of them don't pull at
 * the same heading.
 */
#include "location/people/IsoAnimationController.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <optional>

#include "engine/base/Clock.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

HEARTHFOLD_COMPONENT(IsoAnimationController);

namespace {

constexpr float HalfTurn = 180;

// None for a direction that leads up or nowhere.
std::optional<float> HeadingOf(Vector3 direction) {
    // Only the part along the ground counts. Below a length of 0.00001 there is no heading, as
    // atan2 would answer 0 for two zeros and turn the body for nothing.
    if (direction.x * direction.x + direction.z * direction.z < 1e-10f) return std::nullopt;
    return std::atan2(direction.z, direction.x) * HalfTurn / std::numbers::pi_v<float>;
}

// The short way round.
float TurnBetween(float from, float to) {
    // From 170 to -170 the difference is -340, and the remainder by 360 makes it 20, a small turn
    // across the half circle.
    return std::remainder(to - from, 2 * HalfTurn);
}

}  // namespace

Vector3 IsoAnimationController::DirectionOf(Vector3 placeDifference) {
    const auto [x, y, height] = placeDifference;
    // Turns the ground by 45 degrees and keeps lengths: (1, 0, 0) becomes about (0.71, 0, 0.71), a
    // heading of 45. The height is multiplied and divided by the same root and so stays as it was.
    return Vector3{x - y, height * std::numbers::sqrt2_v<float>, x + y} / std::numbers::sqrt2_v<float>;
}

void IsoAnimationController::OnBuilt() {
    animator_ = Object().GetBelow<Animator>(true);
    body_ = Object().GetBelow<FacingBody>(true);
    navigation_ = Object().Get<AbstractNavigation>();
}

void IsoAnimationController::OnFrame() {
    if (!navigation_ || rotateDisable_) return;
    animator_->NearNumber("Speed", navigation_->CurrentSpeedValue(), speedDampTime_);
    for (const Ref<Animator>& animator : dependentAnimators_)
        if (animator) animator->NearNumber("Speed", navigation_->CurrentSpeedValue(), speedDampTime_);
    if (navigation_->Direction()) TurnAgent(DirectionOf(*navigation_->Direction()), 0.5f);
}

void IsoAnimationController::TurnAgent(Vector3 direction, float speed) {
    const std::optional<float> heading = HeadingOf(InverseDirection ? direction * -1 : direction);
    if (!heading) return;
    turn_.Complete();
    const float way = TurnBetween(Heading(), *heading);
    // With 7.5, a speed of 0.5 and a frame of 0.02 seconds the share is 0.075, so 90 degrees
    // shrink by 6.75. The cap at 1 below keeps a long frame from turning past the goal.
    const float share = speed > 0 ? turnLerpSpeed_ * speed * static_cast<float>(Clock::Get().Step()) : 1;
    body_->SetHeading(TurnBetween(0, Heading() + way * std::min(share, 1.f)));
}

void IsoAnimationController::TurnAgent(Vector3 direction, Action onTurnStart, Action onCompleteTurn) {
    const std::optional<float> heading = HeadingOf(InverseDirection ? direction * -1 : direction);
    if (!heading) return;
    turn_.Complete();
    const float from = Heading(), way = TurnBetween(from, *heading);
    // Half a turn takes one second. 45 degrees give exactly 0.25, which isn't more than the limit,
    // so neither callback runs.
    const double seconds = std::abs(way) / HalfTurn;
    const bool isTurn = seconds > 0.25;
    if (isTurn) onTurnStart();
    // The heading may run past 180 here: from 170 by 20 it ends at 190. TurnBetween copes with
    // that when the next turn starts.
    turn_ = Progress(*this, seconds, [this, from, way](float share) { body_->SetHeading(from + way * share); })
                .OnComplete(isTurn ? onCompleteTurn : nullptr)
                .Start();
}

}  // namespace hearth
