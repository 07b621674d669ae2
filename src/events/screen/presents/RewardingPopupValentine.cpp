/*
 * Puts a chest before the presents. ShowChest opens the window with the idle chest and offers a
 * tap; ShowAfterChestOpen plays the opening and then hands the awards to the base class, which
 * does the cells and the closing. On the way out, LeaveCells sends two kinds of buffs to the
 * places they affect, and OnClosing sets the chest back to idle.
 */
#include "events/screen/presents/RewardingPopupValentine.h"

#include "core/GameRegister.h"
#include "core/pools/ObjectPool.h"
#include "data/resources/ResourceManager.h"
#include "engine/animation/Animator.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/TransformTweens.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "events/screen/race/BoardLessEventPopup.h"
#include "ui/hud/TopMenu.h"
#include "ui/popups/Windows.h"
#include "ui/widgets/CommonRewardCell.h"

namespace hearth {

HEARTHFOLD_COMPONENT(RewardingPopupValentine);

void RewardingPopupValentine::ShowChest(Action onTap) {
    // Cells of an earlier show go back to the pool, so the chest stands alone.
    ReturnCells();
    animationRect->SetPosition(startingPos->Position());
    canvasGroup->SetAlpha(1);
    closeCollider->Clicked.Clear();
    closeText->GetTransform().SetLocalScale(0);
    Open({this, [this, onTap] { AwaitTap("TapToOpen", 0.5, onTap); }});
    chestAnimation->Play("idle");
}

RoutineHandle RewardingPopupValentine::ShowAfterChestOpen(const std::vector<GenericAwardStructure>& awards,
                                                          Options options) {
    // The awards are copied into the callback, which runs after this call has returned. If the
    // window was disabled in the meantime, they aren't shown.
    return StartRoutine(OpenChest(), {this, [=, this] {
                                          if (IsActiveAndEnabled()) Show(awards, options);
                                      }});
}

Routine RewardingPopupValentine::OpenChest() {
    closeCollider->Clicked.Clear();
    closeText->GetTransform().SetLocalScale(0);
    chestAnimation->Play("action");
    // With 200 and 1600 the chest waits 0.2 seconds, moves down during the next 0.2, and the
    // routine ends 1.6 seconds after its start.
    const double before = movingDownDelay / 1000.0;
    co_await Seconds(before);
    MoveYTo(*animationRect, movingPos->Position().y, before).Start();
    co_await Seconds(chestOpeningDelay / 1000.0 - before);
}

void RewardingPopupValentine::OnDisabled() {
    canvasGroup->SetAlpha(0);
    RewardingPopup::OnDisabled();
}

void RewardingPopupValentine::OnClosing() {
    chestAnimation->Play("idle");
}

void RewardingPopupValentine::LeaveCells() {
    TopMenu& top = TopMenu::Get();
    const auto race = Windows::Find<BoardLessEventPopup>();
    // Walks a copy, so that changes to the member list can't disturb the loop.
    for (const Ref<CommonRewardCell>& cell : std::vector(rewardCells_)) {
        if (cell->ModifyStructure.assetKind != AssetKind::ACTIVATE_BUFF) continue;
        const auto buff = GameRegister::Get<ResourceManager>().GetBuff(cell->ModifyStructure.itemId);
        if (buff && buff->name == "SuspendEnergyUse")
            FlyBuffIcon(*cell, top.energyBtn->GetTransform(), {&top, &TopMenu::ResumeUpdateEnergy});
        if (buff && buff->name == "DoublingEventCurrency")
            FlyBuffIcon(*cell, race->currencyIcon->GetTransform(), {&*race, &BoardLessEventPopup::CheckBuff});
    }
}

void RewardingPopupValentine::FlyBuffIcon(CommonRewardCell& cell, const Transform& target, Action onFinish) {
    // Kept because the icon itself is moved, and the pooled cell needs it back in place for its
    // next use.
    const Vector3 home = cell.Icon->GetTransform().LocalPosition();
    ScaleTo(cell.Label->GetTransform(), 0, 0.3).With(EaseKind::InBack).Start();
    // The 0.8 seconds fit into the one second that Hide waits before it closes the window.
    MoveTo(cell.Icon->GetTransform(), target.Position(), 0.8)
        .OnComplete({&cell,
                     [this, &cell, home, onFinish] {
                         cellsPool->ReturnObject(cell.Object());
                         cell.Icon->GetTransform().SetLocalPosition(home);
                         cell.Label->GetTransform().SetLocalScale(1);
                         // Comes last, so the target changes only when the icon has arrived.
                         onFinish.CallIfAlive();
                     }})
        .Start();
}

}  // namespace hearth
