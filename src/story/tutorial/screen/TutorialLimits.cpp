/*
 * Links the rules of the running tutorials to the board and the home. Connect installs four hooks,
 * and each one looks up Tutorial and EventTutorial anew when it is called. A hook therefore
 * follows whatever runs at that moment, and there is nothing to disconnect when lessons end.
 */
#include "story/tutorial/screen/TutorialLimits.h"

#include "board/rules/BoardController.h"
#include "board/screen/MergeMenu.h"
#include "core/GameRegister.h"
#include "quests/scene/SceneQuestManager.h"
#include "story/tutorial/screen/EventTutorial.h"
#include "story/tutorial/screen/Tutorial.h"
#include "ui/popups/Windows.h"

namespace hearth::TutorialLimits {

namespace {

template <class T>
bool Ignores(const GridItem& item) {
    const Ref<T> tutorial = Windows::Find<T>();
    return Windows::IsOpen(tutorial) && tutorial->ContainsItemInIgnoreList(item.uid, item.itemId);
}

// IsOpen is asked first, so that a tutorial which isn't running has no say even if rules are left
// in it.
template <class Ask>
void AskRunning(Ask ask) {
    for (const Ref<BaseTutorial> tutorial :
         {Ref<BaseTutorial>(Windows::Find<Tutorial>()), Ref<BaseTutorial>(Windows::Find<EventTutorial>())})
        if (Windows::IsOpen(tutorial)) ask(*tutorial);
}

BoardController::Ban BanFor(const GridItem& item) {
    using enum BoardController::Ban;
    // The event's tutorial comes first, so an item ignored by both gets the wider ban,
    // MergeAndBench.
    return Ignores<EventTutorial>(item) ? MergeAndBench : Ignores<Tutorial>(item) ? Merge : None;
}

bool IsTapBanned(const GridItem& item) {
    bool isBanned = false;
    AskRunning([&](BaseTutorial& tutorial) {
        // One refusal is enough, and a tutorial that comes after it isn't asked any more.
        isBanned = isBanned || !tutorial.ItemBlocker.CanTap(*item.ItemRes, item.isBubble);
    });
    return isBanned;
}

void OnTapped(const GridItem& item, bool hasDropped) {
    AskRunning(
        [&](BaseTutorial& tutorial) { tutorial.ItemBlocker.AfterTap(*item.ItemRes, item.isBubble, hasDropped); });
}

bool IsMarkerBanned(int questId) {
    bool isBanned = false;
    AskRunning([&](const BaseTutorial& tutorial) { isBanned = isBanned || !tutorial.CanClickMarker(questId); });
    return isBanned;
}

}  // namespace

void Connect() {
    // These are assignments, so another Connect at the next Start replaces the hooks and doesn't
    // add to them.
    GameRegister::Get<BoardController>().BannedByTutorial = BanFor;
    MergeMenu::Get().IsTapBanned = IsTapBanned;
    MergeMenu::Get().AfterTap = OnTapped;
    if (auto* const home = GameRegister::Find<SceneQuestManager>()) home->IsMarkerBanned = IsMarkerBanned;
}

}  // namespace hearth::TutorialLimits
