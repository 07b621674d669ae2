/*
 * Sends the won awards off in three groups and reopens the window when the last has arrived. Buffs
 * are handed to the top menu first; then crystals and stars run in one routine while energy and
 * all other things run in another, side by side. The slots filled by ShowResult are the shared
 * state, and they must stay filled until both routines have read them.
 */
#include <algorithm>

#include "board/screen/MergeMenu.h"
#include "board/screen/rewards/FlyRewards.h"
#include "engine/scene/TransformTweens.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "events/screen/wheel/FortuneWheelPopup.h"
#include "events/screen/wheel/FortuneWheelReward.h"
#include "ui/helpers/Vfx.h"
#include "ui/hud/TopMenu.h"
#include "ui/popups/Windows.h"

// The player takes what the wheel gave: crystals and stars drop into the top bar, anything else flies there or to the
// board by itself.
namespace hearth {

namespace {

bool IsForTopBar(const Ref<FortuneWheelReward>& slot) {
    return slot->Award().assetKind == AssetKind::CREDITS || slot->Award().assetKind == AssetKind::STARS;
}
bool IsEnergy(const Ref<FortuneWheelReward>& slot) {
    return slot->Award().assetKind == AssetKind::ENERGY;
}

bool IsBuff(const Ref<FortuneWheelReward>& slot) {
    return slot->Award().assetKind == AssetKind::ACTIVATE_BUFF;
}
// Energy counts as a thing here: it flies by the same steps and differs only in where it lands.
// Every used slot thus falls into exactly one of the three groups.
bool IsThing(const Ref<FortuneWheelReward>& slot) {
    return !IsForTopBar(slot) && !IsBuff(slot);
}

// Filters a copy, so the window's own list keeps all its slots for the next turn.
std::vector<Ref<FortuneWheelReward>> Used(const std::vector<Ref<FortuneWheelReward>>& slots,
                                          bool (*isWanted)(const Ref<FortuneWheelReward>&)) {
    std::vector<Ref<FortuneWheelReward>> used = slots;
    std::erase_if(used, [&](const auto& slot) { return !slot->IsUsed() || !isWanted(slot); });
    return used;
}

void Punch(const SceneObject& target, double seconds) {
    PunchScale(target.GetTransform(), {0.15f, 0.15f, 0.15f}, seconds, 5, 0.5f).Start();
}

}  // namespace

void FortuneWheelPopup::OnClickCollectReward() {
    // A second click finds the flag already set and does nothing. The flag also blocks OnCancel
    // during the flight; Show clears it for the next turn.
    if (std::exchange(collecting_, true)) return;
    Sounds::Get().Play("Click");
    collectBtn->SetInteractable(false);
    StartRoutine(Collect());
}

Routine FortuneWheelPopup::Collect() {
    for (const Ref<FortuneWheelReward>& slot : Used(rewards, IsBuff)) {
        const auto& [count, buffId, kind] = slot->Award();
        TopMenu::Get().DropAward({.assetKind = kind, .count = count, .itemId = buffId},
                                 slot->rewardImage->GetTransform().Position());
        slot->SetBack(false);
    }
    const RoutineHandle currencies = StartRoutine(FlyCurrencies()), things = StartRoutine(FlyThings());
    // The groups last for different times, and an empty one ends at once, so both must be done
    // before the window may close.
    co_await Until([=] { return !currencies.IsRunning() && !things.IsRunning(); });
    CloseAndReopen();
}

Routine FortuneWheelPopup::FlyCurrencies() {
    const std::vector<Ref<FortuneWheelReward>> slots = Used(rewards, IsForTopBar);
    if (slots.empty()) co_return;
    for (const Ref<FortuneWheelReward>& slot : slots) {
        const bool isStars = slot->Award().assetKind == AssetKind::STARS;
        isStars ? TopMenu::Get().TweenStarsFromCenter() : TopMenu::Get().TweenCrystalsFromCenter();
        Sounds::Get().Play(isStars ? "CoinsDrop" : "CreditsDrop");
    }
    co_await Seconds(0.3);
    // This hides all slots, also those of things. Their flying copies lie beside the slots and
    // carry on.
    for (const Ref<FortuneWheelReward>& slot : rewards) slot->Object().SetActive(false);
    // The first 0.3 seconds are taken off, so the routine lasts TWEEN_DURATION in all.
    co_await Seconds(TopMenu::TWEEN_DURATION - 0.3);
}

// Energy flies to its counter, a thing into the inbox or at home to the way to the board.
Routine FortuneWheelPopup::FlyThings() {
    const std::vector<Ref<FortuneWheelReward>> slots = Used(rewards, IsThing);
    if (slots.empty()) co_return;
    // Energy with an item makes both true; energy alone leaves hasThings false, and then neither
    // the inbox nor its sound is used.
    const bool hasEnergy = std::ranges::any_of(slots, IsEnergy), hasThings = !std::ranges::all_of(slots, IsEnergy);
    const auto board = Windows::Find<MergeMenu>();
    const bool isOnBoard = Windows::IsOpen(board);
    const Ref<SceneObject> counter = &TopMenu::Get().energyBtn->Object(), inbox = &PlaceOfInbox();
    for (const Ref<FortuneWheelReward>& slot : slots) {
        // The copy appears before SetBack hides the original, so the picture doesn't vanish in
        // between.
        slot->rewardTween->Object().SetActive(true);
        ScaleTo(slot->rewardTween->GetTransform(), 1.1f, 0.5).Start();
        slot->SetBack(false);
    }
    co_await Seconds(0.5);

    for (const Ref<FortuneWheelReward>& slot : slots) {
        Transform& flying = slot->rewardTween->GetTransform();
        // Capturing flying by reference binds to the transform itself, not to a variable of this
        // pass through the loop, so it still holds when the flight ends later.
        const auto land = [&flying, inbox, isEnergy = IsEnergy(slot)] {
            flying.Object().SetActive(false);
            if (!isEnergy) VfxSpawner::SpawnLevelReward(*inbox);
        };
        // Shrinking takes 0.7 seconds and the way 0.8, so the picture has its final size just
        // before it lands. The wait below matches the longer of the two.
        ScaleTo(flying, 0.55f, 0.7).Start();
        MoveTo(flying, (IsEnergy(slot) ? counter : inbox)->GetTransform().Position(), 0.8)
            .Snapped()
            .OnComplete({&flying, land})
            .Start();
    }
    if (hasThings) Sounds::Get().Play("RouletteItemFly");
    if (hasEnergy) Sounds::Get().Play("EnergyDrop");
    co_await Seconds(0.8);

    if (hasEnergy) Punch(*counter, 0.15);
    if (hasThings && isOnBoard) board->UpdateRewardSlot();
    if (hasThings && !isOnBoard) Punch(*inbox, 0.4);
    TopMenu::Get().ResumeUpdateEnergy();
    // Leaves time to see the landing: Collect closes the window only when this routine has ended.
    co_await Seconds(0.5);
}

}  // namespace hearth
