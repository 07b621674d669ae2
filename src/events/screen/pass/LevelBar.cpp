/*
 * Chooses what a pass's bar displays: points towards the next level with its number and the heart,
 * or the chest when no numbered level follows.
 */
#include "events/screen/pass/LevelBar.h"

#include "core/LocalizedText.h"
#include "engine/content/ComponentType.h"
#include "engine/ui/Text.h"
#include "events/rules/EventTrack.h"

namespace hearth {

HEARTHFOLD_COMPONENT(LevelBar);

void LevelBar::ShowLevel(int boardId, int reached, int points) {
    const Maybe<EventTrack::Level> next = EventTrack::NextLevel(boardId, reached);
    // A next level whose number is 0 or less still fills the bar with points, but shows the chest.
    const bool isOnTrack = next && next->level > 0;
    if (isOnTrack) level->SetText(std::to_string(next->level));
    if (heartImage) heartImage->SetActive(isOnTrack);
    if (chestImage) chestImage->SetActive(!isOnTrack);
    if (next)
        Show(points, next->experience);
    else
        ShowCompleted();
}

void LevelBar::ShowCompleted() {
    Show(1, 1);
    label->SetText(LocalizedText::Localize("Completed"));
}

void LevelBar::ShowNothing() {
    level->SetText("0");
    Show(0, 1);
    SetLabel(0, 0);
}

}  // namespace hearth
