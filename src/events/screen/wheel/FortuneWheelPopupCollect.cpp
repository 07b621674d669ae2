#include <algorithm>

#include "board/screen/MergeMenu.h"
#include "core/GameRegister.h"
#include "engine/scene/TransformTweens.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "events/screen/wheel/FortuneWheelPopup.h"
#include "events/screen/wheel/FortuneWheelReward.h"
#include "ui/helpers/Vfx.h"
#include "ui/hub/AppMenu.h"
#include "ui/hub/MainMenu.h"
#include "ui/hud/TopMenu.h"
#include "ui/popups/Windows.h"

// The player takes what the wheel gave: crystals and stars drop into the top bar, anything else flies there or to the
// board by itself.
namespace hearth {

namespace {

bool IsForTopBar(const Ref<FortuneWheelReward>& slot) {
    return slot->Award().assetKind == AssetKind::CREDITS || slot->Award().assetKind == AssetKind::STARS;
}

std::vector<Ref<FortuneWheelReward>> Used(const std::vector<Ref<FortuneWheelReward>>& slots, bool areForTopBar) {
    std::vector<Ref<FortuneWheelReward>> used = slots;
    std::erase_if(used, [&](const auto& slot) { return !slot->IsUsed() || IsForTopBar(slot) != areForTopBar; });
    return used;
}

TopMenu& TopBar() {
    return *GameRegister::Get<AppMenu>().MainMenu->topMenu;
}

// Energy flies to its counter, a thing into the inbox or at home to the way to the board.
SceneObject& TargetOf(const FortuneWheelReward& slot) {
    if (slot.Award().assetKind == AssetKind::ENERGY) return TopBar().energyBtn->Object();
    const auto board = Windows::Find<MergeMenu>();
    return Windows::IsOpen(board) ? board->RewardSlot->Object()
                                  : *GameRegister::Get<AppMenu>().MainMenu->mergeMenuButton;
}

}  // namespace

void FortuneWheelPopup::OnClickCollectReward() {
    if (std::exchange(collecting_, true)) return;
    Sounds::Get().Play("Click");
    collectBtn->SetInteractable(false);
    StartRoutine(Collect());
}

Routine FortuneWheelPopup::Collect() {
    const RoutineHandle currencies = StartRoutine(FlyCurrencies()), things = StartRoutine(FlyThings());
    co_await Until([=] { return !currencies.IsRunning() && !things.IsRunning(); });
    CloseAndReopen();
}

Routine FortuneWheelPopup::FlyCurrencies() {
    const std::vector<Ref<FortuneWheelReward>> slots = Used(rewards, true);
    if (slots.empty()) co_return;
    for (const Ref<FortuneWheelReward>& slot : slots) {
        const bool isStars = slot->Award().assetKind == AssetKind::STARS;
        isStars ? TopBar().TweenStarsFromCenter() : TopBar().TweenCrystalsFromCenter();
        Sounds::Get().Play(isStars ? "CoinsDrop" : "CreditsDrop");
    }
    co_await Seconds(0.3);
    for (const Ref<FortuneWheelReward>& slot : rewards) slot->Object().SetActive(false);
    co_await Seconds(TopMenu::TWEEN_DURATION - 0.3);
}

Routine FortuneWheelPopup::FlyThings() {
    const std::vector<Ref<FortuneWheelReward>> slots = Used(rewards, false);
    if (slots.empty()) co_return;
    for (const Ref<FortuneWheelReward>& slot : slots) {
        slot->rewardTween->Object().SetActive(true);
        ScaleTo(slot->rewardTween->GetTransform(), 1.1f, 0.5).Start();
        slot->SetBack(false);
    }
    co_await Seconds(0.5);

    for (const Ref<FortuneWheelReward>& slot : slots) {
        Transform& flying = slot->rewardTween->GetTransform();
        SceneObject& target = TargetOf(*slot);
        const bool isEnergy = slot->Award().assetKind == AssetKind::ENERGY;
        Sounds::Get().Play(isEnergy ? "EnergyDrop" : "RouletteItemFly");
        ScaleTo(flying, 0.55f, 0.7).Start();
        MoveTo(flying, target.GetTransform().Position(), 0.8)
            .Snapped()
            .OnComplete({&flying,
                         [&flying, &target, isEnergy] {
                             flying.Object().SetActive(false);
                             if (!isEnergy) VfxSpawner::SpawnLevelReward(target);
                         }})
            .Start();
    }
    co_await Seconds(0.8);

    const auto board = Windows::Find<MergeMenu>();
    for (const Ref<FortuneWheelReward>& slot : slots) {
        const bool isEnergy = slot->Award().assetKind == AssetKind::ENERGY;
        if (!isEnergy && Windows::IsOpen(board))
            board->UpdateRewardSlot();
        else
            PunchScale(TargetOf(*slot).GetTransform(), {0.15f, 0.15f, 0.15f}, isEnergy ? 0.15 : 0.4, 5, 0.5f).Start();
    }
    TopBar().ResumeUpdateEnergy();
    co_await Seconds(0.5);
}

}  // namespace hearth
