/*
 * Draws the item that lies at one index of the board or inbox, looking it up anew for its own
 * redraws instead of keeping it. A redraw sets the icon first and, if full, the timer, marks and
 * glows, which are spawned once and handed back when they no longer apply. Animations run beside
 * this and hold redraws off by flags: StopUpdate freezes the whole picture, isTimerEnding_ just
 * the clock, while isBusy_ merely keeps the idle bounce away. Init has to come first, since
 * without an index there is no item to find.
 */
#include "board/screen/ItemCell.h"

#include <algorithm>
#include <cmath>

#include "core/GameRegister.h"
#include "core/random/RandomUtils.h"
#include "data/model/CurrentBoardContext.h"
#include "data/model/ServerClock.h"
#include "data/resources/ChoiceRewardBoxResource.h"
#include "data/resources/CurrencyItemResource.h"
#include "data/resources/ResourceManager.h"
#include "engine/animation/Animator.h"
#include "engine/content/ComponentType.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/scene/TransformTweens.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/GraphicTweens.h"
#include "engine/ui/Image.h"
#include "ui/helpers/GuiConfigsInfo.h"

namespace hearth {

HEARTHFOLD_COMPONENT(ItemCell);

namespace {

constexpr float MostOfTheTimer = 0.96f;  // a long wait that has just begun still shows a little

Ref<SceneObject> Spawn(std::string_view effect, SceneObject& parent) {
    return GuiConfigsInfo::Instance().Vfx.Spawn(effect, parent);
}

void Return(Ref<SceneObject>& effect) {
    if (effect) effect->Get<PooledObject>()->Return();
    effect = nullptr;
}

// Cartons differ a little, so that a wall of them is no wallpaper.
Ref<Sprite> AnyCarton() {
    // Any setting with "CartonBox" in its name is a candidate; the plain name is used when there
    // is none.
    std::vector<Ref<Sprite>> cartons;
    for (const IconSettingRecord& setting : GuiConfigsInfo::Instance().GridIconSettingsConfig.IconSettings)
        if (setting.iconName.find("CartonBox") != std::string::npos)
            cartons.push_back(SpriteStore::GetSprite(setting.iconName));
    return cartons.empty() ? SpriteStore::GetSprite("CartonBox") : RandomUtils::randomElement(cartons);
}

}  // namespace

void ItemCell::Init(int ix, bool isInbox) {
    // Chosen once and kept, so a cell that is used again for another place keeps its carton.
    if (!carton_) carton_ = AnyCarton();
    ix_ = ix;
    isInbox_ = isInbox;
    // Comes after both fields are set, because IsRewardBox finds its item through them.
    ShowRewardBoxEffect(isInbox || IsRewardBox());
}

Shared<GridItem> ItemCell::Item() const {
    CurrentBoardContext& board = GameRegister::Get<CurrentBoardContext>();
    const GridCells& cells = isInbox_ ? board.Inbox() : board.Grid();
    // An index of -1, or one past the end of the present list, counts as an empty place.
    return ix_ >= 0 && ix_ < static_cast<int>(cells.size()) ? cells[static_cast<std::size_t>(ix_)] : nullptr;
}

bool ItemCell::IsRewardBox() const {
    const Shared<GridItem> item = Item();
    if (!item) return false;
    // A choice box stops counting once its guaranteed items are filled in, and a piggy bank never
    // counts though it is a reward item.
    return (item->ItemRes->Is<ChoiceRewardBoxResource>() && item->guaranteedItems.empty()) ||
           (item->ItemRes->Is<RewardItemResource>() && item->ItemRes->family != "PIGGY_BANK");
}

void ItemCell::UpdateView(const Shared<GridItem>& item, bool full) {
    // Not even the visibility changes while the picture is frozen.
    if (StopUpdate) return;
    Object().SetActive(item && !IsHidden);
    // Marks and glows stay as they were on an empty place; ResetStatus is what takes them away.
    if (!item) return;
    DrawIcon(*item);
    if (full) DrawStatus(*item);
}

void ItemCell::DrawIcon(const GridItem& item) {
    const GridIconSettingsConfig& settings = GuiConfigsInfo::Instance().GridIconSettingsConfig;
    IconSettingRecord setting = settings.GetIconSetting(item.isHidden ? "CartonBox" : item.ItemRes->iconKey);
    // The carton wins over everything, then the item's own sprite for an opened box or a kind
    // without a configured icon. Size and position come from the settings in each case.
    if (item.isHidden)
        setting.icon = carton_;
    else if (item.IsOpenedChoiceBox() || !setting.icon)
        setting.icon = item.IconSprite();
    Icon->SetSprite(setting.icon);
    Icon->Rect().SetSizeDelta(setting.iconSize);
    Icon->Rect().SetLocalPosition(setting.iconLocalPosition);
    // A locked item in its carton shows no web, as that would give away what is inside.
    const bool isWebbed = item.isLocked && !item.isHidden;
    Web->Object().SetActive(isWebbed);
    Icon->SetAlpha(isWebbed ? 0.5f : 1);
}

void ItemCell::DrawStatus(const GridItem& item) {
    // Read once, so that the clock and the marks judge the item by the same moment.
    const std::int64_t now = GameRegister::Get<ServerClock>().Now();
    const bool isRecharging = item.IsRecharging(now);
    const ItemResource& kind = *item.ItemRes;
    DrawTimer(item, isRecharging, now);

    const bool isUsable = CanBeUsed(item, isRecharging);
    UseEnergyIcon->Object().SetActive(isUsable && kind.useEnergy && !item.IsBoosted());
    DrawGlow(item, isUsable);

    const bool isFree = !item.isBubble && !item.isHidden && !item.isLocked && !isInbox_;
    CheckIcon->SetActive(isFree && GameRegister::Get<CurrentBoardContext>().IsItemRequiredByActiveTask(item.itemId));
    DailyQuestCheckIcon->SetActive(false);

    MaxRank->Object().SetActive(!item.isHidden && !isInbox_ && kind.IsTopPrize());
    // IsRewardBox asks about the item at this cell's own place, not the one passed in. A copy
    // without a place therefore loses its glow here, and CopyRewardBoxEffect has to follow a full
    // redraw, not precede it.
    ShowRewardBoxEffect(!isRecharging && (isInbox_ || IsRewardBox()));
}

void ItemCell::DrawTimer(const GridItem& item, bool isRecharging, std::int64_t now) {
    // The ending clock hides its badge itself; a redraw in between would set the fill back or cut
    // it short.
    if (isTimerEnding_) return;
    SceneObject& badge = *Timer->Object().Parent();
    const std::int64_t remaining = item.onRechargeTill - now;
    // A visible clock that is done, or has at most 1 left, plays its ending instead of just
    // disappearing. One that was not visible is simply switched on or off below.
    if (badge.IsSelfActive() && !(isRecharging && remaining > 1)) return AnimateTimer();
    badge.SetActive(isRecharging);
    if (!isRecharging) return;
    Timer->SetSprite(item.rechargeTimeIx == 0 ? globalTimerSprite : defaultTimerSprite);
    // At least 1, because it is divided by below.
    const int duration = std::max(item.CurrentRechargeDuration(), 1);
    // The fill is the share of the wait that has passed: with 25 of 100 remaining it is 0.75. With
    // all 100 remaining the share is capped at 0.96, which leaves a fill of 0.04.
    Timer->SetFillShare(1 - std::min(static_cast<float>(remaining) / static_cast<float>(duration), MostOfTheTimer));
}

bool ItemCell::CanBeUsed(const GridItem& item, bool isRecharging) const {
    if (isRecharging || item.isLocked || item.isHidden || item.isBubble || isInbox_) return false;
    // Asked before the stored items are counted, so an opened box is usable even with none.
    if (item.IsOpenedChoiceBox()) return true;
    const ItemResource& kind = *item.ItemRes;
    // Currency is refused even with items stored, except for the time skip booster.
    if (item.StoredItemsTotal() <= 0 || (kind.Is<CurrencyItemResource>() && kind.family != "TIME_SKIP_BOOSTER"))
        return false;
    return kind.IsGenerator() || item.IsBenchCrafted();
}

void ItemCell::DrawGlow(const GridItem& item, bool isUsable) {
    if (isUsable && item.IsBoosted()) {
        // Redraws are frequent, and without this return each would start the growing from zero
        // again.
        if (boostGlow_) return;
        boostGlow_ = Spawn("EnergyPink", *EnergyEffectContainer);
        // An earlier growth still running would overwrite the zero scale set next.
        Tweens::Get().Stop(EnergyEffectContainer->GetTransform());
        EnergyEffectContainer->GetTransform().SetLocalScale(0);
        ScaleTo(EnergyEffectContainer->GetTransform(), 1, 0.5).With(EaseKind::OutBack).Start();
        Return(energyGlow_);
        Animator->SetEnabled(false);
        return;
    }
    Return(boostGlow_);
    // The glow is kept from one redraw to the next as long as the item stays usable, so it does
    // not flicker.
    if (!isUsable)
        Return(energyGlow_);
    else if (!energyGlow_)
        energyGlow_ = Spawn(item.ItemRes->useEnergy ? "Energy" : "EnergyGreen", *EnergyEffectContainer);
    Animator->SetEnabled(isUsable);
}

// Can be called again with the same value: a glow that is there is not spawned twice, and
// returning a missing one does nothing.
void ItemCell::ShowRewardBoxEffect(bool isShown) {
    if (isShown && !rewardBoxGlow_)
        rewardBoxGlow_ = Spawn("Circle", *RewardBoxEffectContainer);
    else if (!isShown)
        Return(rewardBoxGlow_);
}

void ItemCell::Hide(bool hidden) {
    // Set before the redraw, which reads it to decide whether the object is active.
    IsHidden = hidden;
    UpdateItemView();
}

void ItemCell::ResetStatus() {
    SceneObject& badge = *Timer->Object().Parent();
    Tweens::Get().Stop(*Timer);
    Tweens::Get().Stop(badge.GetTransform());
    Return(timerRing_);
    badge.SetActive(false);
    // Cleared by hand, since the ending was stopped above and DrawTimer would ignore the clock for
    // as long as this stayed set.
    isTimerEnding_ = false;
    UseEnergyIcon->Object().SetActive(false);
    Return(energyGlow_);
    Return(boostGlow_);
    Return(rewardBoxGlow_);
    Animator->SetEnabled(false);
    Web->Object().SetActive(false);
    MaxRank->Object().SetActive(false);
    CheckIcon->SetActive(false);
    DailyQuestCheckIcon->SetActive(false);
    IsHidden = false;
}

void ItemCell::StopMoving() {
    Tweens::Get().Stop(GetTransform());
    // A punch stopped halfway would leave the cell too large or too small.
    GetTransform().SetLocalScale(1);
    isBusy_ = false;
}

void ItemCell::PunchScale() {
    // StopMoving restores the scale but not the position, so a move under way is brought to its
    // end first.
    Tweens::Get().Complete(GetTransform());
    StopMoving();
    isBusy_ = true;
    // The namespace is needed: inside the class the plain name means this method.
    hearth::PunchScale(GetTransform(), {0.15f, 0.15f, 0.15f}, 1.5, 4)
        .OnComplete({this, [this] { isBusy_ = false; }})
        .Start();
}

void ItemCell::ShakePosition() {
    Tweens::Get().Complete(GetTransform());
    StopMoving();
    // The icon is what shakes, not the cell. An unfinished shake is completed first, or the new
    // one would start from a shifted place.
    Tweens::Get().Complete(Icon->GetTransform());
    isBusy_ = true;
    PunchPosition(Icon->GetTransform(), {10, 0, 0}, 0.4, 11).OnComplete({this, [this] { isBusy_ = false; }}).Start();
}

void ItemCell::AnimateBoost() {
    StopMoving();
    isBusy_ = true;
    PunchPosition(GetTransform(), {0, 50, 0}, 0.5, 2).Start();
    const auto land = [this] {
        isBusy_ = false;
        if (const auto slam =
                GuiConfigsInfo::Instance().Vfx.SpawnFor(1, "Slam", GetTransform().Position(), *Object().Parent()))
            slam->SetSiblingIndex(0);
    };
    // Both punches last 0.5 seconds and run together; the landing hangs on this one alone so that
    // it happens once.
    hearth::PunchScale(GetTransform(), {0.3f, 0.3f, 0.3f}, 0.5, 2).OnComplete({this, land}).Start();
}

// Three steps, each started by the end of the one before: the clock fills in 0.3 seconds, the
// badge rings for 0.4, then it vanishes and DrawTimer may work again.
void ItemCell::AnimateTimer() {
    isTimerEnding_ = true;
    Tweens::Get().Stop(*Timer);
    if (SceneObject& badge = *Timer->Object().Parent(); !badge.IsSelfActive()) {
        badge.SetActive(true);
        Timer->SetSprite(defaultTimerSprite);
        Timer->SetFillShare(0);
    }
    const auto vanish = [this] {
        isTimerEnding_ = false;
        Return(timerRing_);
        Timer->Object().Parent()->SetActive(false);
    };
    // Takes vanish by value, because it runs after this method has returned and its locals are
    // gone.
    const auto ring = [this, vanish] {
        SceneObject& badge = *Timer->Object().Parent();
        timerRing_ = Spawn("Timer", badge);
        hearth::PunchScale(badge.GetTransform(), {0.5f, 0.5f, 0.5f}, 0.4, 2).OnComplete({this, vanish}).Start();
    };
    FillTo(*Timer, 1, 0.3).OnComplete({this, ring}).Start();
}

void ItemCell::AnimateGeneratorBounce() {
    const Shared<GridItem> item = Item();
    if (!item || isBusy_ || isInbox_ || item->isHidden || item->isLocked || item->isBubble) return;
    if (!item->ItemRes->IsGenerator() || item->ItemRes->Is<CurrencyItemResource>()) return;
    // A generator that has run out and is still waiting is not worth a reminder. Once its recharge
    // time has passed it bounces, even if its stored count is still 0.
    const bool isEmpty = item->storedItems <= 0 && item->ItemRes->dropsPerRecharge > 0;
    if (isEmpty && item->onRechargeTill > GameRegister::Get<ServerClock>().Now()) return;
    StopMoving();
    // isBusy_ stays false here, so a later bounce may start this one over.
    hearth::PunchScale(GetTransform(), {0.08f, 0.08f, 0.08f}, 2, 1).With(EaseKind::OutCirc).Wait(1).Start();
}

void ItemCell::SwitchToOpened() {
    const Shared<GridItem> item = Item();
    const auto* box = item ? dynamic_cast<const ChoiceRewardBoxResource*>(item->ItemRes.get()) : nullptr;
    if (!box) return;
    // A redraw during the change would put the icon at full alpha at once. The end of the second
    // fade lifts this again.
    StopUpdate = true;
    Icon->SetSprite(box->IconOpenedSprite());
    Icon->SetAlpha(0);
    FadeTo(*Icon, 1, 0.4).Start();
    IconFade->Object().SetActive(true);
    // The closed box goes onto the second image and fades out while the opened one fades in, both
    // in 0.4 seconds.
    IconFade->SetSprite(box->IconSprite());
    IconFade->SetAlpha(1);
    const auto end = [this] {
        StopUpdate = false;
        IconFade->Object().SetActive(false);
    };
    FadeTo(*IconFade, 0, 0.4).OnComplete({this, end}).Start();
}

void ItemCell::CopyRewardBoxEffect(const ItemCell& source) {
    ShowRewardBoxEffect(true);
    if (!rewardBoxGlow_ || !source.rewardBoxGlow_) return;
    const auto own = rewardBoxGlow_->GetAllBelow<ParticleSystem>(true);
    const auto theirs = source.rewardBoxGlow_->GetAllBelow<ParticleSystem>(true);
    // The systems are paired by position, which works because both glows are spawned from the same
    // effect.
    for (std::size_t i = 0; i < std::min(own.size(), theirs.size()); ++i) {
        // What is born next must follow on what flies already: it is at the same place of its round.
        own[i]->Play(false);
        // With a time of 7.3 and a duration of 2 the place is 1.3, reached below in steps of 0.05,
        // so it may overshoot by less than one step. The lower bound keeps a duration of 0 from
        // being the divisor.
        const double place = std::fmod(theirs[i]->Time(), std::max(theirs[i]->Duration(), 0.05f));
        while (own[i]->Time() < place) own[i]->Simulate(0.05f);
        // Last, because the steps above make particles of their own, which these replace.
        own[i]->SetParticles(theirs[i]->Particles());
    }
}

}  // namespace hearth
