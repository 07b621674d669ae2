/*
 * Hides those in the home whom no act needs, and shows them again later. Prepare fills sentAway_
 * before the first act, UnmarkForRestore may change it during the play, and Restore empties it of
 * those it brings back.
 */
#include "story/screenplay/ScreenplayCharactersController.h"

#include "location/scene/SceneObjectsContainer.h"
#include "story/screenplay/IScreenplayContext.h"
#include "story/screenplay/ScreenplayAct.h"

namespace hearth {

void ScreenplayCharactersController::Prepare(const std::vector<std::unique_ptr<ScreenplayAct>>& acts,
                                             const IScreenplayContext& context) {
    for (const Ref<NpcBehavior>& npc : context.SceneObjects()->Npcs())
        if (npc->IsActiveAndEnabled()) sentAway_.emplace(npc->WhoTook(), npc->IsActivated());  // else they are leaving
    // The player is marked to come back in any case; for the others it depends on whether they are
    // activated now.
    sentAway_[context.SceneObjects()->Player()->WhoTook()] = true;
    for (const auto& act : acts)
        for (const CharacterId id : act->Cast()) sentAway_.erase(id);
    for (const auto& [id, comesBack] : sentAway_) context.TryGetCharacter(id)->SuspendAndHide();
}

void ScreenplayCharactersController::Restore(const IScreenplayContext& context) {
    // Whoever is shown again leaves the map, so a second call doesn't resume them twice. The
    // unmarked and those who can't be found stay in it.
    std::erase_if(sentAway_, [&](const auto& each) {
        const Ref<CharacterBehaviour> character = context.TryGetCharacter(each.first);
        if (!each.second || !character) return false;
        character->ResumeAndShow();
        return true;
    });
}

void ScreenplayCharactersController::UnmarkForRestore(CharacterId id) {
    if (const auto found = sentAway_.find(id); found != sentAway_.end()) found->second = false;
}

}  // namespace hearth
