/*
 * Computes the rectangles, in screen pixels, that a lesson leaves lit. The functions look up live
 * widgets, board slots and quest markers at the moment of the call, and widget rects mostly go
 * through MaskHole::Around, which adds the padding. Where a slot, card or list row isn't found,
 * the hole comes back without boxes, and MaskCommand::PlaceHole then leaves the mask as it is.
 */
#include "story/tutorial/screen/commands/MaskHoles.h"

#include <algorithm>

#include "board/screen/MergeMenu.h"
#include "board/screen/infopanel/InfoPanel.h"
#include "board/screen/inventory/InventoryPanel.h"
#include "board/screen/level/LevelUpBox.h"
#include "board/screen/tasks/TaskCell.h"
#include "board/screen/tasks/TasksPanel.h"
#include "core/GameRegister.h"
#include "quests/screen/list/QuestListItem.h"
#include "story/diary/screen/TasksBox.h"
#include "story/tutorial/rules/BoardItems.h"
#include "story/tutorial/screen/TutorialBoardHelper.h"
#include "story/tutorial/screen/commands/QuestCommands.h"
#include "ui/hud/AppMenu.h"
#include "ui/hud/Hud.h"
#include "ui/hud/HudVisibility.h"
#include "ui/hud/IQuestBox.h"
#include "ui/hud/TopMenu.h"
#include "ui/popups/IPopupWindow.h"
#include "ui/popups/Windows.h"
#include "ui/widgets/CommonButton.h"
#include "ui/widgets/MergeButton.h"

