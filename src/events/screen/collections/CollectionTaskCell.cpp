/*
 * Offers one item of the family collections, either to claim its award or to see what is still to
 * be found. Rebuild chooses the item and SetItem draws and keeps it. OnClick then goes by what is
 * drawn, so the tap fits what the player sees even if the collections have changed since.
 */
#include "events/screen/collections/CollectionTaskCell.h"

#include "board/screen/MergeMenu.h"
#include "board/screen/tasks/TasksPanel.h"
#include "core/GameRegister.h"
#include "data/model/CurrentBoardContext.h"
#include "data/resources/ResourceManager.h"
#include "engine/content/ComponentType.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Image.h"
#include "events/rules/FamilyCollectionService.h"
#include "events/screen/collections/FamilyCollectionPopup.h"
#include "ui/connection/ConnectionStatusPresenter.h"
#include "ui/hud/IFamilyInfoBox.h"
#include "ui/popups/Windows.h"

namespace hearth {

HEARTHFOLD_COMPONENT(CollectionTaskCell);

namespace {

// The first one that the player may take or, if not, has still to find.
Shared<const ItemResource> FindItem(bool isAwarded) {
    const FamilyCollectionsModel& model = GameRegister::Get<FamilyCollectionService>().Model();
    // Goes through the unlocked groups, their families and the items in order and stops at the
    // first match. Null when there is none.
    for (const int group : model.GetUnlockedGroupIds())
        for (const auto& family : model.GetGroupFamilies(group))
            for (const auto& item : family->Items)
                if (isAwarded ? item->HasAward : !item->IsDiscovered)
                    return GameRegister::Get<ResourceManager>().GetItem(item->ItemId);
    return nullptr;
}

}  // namespace

void CollectionTaskCell::Rebuild() {
    const CurrentBoardContext& board = GameRegister::Get<CurrentBoardContext>();
    Shared<const ItemResource> item = board.IsMainBoard() ? FindItem(true) : nullptr;
    // Fixed before the second search, which can fill `item` with one that isn't discovered yet.
    const bool isCollected = bool(item);
    // An award is offered next to any orders, but an item to be found only when there are none.
    // Away from the main board neither search runs and the cell is hidden.
    if (!item && board.IsMainBoard() && board.ActiveTasks().empty()) item = FindItem(false);
    Object().SetActive(bool(item));
    if (item) SetItem(item, isCollected);
}

void CollectionTaskCell::SetItem(const Shared<const ItemResource>& item, bool isCollected) {
    // Kept for OnClick, which shows the information about this very item.
    item_ = item;
    resIcon->SetSprite(item->IconSprite());
    resIcon->SetColor(isCollected ? unlockedColor : lockedColor);
    panelIcon->SetSprite(isCollected ? backCompleteSprite : backDefaultSprite);
    claimInfo->SetActive(isCollected);
    showInfo->SetActive(!isCollected);
}

void CollectionTaskCell::OnClick() {
    if (MergeMenu::Get().TasksPanel->IsTaskCompletion) return;
    Sounds::Get().Play("Click");
    // The visible claim mark serves as the memory of `isCollected`, so SetItem must keep setting
    // it. Claiming goes through the connection check; looking at the information doesn't.
    if (claimInfo->IsSelfActive())
        GameRegister::Get<ConnectionStatusPresenter>().RunIfOnline(
            [] { Windows::Find<FamilyCollectionPopup>()->ShowFamilies(); });
    else
        Windows::Find<IFamilyInfoBox>()->Show(item_);
}

}  // namespace hearth
