/*
 * Finds the scenes and dialogues of a quest by id, through the registered screenplay and resource
 * managers. An id set in the quest wins. For its completion a missing one is derived from the
 * quest's own id, while for its appearance it means that there is nothing to play.
 */
#include "story/screenplay/rules/ScreenplayParams.h"

#include "core/GameRegister.h"
#include "data/resources/ResourceManager.h"
#include "story/screenplay/rules/ScreenplayManager.h"

namespace hearth {

// Quest 12 without an id of its own asks for screenplay 120.
Shared<Screenplay> ScreenplayParams::GetCompleteScreenplay(const QuestResource& quest) {
    return GameRegister::Get<ScreenplayManager>().Get(quest.completeScreenplayId > 0 ? quest.completeScreenplayId
                                                                                     : quest.id * 10);
}

Shared<Screenplay> ScreenplayParams::GetAppearScreenplay(const QuestResource& quest) {
    if (quest.appearScreenplayId <= 0) return nullptr;
    return GameRegister::Get<ScreenplayManager>().Get(quest.appearScreenplayId);
}

// The factor differs from that of the screenplays: quest 12 falls back to dialogue 1200.
Shared<const DialogResource> ScreenplayParams::GetCompleteDialog(const QuestResource& quest) {
    return GameRegister::Get<ResourceManager>().GetDialog(quest.forceDialogId > 0 ? quest.forceDialogId
                                                                                  : quest.id * 100);
}

Shared<const DialogResource> ScreenplayParams::GetAppearDialog(const QuestResource& quest) {
    if (quest.appearDialogId <= 0) return nullptr;
    return GameRegister::Get<ResourceManager>().GetDialog(quest.appearDialogId);
}

}  // namespace hearth
