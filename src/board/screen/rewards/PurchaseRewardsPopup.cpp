/*
 * Takes a window of awards through opening, waiting and closing. Show collects the awards, builds
 * a cell for each kind that can be shown and opens; PopCellsIn then grows the cells one by one and
 * the button last. Hide starts CloseRoutine, which fades the window and gives the cells to
 * FlyRewards, and OnTaken switches the object off, calls whoever waits and lets the next popup
 * come. Show may be called again at any point of this, so awards_ keeps what isn't taken yet.
 */
#include "board/screen/rewards/PurchaseRewardsPopup.h"

#include <algorithm>

#include "board/screen/MergeMenu.h"
#include "board/screen/rewards/FlyRewards.h"
#include "board/screen/tasks/TasksPanel.h"
#include "core/GameRegister.h"
#include "core/LocalizedText.h"
#include "core/pools/ObjectPool.h"
#include "data/resources/AssetKinds.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/TransformTweens.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/GraphicTweens.h"
#include "engine/ui/LayoutController.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/Text.h"
#include "notices/ShopScreens.h"
#include "ui/hud/Hud.h"
#include "ui/hud/TopMenu.h"
#include "ui/popups/Windows.h"
#include "ui/widgets/RewardCell.h"

namespace hearth {

HEARTHFOLD_COMPONENT(PurchaseRewardsPopup);

namespace {

constexpr float Darkness = 0.67f, GreatestHeight = 820;  // of the rows, between the ribbon and the button

bool IsItem(const GenericAwardStructure& award) {
    return award.assetKind == AssetKind::ITEM;
}

// Awards of other kinds get no cell, though they stay in awards_ with the rest.
bool HasCell(const GenericAwardStructure& award) {
    return IsItem(award) || InfoOf(award.assetKind).hasCounter || award.assetKind == AssetKind::ACTIVATE_BUFF;
}

void HoldRewardSlot(bool isHeld) {
    if (const auto board = Windows::Find<MergeMenu>()) board->TasksPanel->IsRewardSlotStopUpdate = isHeld;
}

}  // namespace

void PurchaseRewardsPopup::Show(const std::vector<GenericAwardStructure>& awards, Action onClosed, bool liftsTopBar,
                                bool dropsIfNoItems, Ref<Transform> origin) {
    // An empty list has no item either, so it takes this way too: nothing drops, and the callback
    // is called at once.
    if (dropsIfNoItems && std::ranges::none_of(awards, IsItem)) {
        DropAtOnce(awards, origin ? *origin : *popupTransform_);
        // The window may still be showing earlier awards. The slot stays held only for that case,
        // not when the window is off or already closing. The callback stored for those earlier
        // awards is left alone.
        HoldRewardSlot(IsActiveAndEnabled() && !closing_.IsRunning());
        onClosed.CallIfAlive();
        return ShowNextPopup();
    }
    // What was still on its way out makes room, and whoever waits for it goes on.
    closing_.Stop();
    // The flights move the icons, so they are finished before FillRows gives the same cells out
    // again.
    for (const Ref<RewardCell>& cell : rewards_) Tweens::Get().Complete(cell->Icon().GetTransform());
    // Before the new callback is stored below, else it would overwrite the earlier one, which
    // would then never be called.
    End();
    HoldRewardSlot(true);
    // While the window is on, untaken awards are shown again beside the new ones: two old and one
    // new make three. CloseRoutine empties the list after its fade, so awards whose cells already
    // fly don't come back.
    if (!IsActiveAndEnabled()) awards_.clear();
    awards_.insert(awards_.end(), awards.begin(), awards.end());
    Object().SetActive(true);
    onClosed_ = std::move(onClosed);

    // CloseRoutine started these fades on their own, so they would run on and hide the window that
    // is just opening.
    for (const Tracked* moved : {static_cast<const Tracked*>(&*header), static_cast<const Tracked*>(&*background),
                                 static_cast<const Tracked*>(&takeBtn->GetTransform())})
        Tweens::Get().Stop(*moved);
    title->SetText(LocalizedText::Localize("PurchaseRewardsTitle"));
    header->SetAlpha(1);
    background->SetAlpha(Darkness);
    background->SetPointerTarget(true);
    takeBtn->GetTransform().SetLocalScale(0);
    FillRows();
    if (liftsTopBar) topBarPlace->SetActive(true);
    // Each layout needs the final size of what it holds, hence from the inside out. The height
    // read below is right only after the last one.
    for (const Ref<RectTransform>& rect : layoutOrder) RebuildLayout(rect->Object());
    RectTransform& rows = *layoutOrder.back();
    // Rows 1000 high shrink to 0.82; rows 600 high stay at 1, as nothing is ever enlarged.
    rows.SetLocalScale(std::min(1.0f, GreatestHeight / rows.Height()));
    Open({this, &PurchaseRewardsPopup::PopCellsIn});
}

void PurchaseRewardsPopup::DropAtOnce(const std::vector<GenericAwardStructure>& awards, const Transform& origin) {
    for (const GenericAwardStructure& award : awards) TopMenu::Get().DropAward(award, origin.Position());
}

void PurchaseRewardsPopup::FillRows() {
    rewards_.clear();
    rewardsPool->ReturnAll();
    for (const GenericAwardStructure& award : awards_) {
        if (!HasCell(award)) continue;
        SceneObject& row = (IsItem(award) ? itemsContainer : currencyContainer)->Object();
        RewardCell& cell = rewardsPool->Get<RewardCell>(true, &row);
        // A pooled cell may still have a scaling from its last use, which would work against the
        // new one.
        Tweens::Get().Stop(cell.GetTransform());
        cell.Init(award);
        cell.GetTransform().SetLocalScale(0);
        rewards_.push_back(&cell);
    }
}

void PurchaseRewardsPopup::PopCellsIn() {
    Sequence cells(*this);
    // The cells come one after the other: with four of them the button begins to grow after 1.2
    // seconds.
    for (const Ref<RewardCell>& cell : rewards_)
        cells.Append(ScaleTo(cell->GetTransform(), 1, 0.3).With(EaseKind::OutBounce).OnStart([] {
            Sounds::Get().Play("ItemOut");
        }));
    const auto showButton = [this] { ScaleTo(takeBtn->GetTransform(), 1, 0.5).With(EaseKind::OutBack).Start(); };
    std::move(cells).OnComplete({this, showButton}).Start();
}

void PurchaseRewardsPopup::Hide() {
    // A second tap while the window closes would otherwise start another flight of the same cells.
    if (closing_.IsRunning() || IsAnimating() || !IsActiveAndEnabled()) return;
    closing_ = StartRoutine(CloseRoutine(), {this, &PurchaseRewardsPopup::OnTaken});
}

Routine PurchaseRewardsPopup::CloseRoutine() {
    FadeTo(*header, 0, 0.4).Start();
    FadeTo(*background, 0, 0.4).Start();
    ScaleTo(takeBtn->GetTransform(), 0, 0.4).With(EaseKind::InBack).Start();
    HoldRewardSlot(false);
    co_await Seconds(0.4);

    // Only now, after the fade: a Show within those 0.4 seconds still finds the awards and shows
    // them again.
    awards_.clear();
    // The shop is seen again, and whoever buys more needn't wait for what flies. One more tap on "Take it" buys
    // nothing.
    if (GameRegister::Get<ShopScreens>().IsBankOpen()) {
        // The next Show makes it a pointer target again.
        background->SetPointerTarget(false);
        Pointers::Get().ForgiveHaste(Hud::Get().Object());
    }
    co_await FlyRewards(rewards_);
}

void PurchaseRewardsPopup::OnTaken() {
    topBarPlace->SetActive(false);
    Object().SetActive(false);
    // The object is off by now, so a callback that calls Show begins with an empty list.
    End();
    ShowNextPopup();
}

void PurchaseRewardsPopup::End() {
    // The field is emptied before the call. A callback that calls Show comes back here and finds
    // nothing, so it isn't called twice.
    std::exchange(onClosed_, nullptr).CallIfAlive();
}

}  // namespace hearth
