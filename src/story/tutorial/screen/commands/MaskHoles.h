#pragma once

#include <initializer_list>
#include <optional>
#include <string_view>
#include <vector>

#include "story/tutorial/screen/commands/TutorialCommand.h"
#include "ui/widgets/InvertMask.h"

namespace hearth {

// Where the darkness of a lesson has its hole, or what its words must not cover: some places, in pixels. Without any
// there is nothing to show.
struct MaskHole {
    std::vector<Box> boxes;
    std::optional<InvertMaskShape> shape = {};  // none: as the stage has it

    // Room around each of them, in canvas units.
    struct Padding {
        float x, yMin, yMax;
    };
    Box Bounds() const;  // around all of them
    static MaskHole Around(std::initializer_list<const RectTransform*> rects, Padding padding = Padding(),
                           std::optional<InvertMaskShape> shape = {});
};

// What a stage may want to be seen and touched, as it is at this moment.
namespace MaskHoles {

MaskHole OnTargets(const TutorialCommand& main);
MaskHole OnItemPair(std::string_view family1, int level1, std::string_view family2, int level2);
MaskHole OnCompletableTask();
MaskHole OnQuestMarker(int questId, float size);
// The marker that leads to the quest's window. As soon as that stands there, also the window with what the quest gives,
// and the quest's place between them.
MaskHole OnQuestBoxAndMarker(int questId, float size);
// The way to the board, and all places where quests wait.
MaskHole OnPlayButtonAndMarkers();
// The way to a quest in the diary's list of repairs.
MaskHole OnQuestListItem(int questId);
// In the top bar, or in the level's window as soon as that stands there.
MaskHole OnLevelUp();
MaskHole OnUnlockButton();
MaskHole OnNearestItemAndInventory();
MaskHole OnInventoryFirstCell();

}  // namespace MaskHoles

}  // namespace hearth
