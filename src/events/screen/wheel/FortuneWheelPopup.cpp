/*
 * Runs the wheel's window from opening to showing the prize. Show picks the free or the paid look;
 * a click leads to Spin, which sets the disc turning and sends the purchase. The answer comes back
 * to OnSpinPaid, which lets the disc settle and then calls ShowResult, or to OnSpinFailed, which
 * closes the window. Two flags, spinUnderWay_ and collecting_, keep the player from leaving while
 * a prize is being settled or collected.
 */
#include "events/screen/wheel/FortuneWheelPopup.h"

#include "core/GameRegister.h"
#include "core/LocalizedText.h"
#include "data/model/PlayerProfile.h"
#include "data/resources/ResourceManager.h"
#include "economy/rules/CatalogService.h"
#include "economy/rules/PaymentController.h"
#include "engine/base/Log.h"
#include "engine/content/ComponentType.h"
#include "engine/record/Enum.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "events/rules/WheelPayments.h"
#include "events/screen/wheel/FortuneWheel.h"
#include "events/screen/wheel/FortuneWheelReward.h"
#include "net/NetworkMonitor.h"
#include "notices/PurchaseErrorMessages.h"
#include "notices/ShopScreens.h"
#include "services/rules/ads/AdvertisingBehaviour.h"
#include "ui/hud/TopMenu.h"

