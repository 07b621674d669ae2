/*
 * Changes the home during a screenplay: it plays the quest's repair before watchers, and puts
 * single items on the scene or takes them off. The repair either holds the screenplay for a time
 * reckoned from its length or, with a delay, is left to a timer. Items go by the timer in any
 * case: the shared base finds the item once the delay is over and applies the change its subclass
 * gave it.
 */
#include "core/GameRegister.h"
#include "core/Wait.h"
#include "data/resources/ResourceManager.h"
#include "engine/base/Text.h"
#include "location/scene/IsoPositionResolver.h"
#include "location/scene/SceneObjectsContainer.h"
#include "quests/rules/IQuestObjectsReference.h"
#include "quests/rules/QuestManager.h"
#include "quests/rules/QuestScene.h"
#include "story/screenplay/ActParams.h"
#include "story/screenplay/ActText.h"
#include "story/screenplay/IScreenplayContext.h"
#include "story/screenplay/ScreenplayActFactory.h"

// What changes in the home while a screenplay is played.
namespace hearth {

namespace {

// The quest's repair, which the named people watch. With "-delay 1" it begins then, and the next act doesn't wait.
class WorldAnimationAct final : public WaitingScreenplayAct {
public:
    using WaitingScreenplayAct::WaitingScreenplayAct;

    Routine Execute(IScreenplayContext& context) override {
        const Ref<IQuestObjectsReference> things = context.QuestObjects();
        if (!things) {
            Log(context, "no quest object ref! Skipped animation");
            co_return;
        }
        const auto middle = IsoPositionResolver::GetIsoPosition(things->CenterObject());
        for (const CharacterId id : watchers_) {
            if (const auto character = context.TryGetCharacter(id))
                character->SetLookAtFromScreenplay(middle);
            else
                Warn(context, Format("Character {0} not resolved! Skipping it.", EnumName(id)));
        }
        // The callbacks below keep their own hold on the quest, as they may run after this act has
        // ended.
        const Shared<QuestResource> quest = context.Quest();
        if (Has(ActFlags::ForceFocus)) co_await GameRegister::Get<QuestScene>().FocusOn(quest->id);

        // It outlives the screenplay.
        const auto play = [quest] {
            // SceneModified is raised from the callback of PlayChanges, not when the repair is
            // started.
            GameRegister::Get<QuestScene>().PlayChanges(quest->id, [quest] {
                GameRegister::Get<QuestManager>().RaiseQuestEvent(quest, QuestEvent::SceneModified);
            });
        };
        // -1 stands for no "-delay" at all, so "-delay 0" also goes by the timer and ends the act
        // at once.
        if (const float delay = ActText::GetAbsFloat(Row.actParams, "-delay", -1); delay >= 0) {
            Wait::ForSeconds(delay, play);
            co_return;
        }
        const float seconds = things->FullAnimationDuration();
        play();
        co_await Seconds(Has(ActFlags::DefaultWait) ? seconds : Shortened(seconds));
    }

private:
    // The end of a long repair may be seen while the story goes on.
    static float Shortened(float seconds) {
        // The first entry below the duration decides, so their order matters. With (10, 4) before
        // (5, 2), 12 seconds become 8 and 7 become 5, while 5 stays, as 5 < 5 is false. Taking off
        // more than there is gives 0.
        for (const auto& [from, less] : GameRegister::Get<ResourceManager>().SceneParams.DurationSubtractions)
            if (from < seconds) return std::max(seconds - less, 0.f);
        return seconds;
    }

    const std::vector<CharacterId> watchers_ = ActText::ParseCharacters(Row.subjects);
};

// Things that are inhabitants, as the hive is: "-item Hive -p HivePlace -delay 0.5". The next act doesn't wait.
class ItemAct : public InstantScreenplayAct {
public:
    void Execute(IScreenplayContext& context) override {
        if (!params_) return Log(context, "error, parameters is null, act will be skip.");
        ItemPlacementParams params = *params_;
        if (context.Quest()) params.QuestId = context.Quest()->id;
        // Nothing here goes through this, because the act may be gone when the timer fires. The
        // item is looked up only then, and one that isn't found is passed over in silence.
        Wait::ForSeconds(params.Delay, [home = context.SceneObjects(), params, change = change_] {
            if (const auto item = home->FindCharacter(params.ItemId)) change(*item, params);
        });
    }

protected:
    using Change = void (*)(CharacterBehaviour& item, const ItemPlacementParams& params);
    ItemAct(const ScreenplayActResource& row, Change change) : InstantScreenplayAct(row), change_(change) {}

private:
    const std::optional<ItemPlacementParams> params_ = ActParams::ParseItemPlacement(Row);
    const Change change_;
};

// Change is a plain function pointer, so the lambda can't capture; what it needs comes in params.
struct PutItemOnAct final : ItemAct {
    explicit PutItemOnAct(const ScreenplayActResource& row)
        : ItemAct(row, [](CharacterBehaviour& item, const ItemPlacementParams& params) { item.PutOnScene(params); }) {}
};

struct RemoveItemFromAct final : ItemAct {
    explicit RemoveItemFromAct(const ScreenplayActResource& row)
        : ItemAct(row, [](CharacterBehaviour& item, const auto&) { item.RemoveFromScene(); }) {}
};

}  // namespace

IMPLEMENT_ACT(WorldAnimation, WorldAnimationAct)
IMPLEMENT_ACT(PutItemOn, PutItemOnAct)
IMPLEMENT_ACT(RemoveItemFrom, RemoveItemFromAct)

}  // namespace hearth
