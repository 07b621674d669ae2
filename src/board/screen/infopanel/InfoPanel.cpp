/*
 * Turns the selected item, or the one whose sale can still be undone, into a header, a set of
 * buttons and a longer tooltip. UpdateHeader is the way in: it picks the item, lets ShowItem fill
 * the texts, has FindOffers gather what can be done and hands that to ShowButtons, which lays the
 * buttons out. The click handlers act through the board's services, and some call UpdateHeader
 * again afterwards. Between calls the panel remembers the item it showed, the buttons it placed
 * and the credit price last offered.
 */
#include "board/screen/infopanel/InfoPanel.h"

#include <algorithm>

#include "board/rules/BoardController.h"
#include "board/rules/BoardShop.h"
#include "board/rules/BubbleService.h"
#include "board/rules/RechargeService.h"
#include "board/screen/MergeHintController.h"
#include "board/screen/MergeMenu.h"
#include "board/screen/infopanel/BenchCraftPanel.h"
#include "board/screen/infopanel/BoosterCell.h"
#include "board/screen/infopanel/BoosterHint.h"
#include "board/screen/infopanel/ItemTooltip.h"
#include "board/screen/infopanel/SellDialog.h"
#include "core/GameRegister.h"
#include "core/LocalizedText.h"
#include "core/time/DurationFormatter.h"
#include "data/model/CurrentBoardContext.h"
#include "data/model/PlayerProfile.h"
#include "data/model/ServerClock.h"
#include "data/resources/BenchRecipeResource.h"
#include "data/resources/ChoiceRewardBoxResource.h"
#include "data/resources/CurrencyItemResource.h"
#include "data/resources/ResourceManager.h"
#include "engine/base/Text.h"
#include "engine/content/ComponentType.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/Text.h"
#include "ui/helpers/UiUtils.h"
#include "ui/hud/Hud.h"
#include "ui/hud/OnlineCheck.h"
#include "ui/widgets/CommonButton.h"

