/*
 * Takes a point from the waypoints, brings the character there, and starts or ends their tree of
 * things to do. Both forms of Activate first deactivate whoever is active, and BeginToLive builds
 * the tree once they are placed; Deactivate drops it and frees the point. Walks and fades go on
 * over many frames, so what follows them is handed on as a callback. The world state supplies the
 * last quest and look for the plain Activate, and the look setters and PutOnScene write to it.
 */
#include <algorithm>

#include "core/GameRegister.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/record/Enum.h"
#include "engine/scene/SceneObject.h"
#include "location/people/CharacterBehaviour.h"
#include "location/scene/IsoPositionResolver.h"
#include "quests/rules/CharacterPoint.h"
#include "quests/rules/IQuestObjectsReference.h"
#include "quests/rules/QuestManager.h"
#include "quests/rules/QuestWorldStateService.h"

// How somebody gets into the home, to their place in a scene, and out again.
namespace hearth {

namespace {

constexpr const char* Run = "Run";       // as an animation it means that they hurry
constexpr float LongestWayInScene = 60;  // else they jump
constexpr float LongestWayToMarker = 10;
// Those who come in start at most this far from their place: on a way of 60 they skip the first
// 15, on one of 30 nothing.
constexpr float LongestEntrance = 45;

QuestWorldStateService& WorldState() {
    return GameRegister::Get<QuestWorldStateService>();
}

}  // namespace

// The reach check may be skipped where they can be put at the point without a way, by PutAt or by
// the teleport in GoTo. The entrance on foot asks for it.
std::optional<Vector3> CharacterBehaviour::TakePoint(int questId, SpawnPointMode mode, bool skipReachCheck) {
    return waypoints_->GetPoint(whoTook_, questId, mode, skipReachCheck, *navigation_, allowedSurfaces_);
}

bool CharacterBehaviour::TeleportToSpawnPoint(int questId) {
    const std::optional<Vector3> point = TakePoint(questId, SpawnPointMode::NearToMarker, true);
    if (point) movement_.PutAt(*point);
    return point.has_value();
}

// A point is turned into a direction from where they stand now, so call this after they have been
// moved. With neither given they keep their heading.
void CharacterBehaviour::LookAt(const Look& point, const Look& direction) {
    if (point)
        turning_->TurnAgent(IsoAnimationController::DirectionOf(*point - movement_.Place()), 0);
    else if (direction)
        turning_->TurnAgent(*direction, 0);
}

void CharacterBehaviour::Activate() {
    if (IsActivated()) Deactivate();
    const QuestWorldStateService::SpawnState last = WorldState().GetSpawnState(whoTook_);
    int questId = last.questId;
    // -1 stands for no quest. The quest of the last spawn comes first, then the one that denies
    // them walking, then the last completed: with -1, -1 and 12 they are put near the marker of
    // 12.
    if (questId == -1) questId = WorldState().GetDeniedWalkingQuest(whoTook_);
    if (questId == -1) questId = last.lastCompletedQuest;
    SetDefaultAlpha();
    if (!TeleportToSpawnPoint(questId)) {
        LogError(Format("{0} failed to activate.", EnumName(whoTook_)));
        return LogMessage(waypoints_->GetWaypointsState());
    }
    LookAt(last.lookAt, last.lookToward);
    BeginToLive();
}

void CharacterBehaviour::BeginToLive() {
    Reset();
    root_ = BuildTree();
    // The root of the tree checks this flag first, so nothing in it runs before this is set.
    context_.IsActive = true;
    wasBusy_ = false;
    livesAgainAt_ = 0;
}

void CharacterBehaviour::Deactivate() {
    // Also called for those who aren't active, as PerformCharacterHide may do; then only the
    // animation is left as it is.
    if (IsActivated()) ResetMovementAndAnimation();
    context_.IsActive = false;
    root_ = nullptr;
    waypoints_->FreePoint(whoTook_);
    Reset();
    movement_.Stop();
}

std::optional<Vector3> CharacterBehaviour::EntranceOf(const CharacterPlacementParams& params) const {
    std::optional<Vector3> point;
    if (!params.PointName.empty()) point = waypoints_->GetGlobalPointByName(*navigation_, params.PointName);
    const auto quest = GameRegister::Get<QuestManager>().GetObjectsReference(params.QuestIdForSpawn);
    // A named point wins over the centre of the quest's object; with neither, the answer is empty
    // and the callers leave out that step.
    return point || !quest ? point : IsoPositionResolver::GetIsoPosition(quest->CenterObject());
}

void CharacterBehaviour::Activate(int questId, Action onPlaced, const CharacterPlacementParams& params) {
    if (IsActivated()) Deactivate();
    const auto quest = GameRegister::Get<QuestManager>().GetObjectsReference(questId);
    if (!quest || std::ranges::count(quest->AllCharacterPositions(), whoTook_, &CharacterPoint::Character) == 0)
        LogError(Format("For quest {0} in scene not set spawn point for character {1}", questId, EnumName(whoTook_)));

    // Has to come before WalkTo and ShortenPath, which reckon the way from where they stand.
    if (const std::optional<Vector3> entrance = EntranceOf(params)) movement_.PutAt(*entrance);
    const bool runs = params.Animation == Run;
    if (runs)
        SwitchToRunning();
    else if (!params.Animation.empty())
        animation_->TrySetContinuousReaction(params.Animation, movement_.Speed(), nullptr);
    const Action arrive{this, [this, runs, onPlaced] {
                            SwitchToWalking();
                            // Running is a matter of speed and set no reaction, so there is none
                            // to take back.
                            if (!runs) animation_->SetReaction(0, movement_.Speed(), false);
                            BeginToLive();
                            onPlaced();
                        }};
    const std::optional<Vector3> point = TakePoint(questId, SpawnPointMode::NearToMarker, false);
    if (point && movement_.WalkTo(*point, arrive)) {
        // Needs the target that WalkTo has just set, and comes before the fade so that the jump
        // isn't seen.
        movement_.ShortenPath(LongestEntrance);
        return fade_->FadeTo(1);
    }
    if (TeleportToSpawnPoint(questId)) return fade_->FadeTo(1, FadeController::ShortFade, arrive);
    LogError(Format("{0} failed to activate.", EnumName(whoTook_)));
    // The scene waits for its callback even when no place was found, but they don't begin to live.
    fade_->FadeTo(1, FadeController::ShortFade, onPlaced);
}

void CharacterBehaviour::GoToSpawnPoint(int questId, Look lookAtPoint, Look lookToward, Action onComplete) {
    const Action turn{this, [=, this] { LookAt(lookAtPoint, lookToward); }};
    if (const std::optional<Vector3> point = TakePoint(questId, SpawnPointMode::NearToMarker, true))
        return movement_.GoTo(*point, LongestWayToMarker, turn, std::move(onComplete));
    // Without a point they turn where they stand and report at once, so that the caller doesn't
    // wait for ever.
    SetDefaultAlpha();
    turn();
    onComplete();
}

void CharacterBehaviour::MoveOrTeleportToPoint(Vector3 point, Look direction, Action onArrived, bool resetAnimation) {
    if (resetAnimation) animation_->ResetOnBase();
    const Action turn{this, [this, direction] { SetLookTowardFromScreenplay(direction); }};
    movement_.GoTo(point, LongestWayInScene, turn, std::move(onArrived));
}

void CharacterBehaviour::SetLookAtFromScreenplay(Look point) {
    LookAt(point, std::nullopt);
    if (point) WorldState().SaveLookDirection(whoTook_, point, std::nullopt);
}

void CharacterBehaviour::SetLookTowardFromScreenplay(Look direction) {
    LookAt(std::nullopt, direction);
    if (direction) WorldState().SaveLookDirection(whoTook_, std::nullopt, direction);
}

void CharacterBehaviour::PerformCharacterHide(const CharacterPlacementParams& params) {
    // Comes first because it stops the movement and resets the animation, which would undo the
    // exit and the reaction chosen below.
    Deactivate();
    // The call inside the log line is what sends them off; without it they would vanish on the
    // spot.
    if (const std::optional<Vector3> exit = EntranceOf(params))
        LogMessage(Format("MoveAndHide: set target point - {0}", navigation_->SetTargetPoint(*exit)));
    if (params.Animation == Run)
        SwitchToRunning();
    else if (!params.Animation.empty())
        animation_->SetReaction(params.Animation, movement_.Speed(), false);
    fade_->Run(Leave());
}

Routine CharacterBehaviour::Leave() {
    // What doesn't walk away takes its time to vanish.
    const bool isHive = whoTook_ == CharacterId::Hive;
    co_await Seconds(isHive ? 1 : 2);
    co_await fade_->Fade(0, isHive ? 1 : FadeController::ShortFade);
    movement_.Stop();
    ResetMovementAndAnimation();
    // Switched off last, after the fade has reached 0. Another Run of the fade before that stops
    // this routine, and they stay switched on.
    Object().SetActive(false);
}

void CharacterBehaviour::PutOnScene(const ItemPlacementParams& params) {
    // Transparent before being switched on, or they would show for a moment at their former place.
    HideBeforeActivate();
    Object().SetActive(true);
    movement_.Stop();
    const std::optional<Vector3> point = waypoints_->GetGlobalPointByName(*navigation_, params.PointName);
    if (!point) return LogWarning("Not found global point '" + params.PointName + "'");
    movement_.PutAt(*point);
    LookAt(std::nullopt, params.Look);
    if (params.QuestId)
        WorldState().SaveSpawnState(whoTook_, *params.QuestId, std::nullopt, params.Look);
    else if (params.Look)
        WorldState().SaveLookDirection(whoTook_, std::nullopt, params.Look);
    fade_->SetAlpha(1);
    BeginToLive();
}

}  // namespace hearth
