/*
 * Lets people perform reactions and turn to something. Each act reads its people and what they are
 * to do when it is made, as two lists paired by index, and looks the people up only when it is
 * played, since they may have gone by then. Whoever is missing is passed over, and the others go
 * on.
 */
#include <algorithm>

#include "core/GameRegister.h"
#include "engine/base/Text.h"
#include "location/scene/IsoPositionResolver.h"
#include "location/scene/SceneObjectsContainer.h"
#include "quests/rules/IQuestObjectsReference.h"
#include "quests/rules/QuestManager.h"
#include "story/screenplay/ActParams.h"
#include "story/screenplay/ActText.h"
#include "story/screenplay/IScreenplayContext.h"
#include "story/screenplay/ScreenplayActFactory.h"

// What people on the stage do where they stand.
namespace hearth {

namespace {

// "Cheer, Wave -delay 0.4": the names of their reactions, in the order of the people.
template <class Act>
class ActionsOf : public Act {
public:
    using Act::Act;

protected:
    // Calls `begin` for everybody who is there.
    template <class Begin>
    void ForEach(const IScreenplayContext& context, Begin begin) const {
        // Without actions nobody does anything. Otherwise the loop counts on one action for each
        // person, in the same order. The base class depends on a template parameter, so its
        // methods need "this->" to be found.
        if (actions_.empty()) return this->Warn(context, "count of actions not equals count of characters!");
        for (std::size_t i = 0; i < characters_.size(); ++i) {
            const auto character = context.TryGetCharacter(characters_[i]);
            if (character && character->IsThere())
                begin(*character, actions_[i]);
            else
                this->Warn(context, Format("Character {0} not resolved! Skipping it.", EnumName(characters_[i])));
        }
    }

private:
    // Must stay above actions_: members are initialised in the order of their declaration, and the
    // actions are parsed with this list.
    const std::vector<CharacterId> characters_ = ActText::ParseCharacters(this->Row.subjects);
    const std::vector<ActParams::CharacterActionParams> actions_ =
        ActParams::ParseCharacterActions(this->Row, characters_);
};

// Ends when all have done theirs, or have left: these must end by themselves.
class CharActionAct final : public ActionsOf<WaitingScreenplayAct> {
public:
    using ActionsOf::ActionsOf;

    Routine Execute(IScreenplayContext& context) override {
        // Shared, because the callbacks may still come after this routine has been stopped and its
        // locals are gone.
        const auto busy = std::make_shared<std::vector<Ref<CharacterBehaviour>>>();
        ForEach(context, [&](CharacterBehaviour& character, const ActParams::CharacterActionParams& action) {
            // Entered before the action begins. If its callback came at once, it would find nobody
            // to erase, and the act would then wait for somebody who is already done.
            busy->emplace_back(&character);
            character.PerformCharacterAction(action.ActionName, action.Delay, [busy, who = Ref(&character)] {
                who->CancelInterruptDueCharacterAction();
                std::erase(*busy, who);
            });
        });
        // Those who are done are no longer in the list; those who have left still are, but don't
        // count. If Emmy finishes and Katy walks out, the act ends. With nobody in the list it
        // ends too, so a row whose people are all missing doesn't hold up the screenplay.
        co_await Until(
            [busy] { return std::ranges::none_of(*busy, [](const auto& who) { return who && who->IsThere(); }); });
    }
};

// For what goes on until its end is asked for.
class CharActionBeginAct final : public ActionsOf<InstantScreenplayAct> {
public:
    using ActionsOf::ActionsOf;

    void Execute(IScreenplayContext& context) override {
        ForEach(context, [](CharacterBehaviour& character, const ActParams::CharacterActionParams& action) {
            character.PerformCharacterActionBegin(action.ActionName, action.Delay);
        });
    }
};

class CharActionEndAct final : public ActionsOf<InstantScreenplayAct> {
public:
    using ActionsOf::ActionsOf;

    void Execute(IScreenplayContext& context) override {
        // Name and delay of the action aren't used here, but ForEach still does nothing when the
        // list of actions is empty.
        ForEach(context, [](CharacterBehaviour& character, const auto&) { character.PerformCharacterActionEnd(); });
    }
};

// Each looks at the first of these that is given: "-characters Emmy", "-p KitchenDoor", "-look 1,0", "-q 1005".
class CharLookTowardAct final : public InstantScreenplayAct {
public:
    using InstantScreenplayAct::InstantScreenplayAct;

    void Execute(IScreenplayContext& context) override {
        // Counts the looks, so there must be no more of them than people.
        for (std::size_t i = 0; i < looks_.size(); ++i) {
            const auto character = context.TryGetCharacter(characters_[i]);
            if (!character) continue;
            // A place is a point to look at, worked out for each person anew. Without one the
            // direction of the row is used.
            if (const auto place = FindPlace(context, *character, looks_[i]))
                character->SetLookAtFromScreenplay(place);
            else
                character->SetLookTowardFromScreenplay(looks_[i].Look);
        }
    }

private:
    static std::optional<Vector3> FindPlace(const IScreenplayContext& context, const CharacterBehaviour& character,
                                            const ActParams::CharacterLookParams& look) {
        const SceneObjectsContainer& home = *context.SceneObjects();
        std::optional<Vector3> place;
        // The average point is asked for by the quest's number, so a screenplay without a quest
        // goes on to the waypoint. The same happens when no point comes back.
        if (!look.Characters.empty() && context.Quest())
            place = home.GetCharactersAveragePoint(context.Quest()->id, look.Characters, true);
        if (!place && !look.PointName.empty())
            place = home.Waypoints()->GetGlobalPointByName(character.Navigation(), look.PointName);
        // A given direction ends the search without a place, which makes Execute use it. With
        // "-look 1,0" and "-q 1005" in one row the quest is therefore not looked at, whereas a
        // waypoint that was found above wins over both.
        if (place || look.Look || look.QuestId == 0) return place;
        const auto quest = GameRegister::Get<QuestManager>().GetObjectsReference(look.QuestId);
        return quest ? IsoPositionResolver::GetIsoPosition(quest->CenterObject()) : std::nullopt;
    }

    // Declared before looks_, which is parsed with it.
    const std::vector<CharacterId> characters_ = ActText::ParseCharacters(Row.subjects);
    const std::vector<ActParams::CharacterLookParams> looks_ = ActParams::ParseCharacterLooks(Row, characters_);
};

}  // namespace

IMPLEMENT_ACT(CharAction, CharActionAct)
IMPLEMENT_ACT(CharActionBegin, CharActionBeginAct)
IMPLEMENT_ACT(CharActionEnd, CharActionEndAct)
IMPLEMENT_ACT(CharLookToward, CharLookTowardAct)

}  // namespace hearth