namespace hearth {

HEARTHFOLD_COMPONENT(InfoPanel);

namespace {

constexpr float RoomForOneButton = 280, RoomForMoreButtons = 380;
constexpr float ButtonHeight = 104, HeightBelowCaption = 72;
constexpr double TooltipSeconds = 3;

MergeMenu& Window() {
    return MergeMenu::Get();
}
std::string Say(std::string_view term) {
    return LocalizedText::Localize(term);
}

int SecondsToWait(const GridItem& item) {
    return static_cast<int>(std::max<std::int64_t>(item.onRechargeTill - GameRegister::Get<ServerClock>().Now(), 0));
}

// The shorter the rest of the wait, the cheaper.
int SpeedUpPriceNow(const GridItem& item) {
    // The full price times the share of the wait that is left, rounded up: 100 of 600 seconds at a
    // full price of 20 give (2000 + 599) / 600 = 4.
    const int remaining = SecondsToWait(item), fullPrice = item.SpeedUpPrice();
    const std::vector<int>& times = item.ItemRes->rechargeTimeArray;
    // What counts as the whole wait: the unlock time for chests, else the last entry of the
    // recharge times. Without such a list the rest itself is the whole, which comes out at the
    // full price.
    const int total = item.ItemRes->needUnlock ? item.ItemRes->rechargeTimeSec
                      : times.empty()          ? remaining
                                               : times.back();
    if (total <= 0) return fullPrice;
    const std::int64_t price = (std::int64_t(remaining) * fullPrice + total - 1) / total;
    // A rest longer than the total would cost more than the full price, and no rest would cost
    // nothing, so both are held in range. The inner max keeps the upper bound from falling below
    // the lower, which std::clamp doesn't allow.
    return static_cast<int>(std::clamp<std::int64_t>(price, 1, std::max(fullPrice, 1)));
}

// Nobody sells the last thing from which a family comes.
bool IsSafeToSell(const ItemResource& kind) {
    if (!kind.safeSell) return true;
    const auto& family = GameRegister::Get<ResourceManager>().Items().GetFamily(kind.family);
    if (std::ranges::none_of(family, [](const auto& member) { return member->IsGenerator(); })) return true;
    CurrentBoardContext& board = GameRegister::Get<CurrentBoardContext>();
    // Away from the main board nothing is counted: a guarded family that has generators can't be
    // sold there.
    if (!board.IsMainBoard()) return false;
    const auto isGenerator = [&](const Shared<GridItem>& item) {
        return item && !item->isLocked && !item->isHidden && !item->isBubble && item->ItemRes->family == kind.family &&
               item->ItemRes->IsGenerator();
    };
    const auto total =
        std::ranges::count_if(board.Grid(), isGenerator) + std::ranges::count_if(board.Inventory(), isGenerator);
    // A generator is in the count itself, so it needs a second one: 1 > 1 refuses, 2 > 1 allows.
    // Anything else of the family needs one generator to be there: 1 > 0 allows.
    return total > (kind.IsGenerator() ? 1 : 0);
}

}  // namespace

void InfoPanel::Init() {
    // Read before ShowButtons narrows the container for the first time. Each later width is cut
    // from this value, so the cuts don't add up.
    fullWidth_ = DescriptionContainer->SizeDelta().x;
    BenchCraftPanel->Init();
}

void InfoPanel::UpdateHeader() {
    MergeMenu& window = Window();
    const bool isSelling = window.SellingItemUid() != -1;
    // A pending sale goes before the selection: the item is then read from the slot it is being
    // sold from.
    const Shared<GridItem> item =
        isSelling ? window.SlotCells[static_cast<std::size_t>(window.PendingSellIx())]->ItemCell()->Item()
                  : window.SelectedItem();
    if (!item) {
        ExpectChange();  // whatever is selected next: also what was in a bubble, and is the same item
        if (!IsActiveAndEnabled() || IsHiding) return;
        Tooltip->Object().SetActive(false);
        return OnHideClick();
    }
    if (!IsActiveAndEnabled()) {
        Tooltip->Object().SetActive(false);
        Show();
    } else if (IsHiding) {
        StopAnimating();
    }

    // Before the buttons, since ShowButtons compares shownUid_, which is set in here, with the
    // item it last placed buttons for.
    ShowItem(*item);
    SellLabel->SetEnabled(isSelling);
    if (isSelling) return ShowButtons({UndoBtn}, {});
    // Boxes and boosters have more to tell, and nothing to sell.
    const bool hasBigInfo = item->ItemRes->Is<ChoiceRewardBoxResource>() || item->ItemRes->Is<BoosterItemResource>();
    TooltipBtn->Object().SetActive(!hasBigInfo);
    if (hasBigInfo) return ShowButtons({BigInfoBtn}, {});
    ShowButtons({}, FindOffers(*item));
}

void InfoPanel::ShowItem(const GridItem& item) {
    const ItemResource& kind = *item.ItemRes;
    Icon->SetSprite(kind.IconSprite());
    Icon->SetAlpha(item.isLocked ? 0.5f : 1);
    Web->Object().SetActive(item.isLocked);
    Title->SetText(Say(kind.nameKey));
    InfoBtn->Object().SetActive(!item.isLocked);
    std::string description = GameRegister::Get<ResourceManager>().GetItemAbove(kind, 1)
                                  ? Format("{0} {1}", Say("Level"), kind.level)
                                  : Say("MaxLevel");
    if (item.isLocked) description += " (" + Say("ItemLocked") + ")";
    Description->SetText(std::move(description));
    TapHint->SetActive(kind.Is<CurrencyItemResource>() && !item.isLocked && !item.isBubble &&
                       item.uid != Window().SellingItemUid());
    const bool isWaiting = !item.isBubble && item.IsRecharging(GameRegister::Get<ServerClock>().Now());
    TimeLeft->SetText(isWaiting ? DurationFormatter::FormatClock(SecondsToWait(item)) : "");
    ShowBoosts(item);

    // One that is being sold is not selected any more.
    const bool isBench = item.IsBench() && !item.isLocked && !item.isBubble && Window().SelectedItem();
    BenchCraftPanel->Object().SetActive(isBench);
    Title->Object().SetActive(!isBench);
    Description->Object().SetActive(!isBench);
    if (isBench) BenchCraftPanel->Rebuild(Window().SelectedItem());

    if (shownUid_ != item.uid && Tooltip->Object().IsActive()) {
        tooltipRoutine_.Stop();
        Tooltip->Object().SetActive(false);
    }
    // Last, because ShowBoosts and the tooltip check above still need the uid of the item shown
    // before.
    shownUid_ = item.uid;
}

void InfoPanel::ShowBoosts(const GridItem& item) {
    BoostersContainer->SetActive(item.IsBoosted());
    if (!item.IsBoosted()) return;
    // The counters may jump if this item was already shown; on a newly selected one the numbers
    // are just put in place.
    for (const Ref<BoosterCell>& cell : BoostersCells)
        cell->SetValue(item.GetBoostCounter(cell->type), item.uid == shownUid_);
}

// What can be done, in the order of the buttons.
InfoPanel::Offers InfoPanel::FindOffers(const GridItem& item) {
    const ItemResource& kind = *item.ItemRes;
    Offers offers;
    const auto offer = [&](const Ref<CommonButton>& button, const std::string& value, const std::string& caption) {
        offers.list.push_back({button, value});
        offers.caption = caption;
    };
    // The price is kept for OnSpeedUpClick, which checks the player's credits against it. The same
    // button serves bubbles, locked items and waiting ones.
    const auto offerForCredits = [&](int price, const std::string& caption) {
        creditPrice_ = price;
        offer(SpeedUpBtn, std::to_string(price), caption);
    };

    const int wait = SecondsToWait(item);
    if (item.isBubble) {
        // A bubble can be opened for credits or by an ad and nothing else, hence the early return:
        // no unlocking, no sale.
        const int left = GameRegister::Get<BubbleService>().SecondsLeft(Window().SelectedItem());
        const std::string caption = Format("{0} {1} {2}", Say("BurstBubble"), left, Say("SecondsShort"));
        if (kind.BubblePrice() > 0) offerForCredits(kind.BubblePrice(), caption);
        if (item.isAdsRely) offer(AdsBtn, "", caption);
        return offers;
    }
    if (kind.needUnlock && item.storedItems == 0 && item.onRechargeTill == 0 && !item.isLocked)
        offer(UnlockBtn, Format("{0} {1}", kind.rechargeTimeSec / 60, Say("MinutesShort")), Say("Unlock"));
    if (item.isLocked && kind.unlockPrice > 0) offerForCredits(kind.unlockPrice, Say("Unlock"));
    // Hurrying is offered while there is a wait and nothing is stored to be taken out. An unlock
    // shows its minutes rounded up: 61 seconds give (61 + 59) / 60 = 2.
    if (item.SpeedUpPrice() >= 1 && item.StoredItemsTotal() <= 0 && wait > 0) {
        const std::string caption = kind.needUnlock
                                        ? Format("{0} {1} {2}", Say("Unlock"), (wait + 59) / 60, Say("MinutesShort"))
                                        : Say("SpeedUp");
        offerForCredits(SpeedUpPriceNow(item), caption);
        const auto recipe = item.IsBench() ? item.RecipeRes() : nullptr;
        if (!kind.needUnlock && (kind.itemsByAdsCount > 0 || (recipe && recipe->speedUpByAds)))
            offer(AdsBtn, "", caption);
    }
    // The sale joins as the first or second button; with two offers already in the list it is left
    // out.
    if (offers.list.size() <= 1 && CanBeSold(item)) {
        offers.withSale = true;
        offer(SellBtn, std::to_string(kind.sellPrice), offers.list.empty() ? Say("Sell") : offers.caption);
    }
    return offers;
}

bool InfoPanel::CanBeSold(const GridItem& item) const {
    const ItemResource& kind = *item.ItemRes;
    if (item.isLocked || kind.sellPrice <= 0) return false;
    // Beginners shall merge, not sell, as long as they have room.
    const bool isBeginner = GameRegister::Get<PlayerProfile>().Level() <= 1;
    if (isBeginner && GameRegister::Get<BoardController>().Geometry().HasEmptyCell()) return false;
    return kind.Is<CurrencyItemResource>() || kind.Is<RewardItemResource>() || IsSafeToSell(kind);
}

// A single button, and any beside the sale, says itself what it does; two that do the same share a caption above them.
void InfoPanel::ShowButtons(std::initializer_list<Ref<CommonButton>> fixed, const Offers& offers) {
    std::vector<Ref<CommonButton>> shown(fixed);
    for (const Offer& offer : offers.list) shown.push_back(offer.button);
    for (const Ref<CommonButton>& button : {SellBtn, AdsBtn, SpeedUpBtn, UnlockBtn, UndoBtn, BigInfoBtn})
        button->Object().SetActive(std::ranges::find(shown, button) != shown.end());
    // Two ways to the same end, such as credits and an ad, share the caption; beside a sale each
    // button keeps its own label.
    const bool isShared = offers.list.size() > 1 && !offers.withSale;
    for (std::size_t i = 0; i < offers.list.size(); ++i) {
        CommonButton& button = *offers.list[i].button;
        if (!offers.list[i].value.empty()) button.SetValue(offers.list[i].value);
        // With a sale in the list the first button takes the caption, and a second one can only be
        // the sale. A sale on its own has brought its caption along.
        isShared ? button.DisableLabel() : button.SetLabel(i == 0 ? offers.caption : Say("Sell"));
    }
    BtnsHeader->SetEnabled(isShared);
    if (isShared) BtnsHeader->SetText(offers.caption);
    UiUtils::SetHeight(MultiBtnsContainer, isShared ? HeightBelowCaption : ButtonHeight);
    UpdateWatchBtnInteractable();

    // Two buttons take 380 off the full width, one takes 280, none takes nothing: a width of 1000
    // leaves 620, 720 or 1000.
    const float room = shown.size() > 1 ? RoomForMoreButtons : shown.size() == 1 ? RoomForOneButton : 0;
    DescriptionContainer->SetSizeDelta({fullWidth_ - room, DescriptionContainer->SizeDelta().y});
    // Must come before the return below, so that placedFor_ follows the item even when the buttons
    // stay the same. After ExpectChange it holds -1, and the item then counts as a new one.
    const bool isSameItem = std::exchange(placedFor_, shownUid_) == shownUid_;
    if (shown == placedButtons_) return;
    SceneObject& container = *(shown.size() > 1 ? MultiBtnsContainer : SingleBtnContainer);
    for (const Ref<CommonButton>& button : shown) {
        button->Object().SetParent(&container);
        button->GetTransform().SetLocalPosition({});
    }
    // They have changed by themselves, or under the tap on one of them: perhaps a finger is on its way.
    if (isSameItem) Pointers::Get().ForgiveHaste(container);
    placedButtons_ = std::move(shown);
}

void InfoPanel::UpdateWatchBtnInteractable() {
    AdsBtn->SetInteractable(GameRegister::Get<BoardShop>().IsVideoAvailable() && OnlineCheck::IsOnline());
}

// --- What the buttons do ---

void InfoPanel::OnSellClick() {
    const Shared<GridItem> item = Window().SelectedItem();
    if (!item || item->uid == Window().DraggedItemUid()) return;
    // Kinds marked safeSell, and benches with something in them, ask through the dialog first; the
    // rest is sold at once.
    if (item->ItemRes->safeSell || !item->BenchContents().empty()) return Window().sellDialog->Show(*item);
    Window().SellItem();
    UndoBtn->DOFade(0, 1, false);
}

void InfoPanel::OnSpeedUpClick() {
    UpdateHeader();  // the price falls with every second
    const Shared<GridItem> item = Window().SelectedItem();
    // The refresh may have taken the button away, when the wait ended in the meantime, so this is
    // checked after it.
    if (!item || !SpeedUpBtn->Object().IsActive()) return;
    if (GameRegister::Get<PlayerProfile>().Credits() < creditPrice_)
        return GameRegister::Get<BoardShop>().ShowNotEnough(AssetKind::CREDITS);
    GameRegister::Get<MergeHintController>().Reset();
    if (item->isBubble) {
        Sounds::Get().Play("BubbleDisappearSuccess");
        GameRegister::Get<BubbleService>().RedeemForCredits(item);
    } else {
        Sounds::Get().Play("EnergyDrop");
        const Ref<SlotCell> slot = Window().SelectedSlot();
        // A locked item is freed, an unlocked one has its wait cut short; the price is passed
        // along for the latter alone.
        if (item->isLocked) {
            GameRegister::Get<BoardController>().UnlockAt(slot->Ix());
        } else {
            GameRegister::Get<BoardController>().SpeedUpWithCredits(slot->Ix(), creditPrice_);
            slot->ItemCell()->AnimateBoost();
            slot->ItemCell()->AnimateTimer();
        }
    }
    Hud::Get().UpdateAllParameters(true, true, true);
    UpdateHeader();
}

void InfoPanel::OnAdsClick() {
    const Shared<GridItem> item = Window().SelectedItem();
    if (!item || !Window().IsActive()) return;
    Window().SellPendingItem();
    GameRegister::Get<MergeHintController>().Reset();
    if (item->isBubble) return GameRegister::Get<BubbleService>().StartAdRedeem(item);
    // By the time the ad is over the item may have moved or gone. So the uid is kept instead of
    // the slot, and without a slot there is nothing to animate.
    const auto onSuccess = [uid = item->uid] {
        const Ref<SlotCell> slot = Window().FindSlot(uid);
        if (!slot) return;
        slot->ItemCell()->AnimateBoost();
        slot->ItemCell()->AnimateTimer();
    };
    GameRegister::Get<BoardController>().SpeedUpByAd(Window().SelectedSlot()->Ix(), {this, onSuccess});
}

void InfoPanel::OnUnlockClick() {
    const Shared<GridItem> item = Window().SelectedItem();
    if (!item) return;
    Sounds::Get().Play("Click");
    RechargeService& recharge = GameRegister::Get<RechargeService>();
    // If no unlock is running, this item starts one. If it is the one being unlocked, the tap
    // explains that; if another is, the warning appears at the slot of that one.
    if (!recharge.IsUnlockRunning()) {
        Sounds::Get().Play("EnergyDrop");
        recharge.StartUnlock(item->uid);
        GameRegister::Get<MergeHintController>().Reset();
        UpdateHeader();
    } else if (recharge.IsUnlocking(item->uid)) {
        OnTooltipClick();
    } else {
        const Shared<GridItem> other = recharge.GetUnlockingItem();
        const Ref<SlotCell> slot = other ? Window().FindSlot(other->uid) : nullptr;
        if (slot) Window().ShowWarning("ChestIsOpening", slot->Ix());
    }
}

void InfoPanel::OnInfoClick() {
    Sounds::Get().Play("Click");
    if (const Shared<GridItem> item = Window().SelectedItem()) Hud::Get().ShowMergeOrRewardsBox(item->ItemRes);
}

// --- The long explanation ---

void InfoPanel::OnTooltipClick() {
    Sounds::Get().Play("Click");
    // The routine of an earlier opening would otherwise close the new tooltip too soon.
    tooltipRoutine_.Stop();
    if (Tooltip->Object().IsActive()) {
        Tooltip->StopAnimating();
        return Tooltip->OnHideClick();
    }
    const bool isSelling = Window().SellingItemUid() != -1;
    const Shared<GridItem> item = Window().SelectedItem();
    if (!isSelling && !item) return;
    SetTooltip(isSelling ? ItemTooltip{Say("UndoSellTooltipDescription"), nullptr} : ItemTooltip::For(*item));
    Tooltip->Show();
    tooltipRoutine_ = StartRoutine(HideTooltipLater());
}

Routine InfoPanel::HideTooltipLater() {
    co_await Seconds(TooltipSeconds);
    Tooltip->OnHideClick();
}

void InfoPanel::SetTooltip(const ItemTooltip& tooltip) {
    const std::string text = Replace(tooltip.text, "\\n", "<br>");
    TooltipText->SetText(text);
    const Vector2 size = TooltipText->PreferredSize({820, 1000});
    BoosterHint->Object().SetActive(bool(tooltip.picture));
    BoosterHint->SetBooster(tooltip.picture);
    // Padding is added, the width is held between 650 and 900, and a picture adds 140 to the
    // height: a text of 600 by 200 with a picture gives 705 by 420, and one 820 wide gives 900,
    // not 925.
    TooltipRT->SetSizeDelta(
        {std::min(900.0f, std::max(650.0f, size.x + 105)), size.y + 80 + (tooltip.picture ? 140.0f : 0.0f)});
}

}  // namespace hearth
