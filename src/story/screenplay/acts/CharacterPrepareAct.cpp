/*
 * Brings characters on for a quest and sends them off again. The bringing act sets everybody going
 * in BringAll, then waits while each one's last callback strikes them off a shared set, until that
 * is empty or the time is up. The hiding act gives its orders and waits for nothing. Both pair
 * people and placements by position, and pass over with a warning whoever the context can't
 * resolve.
 */
#include <set>

#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "location/scene/SceneObjectsContainer.h"
#include "story/screenplay/ActParams.h"
#include "story/screenplay/ActText.h"
#include "story/screenplay/IScreenplayContext.h"
#include "story/screenplay/ScreenplayActFactory.h"
#include "story/screenplay/ScreenplayCharactersController.h"
#include "story/screenplay/ScreenplayLog.h"
#include "story/screenplay/acts/ScreenplayCamera.h"

// People come onto the stage and leave it.
namespace hearth {

namespace {

constexpr double LongestWait = 10;  // real seconds

// Each walks to their place for the quest, those who were away from a point: "-p GardenGate -a Run; -q 1001;". An empty
// group is somebody who is there already. It ends when all are ready.
class CharacterPrepareAct final : public WaitingScreenplayAct {
public:
    using WaitingScreenplayAct::WaitingScreenplayAct;

    std::vector<CharacterId> Cast() const override { return characters_; }

    Routine Execute(IScreenplayContext& context) override {
        if (placements_.empty()) {
            Warn(context, "Skipping act.");
            co_return;
        }
        // Shared, because a callback may still come after the time is up and the act has ended. As
        // a set it holds somebody named twice only once.
        const auto awaited = std::make_shared<std::set<CharacterId>>(characters_.begin(), characters_.end());
        const double deadline = Clock::Get().RealTime() + LongestWait;
        // When somebody is tracked the camera is theirs, and FocusBetween would pull it elsewhere.
        const bool isFollowed = std::ranges::any_of(placements_, &CharacterPlacementParams::Track);
        ScreenplayCameraTracker camera;
        BringAll(context, awaited, camera);
        if (Row.actNumber <= 1 && !Has(ActFlags::NoFocus) && !isFollowed)
            co_await FocusBetween(context, characters_, true);
        // The deadline was set before BringAll, so the time spent in FocusBetween counts too: 0.5
        // seconds there leave 9.5 here.
        co_await Until([=] { return awaited->empty() || Clock::Get().RealTime() > deadline; });
        if (!awaited->empty())
            Warn(context, "protective timeout elapsed! will continue without waiting for remaining characters");
    }

private:
    using Look = std::optional<Vector3>;
    using Awaited = std::shared_ptr<std::set<CharacterId>>;

    void BringAll(IScreenplayContext& context, const Awaited& awaited, ScreenplayCameraTracker& camera) {
        const Shared<QuestResource>& quest = context.Quest();
        Look middle, lookToward;  // whoever isn't told otherwise looks at the others
        if (!Has(ActFlags::NoRotate) && quest)
            middle = context.SceneObjects()->GetQuestFocusPoint(quest->id, characters_, true);
        bool hasFollowed = false;
        for (std::size_t i = 0; i < characters_.size(); ++i) {
            const CharacterId id = characters_[i];
            const CharacterPlacementParams& placement = placements_[i];
            const Ref<CharacterBehaviour> character = context.TryGetCharacter(id);
            if (!character) {
                Warn(context, Format("Character {0} not resolved! Skipping it.", EnumName(id)));
                // Nobody will report for them, so left in the set they would hold the act until
                // the deadline.
                awaited->erase(id);
                continue;
            }
            // A missing point is reported here, but the placement is still carried out below.
            if (!placement.PointName.empty() &&
                !context.SceneObjects()->Waypoints()->CheckExistPointByName(placement.PointName))
                ScreenplayLog::Validation(Row, "The point with name '" + placement.PointName + "' not found.");
            // Of three people where only the second has a LookToward, the first gets middle and
            // the other two get that point, since each getReady copies lookToward as it is now.
            if (placement.LookToward) lookToward = placement.LookToward;  // those after them look there too

            // Read before SetActive, since it decides below who still has to come from a point.
            const bool isThere = character->IsActiveAndEnabled();
            if (!isThere) {
                // Hidden first, so that they aren't seen before SetDefaultAlpha shows them when
                // they are ready.
                character->HideBeforeActivate();
                character->Object().SetActive(true);
            }
            if (placement.Track && !std::exchange(hasFollowed, true)) camera.Track(*character);
            const Action getReady = {character.Get(), [=] {
                                         character->OnPrepareForScreenplay(quest, lookToward ? Look() : middle,
                                                                           lookToward, [=] {
                                                                               character->SetDefaultAlpha();
                                                                               awaited->erase(id);
                                                                           });
                                     }};
            // Whoever is there or has no point gets ready on the spot; the others do so when
            // Activate calls back.
            if (isThere || !placement.HasPoint)
                getReady();
            else
                character->Activate(quest ? quest->id : 0, getReady, placement);
        }
    }

    const std::vector<CharacterId> characters_ = ActText::ParseCharacters(Row.subjects);
    const std::vector<CharacterPlacementParams> placements_ = ActParams::ParseCharacterPlacements(Row, characters_);
};

// They walk off and vanish, while the next act goes on.
class CharHideAct final : public InstantScreenplayAct {
public:
    using InstantScreenplayAct::InstantScreenplayAct;

    void Execute(IScreenplayContext& context) override {
        if (placements_.empty()) return Warn(context, "Skipping act.");
        for (std::size_t i = 0; i < characters_.size(); ++i) {
            // One who is missing doesn't keep the others from leaving.
            if (const auto character = context.TryGetCharacter(characters_[i])) {
                character->PerformCharacterHide(placements_[i]);
                context.CharactersController().UnmarkForRestore(characters_[i]);
            } else {
                Warn(context, Format("Character {0} not resolved! Skipping it.", EnumName(characters_[i])));
            }
        }
    }

private:
    const std::vector<CharacterId> characters_ = ActText::ParseCharacters(Row.subjects);
    const std::vector<CharacterPlacementParams> placements_ = ActParams::ParseCharacterPlacements(Row, characters_);
};

}  // namespace

IMPLEMENT_ACT(CharPrepare, CharacterPrepareAct)
IMPLEMENT_ACT(CharHide, CharHideAct)

}  // namespace hearth
