/*
 * Sends the people of one row along named points side by side, and ends when no walk is left under
 * way. Prepare turns each character and its parameters into a Walk or refuses it, before anybody
 * moves. Execute then counts the delays down frame by frame and starts the walks that are due.
 * From there a Walk carries itself on by callbacks, from Start through GoOn to Arrive, and tells
 * Execute through isFinished that it is done.
 */
#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "location/scene/SceneObjectsContainer.h"
#include "story/screenplay/ActParams.h"
#include "story/screenplay/ActText.h"
#include "story/screenplay/IScreenplayContext.h"
#include "story/screenplay/ScreenplayActFactory.h"
#include "story/screenplay/ScreenplayLog.h"
#include "story/screenplay/acts/ScreenplayCamera.h"

namespace hearth {

namespace {

constexpr const char* Run = "Run";

// Somebody on their way through some points, perhaps doing something all the while.
struct Walk : std::enable_shared_from_this<Walk> {
    Ref<CharacterBehaviour> character;
    std::vector<Vector3> points;
    ActParams::CharacterMoveParams params;
    bool isStarted = false, isFinished = false;

    // A character that has gone counts as over too, since its callbacks may never come and Execute
    // would wait for ever.
    bool IsOver() const { return isFinished || !character || !character->IsThere(); }
    bool HasAction() const { return !params.Animation.empty() && params.Animation != Run; }

    void Start() {
        isStarted = true;
        if (params.Animation == Run) character->SwitchToRunning();
        // The callbacks hold the Walk itself, as they may come after the routine has ended.
        // shared_from_this needs a shared_ptr as owner, which Prepare provides.
        const auto self = shared_from_this();
        const Action goOn = [self] { self->GoOn(1); };
        const Action finish = [self] { self->isFinished = true; };
        // points must not be empty here. LookBegin goes with this first stretch, LookEnd with the
        // later ones. With an action, the others begin when StartMovingAction calls goOn.
        character->MoveOrTeleportToPoint(
            points[0], params.LookBegin,
            [=] {
                if (self->HasAction())
                    self->character->StartMovingAction(self->params.Animation, goOn, finish);
                else
                    goOn();
            },
            true);
    }

    // Whoever is sent another way meanwhile never arrives on this one.
    void BreakOff() {
        if (!isStarted || isFinished) return;
        if (params.Animation == Run) character->SwitchToWalking();
        isFinished = true;
    }

private:
    void GoOn(std::size_t next) {
        // A late arrival on a walk broken off must not send anybody on. With two points, Start
        // goes to points[0], GoOn(1) to points[1], and GoOn(2) finds 2 >= 2 and arrives.
        if (isFinished) return;
        if (next >= points.size()) return Arrive();
        const auto self = shared_from_this();
        character->MoveOrTeleportToPoint(points[next], params.LookEnd, [=] { self->GoOn(next + 1); }, false);
    }

    void Arrive() {
        if (HasAction()) return character->IncSubState();  // it has an end of its own, and that is the end of the walk
        if (params.Animation == Run) character->SwitchToWalking();
        isFinished = true;
    }
};

// "-points KitchenDoor KitchenTable -delay 0.8 -a Run": to the first point as fast as can be, then through the others.
class CharMoveAct final : public WaitingScreenplayAct {
public:
    explicit CharMoveAct(const ScreenplayActResource& row) : WaitingScreenplayAct(row) {
        for (std::size_t i = 0; i < moves_.size(); ++i)
            if (moves_[i].PointNames.empty())
                ScreenplayLog::Validation(row, Format("For character {0} points haven't resolved, params = '{1}'.",
                                                      EnumName(characters_[i]), row.actParams));
    }

    Routine Execute(IScreenplayContext& context) override {
        if (moves_.empty()) {
            Warn(context, "Skipping act.");
            co_return;
        }
        std::vector<std::shared_ptr<Walk>> walks;
        for (std::size_t i = 0; i < moves_.size(); ++i)
            if (const auto walk = Prepare(context, characters_[i], moves_[i])) walks.push_back(walk);
        ScreenplayCameraTracker camera;
        bool isFollowing = false;
        while (!std::ranges::all_of(walks, &Walk::IsOver)) {
            for (const auto& walk : walks) {
                if (walk->isStarted || walk->IsOver()) continue;
                // A Delay of 0.8 with steps of 0.3 goes to 0.5, 0.2 and -0.1, so the walk starts
                // in the third pass; without a delay it starts in the first.
                if (walk->params.Delay > 0) walk->params.Delay -= static_cast<float>(Clock::Get().Step());
                if (walk->params.Delay > 0) continue;
                // The first tracked walk to start gets the camera and keeps it. Walks without
                // Track don't reach the exchange, so they don't use up the turn.
                if (walk->params.Track && !std::exchange(isFollowing, true)) camera.Track(*walk->character);
                // Must come before Start: this loop meets the new walk too, and BreakOff passes it
                // over only because isStarted is still false.
                for (const auto& other : walks)
                    if (other->character == walk->character) other->BreakOff();
                walk->Start();
            }
            co_await NextFrame();
        }
    }

private:
    // None, and a word in the log, for what can't be done.
    std::shared_ptr<Walk> Prepare(IScreenplayContext& context, CharacterId id,
                                  const ActParams::CharacterMoveParams& params) const {
        const auto fail = [&](const std::string& why) {
            ScreenplayLog::Error(context, why);
            return nullptr;
        };
        const auto walk = std::make_shared<Walk>();
        walk->character = context.TryGetCharacter(id);
        walk->params = params;
        if (!walk->character || !walk->character->IsThere()) {
            Warn(context, Format("Character {0} not resolved! Skipping it.", EnumName(id)));
            return nullptr;
        }
        if (params.PointNames.empty()) return fail(Format("Points for character {0} haven't set.", EnumName(id)));
        for (const std::string& name : params.PointNames) {
            const auto point =
                context.SceneObjects()->Waypoints()->GetGlobalPointByName(walk->character->Navigation(), name);
            if (!point) return fail(Format("Point '{0}' was not resolved.", name));
            walk->points.push_back(*point);
        }
        if (!walk->HasAction()) return walk;
        // Empty means there is no such animation; otherwise the value tells whether it loops. It
        // has to, since it must last until Arrive ends it, however long the way is.
        const std::optional<bool> isLooping = walk->character->CheckExistAnimation(params.Animation);
        if (!isLooping) return fail(Format("Animation {0} was not found.", params.Animation));
        if (!*isLooping) return fail(Format("Animation {0} not looping.", params.Animation));
        if (!walk->character->CanWalkDuring(params.Animation))
            return fail(Format("Nobody walks during animation {0}.", params.Animation));
        return walk;
    }

    const std::vector<CharacterId> characters_ = ActText::ParseCharacters(Row.subjects);
    const std::vector<ActParams::CharacterMoveParams> moves_ = ActParams::ParseCharacterMoves(Row, characters_);
};

}  // namespace

IMPLEMENT_ACT(CharMove, CharMoveAct)

}  // namespace hearth