namespace hearth {

HEARTHFOLD_COMPONENT(FortuneWheelPopup);

namespace {

// Four things must hold: a payment by video exists, it has rested, a video is ready and the
// profile allows this placement. The payment is tested first, so that IsRested isn't asked about a
// missing one.
bool IsVideoOffered() {
    const WheelPayments::Payment payment = WheelPayments::For(AssetKind::ADVERTISING);
    return payment && WheelPayments::IsRested(payment) &&
           GameRegister::Get<AdvertisingBehaviour>().IsRewardedVideoAvailable() &&
           GameRegister::Get<PlayerProfile>().IsAdPlacementEnabled(AdPlacementKind::FortuneWheelAds, "");
}

bool IsTurnFree() {
    const WheelPayments::Payment free = WheelPayments::For(AssetKind::FREE);
    return free && WheelPayments::IsRested(free);
}

}  // namespace

// --- Opening and closing ---

void FortuneWheelPopup::DrawAhead() {
    // InitWheel would set up anew a disc that the player is looking at.
    if (IsActiveAndEnabled()) return;
    fortuneWheel->InitWheel(IsTurnFree());  // each look has a large ring of its own
    PopupWindow::DrawAhead();
}

void FortuneWheelPopup::Show(Action onClosed) {
    if (IsAnimating()) return;
    // Both checks come before any member is touched, so a refused Show leaves onClosed_ and the
    // flags as they were.
    if (WheelPayments::All().empty()) return LogError("PaymentType FORTUNE_WHEEL not found");
    if (GameRegister::Get<ResourceManager>().WheelSectors().empty())
        return LogError("fortuneWheelResources in ResourceManager is null");
    onClosed_ = std::move(onClosed);
    collecting_ = spinUnderWay_ = false;
    ConfigureView(IsTurnFree(), IsVideoOffered());
    TopMenu::Get().ResumeAll();
    Open();
}

// Undoes whatever the last turn left: ShowResult hid the disc and showed the prize, and collecting
// locked its button. A free look offers the free button alone, even if a video is ready; otherwise
// crystals are offered, and the video beside them when it is available.
void FortuneWheelPopup::ConfigureView(bool isFreeLook, bool areAdsAvailable) {
    fortuneWheel->Object().SetActive(true);
    fortuneWheel->InitWheel(isFreeLook);
    title->Object().SetActive(isFreeLook);
    titleBonus->Object().SetActive(!isFreeLook);
    const int times = GameRegister::Get<ResourceManager>().WheelRewardMultiplier;
    titleBonus->SetText(LocalizedText::Localize(times > 1 ? "DailyBonusHelp2" : "WheelAgain", std::to_string(times)));
    creditsText->SetText(
        std::to_string(PaymentController::GetPrice(WheelPayments::For(AssetKind::CREDITS), AssetKind::CREDITS)));
    freeBtn->Object().SetActive(isFreeLook);
    creditsBtn->Object().SetActive(!isFreeLook);
    adsBtn->Object().SetActive(!isFreeLook && areAdsAvailable);
    reward->SetActive(false);
    collectBtn->Object().SetActive(false);
    collectBtn->SetInteractable(true);
    for (const Ref<FortuneWheelReward>& slot : rewards) slot->Clear();
}

// spinUnderWay_ is set only when the answer arrives, so the window can still be closed while the
// purchase is on its way. OnSpinPaid deals with that case.
void FortuneWheelPopup::OnCancel() {
    if (!spinUnderWay_ && !collecting_) Close(onClosed_);
}

void FortuneWheelPopup::CloseAndReopen() {
    // Show is handed to Close instead of being called next, because it returns at once while the
    // window is animating. It also asks afresh whether a free turn or a video is to be had.
    Close({this, [this] { Show(); }});
}

// An answer that is still on its way finds the window closed.
void FortuneWheelPopup::OnDisabled() {
    fortuneWheel->OnFail();
    TopMenu::Get().ResumeAll();
    PopupWindow::OnDisabled();
}

// --- A turn ---

void FortuneWheelPopup::HideSpinButtons() {
    for (const Ref<Button>& button : {freeBtn, creditsBtn, adsBtn}) button->Object().SetActive(false);
}

void FortuneWheelPopup::OnClickFree() {
    Sounds::Get().Play("Click");
    Spin(AssetKind::FREE);
}

void FortuneWheelPopup::OnClickCredits() {
    Sounds::Get().Play("Click");
    constexpr AssetKind Price = AssetKind::CREDITS;
    // Affording it is checked before the disc moves. If crystals are short, this window closes
    // first and the notice comes as its closing action.
    if (GameRegister::Get<PaymentController>().CanAfford(WheelPayments::For(Price), Price)) return Spin(Price);
    Close([] { GameRegister::Get<PaymentController>().ShowNotEnough(Price); });
}

void FortuneWheelPopup::OnClickAds() {
    Sounds::Get().Play("Click");
    GameRegister::Get<AdvertisingBehaviour>().ShowRewardedVideo(
        AdPlacementKind::FortuneWheelAds, {this, [this](bool isWatched) {
                                               if (isWatched)
                                                   Spin(AssetKind::ADVERTISING, AdPlacementKind::FortuneWheelAds);
                                           }});
}

// A missing payment or an unreachable server ends here, before the buttons vanish or the disc
// moves, so there is nothing to undo.
void FortuneWheelPopup::Spin(AssetKind kind, AdPlacementKind placement) {
    const WheelPayments::Payment payment = WheelPayments::For(kind);
    if (!payment) {
        LogWarning("Resource wheel.advertising with price " + std::string(EnumName(kind)) + " not found");
        if (kind == AssetKind::CREDITS) OnCancel();
        return;
    }
    // A video that was watched counts as soon as the server can be reached again.
    if (kind != AssetKind::ADVERTISING && !GameRegister::Get<NetworkMonitor>().IsServerReachable()) {
        LogWarning("Server not reachable");
        return PurchaseErrorMessages::ShowInternetRequired();
    }
    // The buttons go before the purchase is sent, so that a second click can't pay for another
    // turn while the first is unanswered.
    HideSpinButtons();
    fortuneWheel->StartTurn();
    GameRegister::Get<PaymentController>().PurchaseResource({.resource = payment,
                                                             .priceKind = kind,
                                                             .placement = placement,
                                                             .amount = PaymentController::GetPrice(payment, kind),
                                                             .showsAwards = true,
                                                             .onSuccess = {this, &FortuneWheelPopup::OnSpinPaid},
                                                             .onError = {this, &FortuneWheelPopup::OnSpinFailed}});
}

void FortuneWheelPopup::OnSpinPaid(const PurchaseResponse& result) {
    // The turn is paid even though the window is gone, so the awards are shown elsewhere instead
    // of being dropped.
    if (!IsActiveAndEnabled()) return GameRegister::Get<ShopScreens>().ShowBought(result.awards);
    spinUnderWay_ = true;
    // Needed again: if the window was closed and shown anew before the answer came, ConfigureView
    // has brought the buttons back.
    HideSpinButtons();
    // ShowResult runs before the flag is cleared, so OnCancel stays blocked until the prize is on
    // show.
    fortuneWheel->Turn(result, {this, [this] { spinUnderWay_ = false; }}, {this, &FortuneWheelPopup::ShowResult});
}

void FortuneWheelPopup::OnSpinFailed(ServerResultCode code) {
    PurchaseErrorMessages::ShowError(code);
    GameRegister::Get<CatalogService>().RequestCatalog();  // the free turn may be used up all the same
    Close();
}

void FortuneWheelPopup::ShowResult(const PurchaseResponse& result) {
    if (result.awards.empty()) LogWarning("Awards is empty");
    std::vector<GenericAwardStructure> awards = result.awards;
    std::erase_if(awards, [](const GenericAwardStructure& award) { return award.count <= 0; });
    // Each entry pairs a key with the number of times it was won, and that number goes to the slot
    // as its multiplier.
    const auto won = GetCountAwards(KeysOf(awards));
    for (const Ref<FortuneWheelReward>& slot : rewards) slot->Clear();
    // One entry fills the first slot, three fill the first three, so the scene must supply at
    // least three slots: at() throws otherwise. With any other number the slots stay cleared, but
    // the collect button still appears, so the player can go on.
    if (won.size() == 1 || won.size() == 3)
        for (std::size_t i = 0; i < won.size(); ++i) rewards.at(i)->Init(won[i].first, won[i].second);
    fortuneWheel->Object().SetActive(false);
    HideSpinButtons();
    reward->SetActive(true);
    collectBtn->Object().SetActive(true);
    Sounds::Get().Play(won.size() > 1 ? "NewLevel" : "RouletteItemAppear");
}

}  // namespace hearth
