/*
 * Collects the systems and people below its object once, when built, and answers all later
 * questions from these references. Pictures are prepared in two rounds: the first hides the world
 * and prepares what no quest changes, the second prepares everything, shows the world again and
 * lets the curtain go. For the view of a quest, the places of the people concerned are gathered
 * first and then averaged, with the quest's own centre as the other choice.
 */
#include "location/scene/SceneObjectsContainer.h"

#include <algorithm>
#include <numeric>
#include <set>

#include "core/GameRegister.h"
#include "core/Wait.h"
#include "engine/content/ComponentType.h"
#include "engine/draw/Sprites.h"
#include "location/scene/HomeSceneManager.h"
#include "location/scene/IsoPositionResolver.h"
#include "quests/rules/CharacterPoint.h"
#include "quests/rules/IQuestObjectsReference.h"
#include "quests/rules/QuestManager.h"
#include "ui/curtain/IntroScreenLock.h"

namespace hearth {

HEARTHFOLD_COMPONENT(SceneObjectsContainer);

namespace {

// The list must not be empty, since its size is the divisor; callers check that first. (0, 0, 0)
// and (4, 2, 0) give (2, 1, 0).
Vector3 MiddleOf(const std::vector<Vector3>& places) {
    return std::accumulate(places.begin(), places.end(), Vector3()) / static_cast<float>(places.size());
}

}  // namespace

// The list of people is filled here alone, so somebody put below this object later is not found by
// FindCharacter or PlacesOf.
void SceneObjectsContainer::OnBuilt() {
    isoWorld_ = Object().GetBelow<hearth::IsoWorld>(true);
    sceneCamera_ = Object().GetBelow<WorldCamera>(true);
    navSurfacesSystem_ = Object().GetBelow<GridSurfacesSystem>(true);
    waypoints_ = Object().GetBelow<WaypointsController>(true);
    skinManager_ = Object().GetBelow<SkinManager>(true);
    homeSceneManager_ = Object().GetBelow<HomeSceneManager>(true);
    player_ = Object().GetBelow<PlayerBehaviour>(true);
    npcs_ = Object().GetAllBelow<NpcBehavior>(true);
}

std::vector<SpriteWish> SceneObjectsContainer::Pictures() const {
    std::vector<SpriteWish> wishes = isoWorld_->PicturesOf(isoWorld_->Object(), false);
    for (const Ref<NpcBehavior>& npc : npcs_)  // they come and go
        std::ranges::move(isoWorld_->PicturesOf(npc->Object(), true), std::back_inserter(wishes));
    // The count is taken before the loop because the loop appends to the same list. With three
    // wishes only 0 to 2 are looked at, and an appended "_back" picture is not searched for a back
    // of its own.
    for (std::size_t i = 0, count = wishes.size(); i < count; ++i)
        if (const std::string back = wishes[i].sprite->Name() + "_back"; Sprites::Get().Has(back))
            wishes.push_back({Sprites::Get().Find(back), wishes[i].fineness});  // of people who turn round
    return wishes;
}

void SceneObjectsContainer::DrawWhatStays() {
    isoWorld_->SetEnabled(false);
    // Sprites are compared by address, so one that a changing thing shares with a lasting thing is
    // left out as well. ShowWhenDrawn asks for the full list and picks it up.
    std::set<const Sprite*> changing;
    for (const Ref<IQuestObjectsReference>& quest : Object().GetAllBelow<IQuestObjectsReference>(true))
        for (const auto& [thing, isActive] : quest->GetDefaultObjectsState())
            for (const SpriteWish& wish : isoWorld_->PicturesOf(*thing, true)) changing.insert(wish.sprite.Get());
    std::vector<SpriteWish> wishes = Pictures();
    std::erase_if(wishes, [&](const SpriteWish& wish) { return changing.contains(wish.sprite.Get()); });
    Sprites::Get().Prepare(std::move(wishes));
}

// The hold is taken at the call, not in the next frame, so the curtain cannot open while the frame
// passes. Both callbacks share it, and it is released only after the world is enabled; the other
// way round the curtain could open on an empty home.
void SceneObjectsContainer::ShowWhenDrawn() {
    // What is seen during a repair alone, such as its photo, needs a frame to go.
    Wait::ForNextFrame({this, [this, hold = GameRegister::Get<IntroScreenLock>().Hold()] {
                            Sprites::Get().Prepare(Pictures()).OnDone({this, [this, hold](const LoadOperation<bool>&) {
                                                                           isoWorld_->SetEnabled(true);
                                                                           hold->Release();
                                                                       }});
                        }});
}

void SceneObjectsContainer::Activate() {
    homeSceneManager_->Object().SetActive(true);
}

// Whether somebody is active is not asked. The result is null when nobody has this id.
Ref<CharacterBehaviour> SceneObjectsContainer::FindCharacter(CharacterId id) const {
    if (player_ && player_->WhoTook() == id) return player_;
    for (const Ref<NpcBehavior>& npc : npcs_)
        if (npc && npc->WhoTook() == id) return npc;
    return nullptr;
}

// The list comes from the description of the enum, so a member described there is included without
// a change here.
SceneObjectsContainer::Characters SceneObjectsContainer::Everybody() {
    Characters all;
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<CharacterId>>(
        [&](auto member) { all.push_back(member.value); });
    return all;
}

// The others count only when they are in `characters`, have a position in the quest and are
// active. The player needs only to be in `characters`, so without a quest reference the player
// alone can be found.
std::vector<Vector3> SceneObjectsContainer::PlacesOf(int questId, const Characters& characters, bool useSpawn) const {
    std::vector<Vector3> places;
    const auto add = [&](const CharacterBehaviour& character) {
        const Place place = useSpawn
                                ? waypoints_->GetIsoPosSpawnPoint(questId, character.WhoTook(), character.Navigation())
                                : Place(character.Navigation().CurrentPosition());
        // A spawn point that is missing or can't be converted is left out and doesn't shift the
        // middle.
        if (place) places.push_back(*place);
    };
    const auto isMeant = [&](CharacterId id) { return std::ranges::count(characters, id) > 0; };
    const Ref<IQuestObjectsReference> quest = GameRegister::Get<QuestManager>().GetObjectsReference(questId);
    const auto takesPart = [&](CharacterId id) {
        return quest && std::ranges::count(quest->CharacterPositions(), id, &CharacterPoint::Character) > 0;
    };
    for (const Ref<NpcBehavior>& npc : npcs_)
        if (isMeant(npc->WhoTook()) && takesPart(npc->WhoTook()) && npc->IsActiveAndEnabled()) add(*npc);
    if (player_ && isMeant(player_->WhoTook())) add(*player_);
    return places;
}

// Unlike GetQuestFocusPoint, a single place is an answer here: its middle is the place itself.
SceneObjectsContainer::Place SceneObjectsContainer::GetCharactersAveragePoint(int questId, const Characters& characters,
                                                                              bool useSpawn) const {
    const std::vector<Vector3> places = PlacesOf(questId, characters, useSpawn);
    return places.empty() ? Place() : MiddleOf(places);
}

SceneObjectsContainer::Place SceneObjectsContainer::GetQuestFocusPoint(int questId, const Characters& characters,
                                                                       bool useSpawn) const {
    const std::vector<Vector3> places = PlacesOf(questId, characters, useSpawn);
    // Two places or more give their middle. With one or none the centre of the quest is used, so a
    // single person's place is dropped even if the quest has no reference and the answer is none.
    if (places.size() > 1) return MiddleOf(places);
    const Ref<IQuestObjectsReference> quest = GameRegister::Get<QuestManager>().GetObjectsReference(questId);
    return quest ? IsoPositionResolver::GetIsoPosition(quest->CenterObject()) : std::nullopt;
}

}  // namespace hearth