namespace hearth {

Box MaskHole::Bounds() const {
    // Starts from the first box and widens from there. There must be at least one: at(0) throws on
    // an empty list, so callers test for that first.
    Vector2 min = boxes.at(0).min, max = boxes.at(0).Max();
    for (const Box& box : boxes) {
        min = {std::min(min.x, box.min.x), std::min(min.y, box.min.y)};
        max = {std::max(max.x, box.Max().x), std::max(max.y, box.Max().y)};
    }
    return {min, max - min};
}

MaskHole MaskHole::Around(std::initializer_list<const RectTransform*> rects, Padding padding,
                          std::optional<InvertMaskShape> shape) {
    const float unit = GameRegister::Get<AppMenu>().GetCanvasScaleFactor();
    MaskHole hole{.shape = shape};
    for (const RectTransform* const rect : rects) {
        Box box = HudVisibility::GetWorldRect(*rect);
        // Padding is in canvas units and the boxes in pixels, hence the factor. With a factor of 2
        // and padding {30, 0, 0}, a box 100 wide starts 60 further left and becomes 220 wide; yMin
        // and yMax widen the lower and upper side separately.
        box.min -= Vector2(padding.x, padding.yMin) * unit;
        box.size += Vector2(padding.x * 2, padding.yMin + padding.yMax) * unit;
        hole.boxes.push_back(box);
    }
    return hole;
}

namespace MaskHoles {

MaskHole OnTargets(const TutorialCommand& main) {
    MaskHole hole;
    // No padding and no shape here: the boxes fit the targets exactly, and the stage's own shape
    // applies.
    for (const Ref<SceneObject>& target : main.GetTargets())
        hole.boxes.push_back(HudVisibility::GetWorldRect(target->Rect()));
    return hole;
}

MaskHole OnItemPair(std::string_view family1, int level1, std::string_view family2, int level2) {
    const auto first = TutorialBoardHelper::FindSlot(BoardItems::FindUnlocked(family1, level1));
    const auto second = TutorialBoardHelper::FindSlot(BoardItems::FindUnlocked(family2, level2));
    // Both items are needed for a merge, so one missing slot already gives an empty hole.
    return first && second ? MaskHole::Around({&first->Rect(), &second->Rect()}) : MaskHole();
}

MaskHole OnCompletableTask() {
    for (const Ref<TaskCell>& card : MergeMenu::Get().TasksPanel->taskCells)
        if (card->CanComplete()) return MaskHole::Around({&card->Rect()});
    return {};
}

MaskHole OnQuestMarker(int questId, float size) {
    const std::optional<Vector2> marker = GetMarkerPoint(questId);
    if (!marker) return {};
    const Vector2 pixels = Vector2(size, size) * GameRegister::Get<AppMenu>().GetCanvasScaleFactor();
    // A square with the marker in its middle: size 100 at a factor of 2 gives 200 pixels, from 100
    // left of and below the point to 100 right of and above it.
    return {.boxes = {{*marker - pixels * 0.5f, pixels}}, .shape = InvertMaskShape::Rect};
}

MaskHole OnQuestBoxAndMarker(int questId, float size) {
    MaskHole hole = OnQuestMarker(questId, size);
    const auto box = Windows::Find<IQuestBox>();
    if (Windows::IsOpen(box.As<Component>())) {
        // On a wide screen the window stands above the marker: below that the quest's place would lie in the dark.
        if (!hole.boxes.empty()) {
            Box& marker = hole.boxes.front();
            const float place = marker.size.y / 2;
            // Moves the lower edge down by half the height and keeps the upper one: a box from 500
            // to 700 then reaches from 400 to 700.
            marker = {marker.min - Vector2(0, place), marker.size + Vector2(0, place)};
        }
        constexpr float TitleAboveWindow = 64;
        const RectTransform& window = *box.As<IPopupWindow>()->GetPopupTransform();
        hole.boxes.push_back(MaskHole::Around({&window}, {0, 0, TitleAboveWindow}).boxes.front());
    }
    // Joined into a single box, so that MaskCommand can't split marker and window into two holes
    // and leave the space between them dark. The marker's Rect shape is dropped on the way, and
    // the stage's shape applies.
    return hole.boxes.empty() ? hole : MaskHole{.boxes = {hole.Bounds()}};
}

MaskHole OnPlayButtonAndMarkers() {
    MaskHole hole = MaskHole::Around({&Hud::Get().mergeMenuButton->Rect()});
    const Vector2 size = Vector2(200, 240) * GameRegister::Get<AppMenu>().GetCanvasScaleFactor();
    // The tip is the middle of the lower edge: the box reaches 100 units to either side and 240
    // up. With one marker there are two boxes in all, which MaskCommand may light separately; with
    // more it takes the bounds of all.
    for (const Vector2 tip : GetMarkerTips()) hole.boxes.push_back({tip - Vector2(size.x / 2, 0), size});
    return hole;
}

MaskHole OnQuestListItem(int questId) {
    if (const auto diary = Windows::Find<TasksBox>())
        for (const auto& row : diary->Object().GetAllBelow<QuestListItem>())
            if (row->QuestId() == questId)
                return MaskHole::Around({&row->Object().GetBelow<Button>()->Rect()}, {30, 0, 0},
                                        InvertMaskShape::Ellipse);
    return {};
}

MaskHole OnLevelUp() {
    const auto box = Windows::Find<LevelUpBox>();
    // While the window is still moving, the hole stays at the top bar, so it doesn't chase the
    // sliding button.
    if (Windows::IsOpen(box) && !box->IsAnimating())
        return MaskHole::Around({&box->levelUpButton->Rect()}, {30, 0, 0}, InvertMaskShape::Ellipse);
    const TopMenu& top = TopMenu::Get();
    return MaskHole::Around({top.levelUpEffectContainer.Get()}, {}, InvertMaskShape::Circle);
}

MaskHole OnUnlockButton() {
    const CommonButton& button = *MergeMenu::Get().InfoPanel->UnlockBtn;
    // The label has a rect of its own, which may be missing; both are enclosed when it is there.
    return button.label ? MaskHole::Around({&button.Rect(), &button.label->Rect()})
                        : MaskHole::Around({&button.Rect()});
}

MaskHole OnNearestItemAndInventory() {
    const Ref<SlotCell> slot = TutorialBoardHelper::FindNearestItemSlot();
    return slot ? MaskHole::Around({&slot->Rect(), &MergeMenu::Get().InventoryPanel->Rect()}) : MaskHole();
}

MaskHole OnInventoryFirstCell() {
    const Ref<Transform> cell = MergeMenu::Get().InventoryPanel->GetTransformFirstCell();
    return cell ? MaskHole::Around({cell->AsRect()}) : MaskHole();
}

}  // namespace MaskHoles

}  // namespace hearth
