/*
 * Sells the pass of the current board for money or for video views, and shows the outcome. Refresh
 * sets the buttons from the board it is given, while the tap handlers look the board up again,
 * since it may have changed in between. Both ways end in ShowPurchaseDialog, which swaps the
 * buttons once its window is shown and hands on `Activated` for when it closes. Apart from this, a
 * routine started with each enabling lets the label alternate between words and price.
 */
#include "events/screen/pass/BattlePassActivation.h"

#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "core/LocalizedText.h"
#include "data/model/CurrentBoardContext.h"
#include "data/model/GameBoardParams.h"
#include "data/model/PlayerProfile.h"
#include "data/resources/ResourceManager.h"
#include "economy/rules/BuyAfterVideo.h"
#include "economy/rules/PaymentController.h"
#include "economy/screen/StorePrices.h"
#include "engine/base/Text.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/TransformTweens.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/GraphicTweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "events/screen/pass/BattlePassDialogs.h"
#include "notices/PurchaseErrorMessages.h"
#include "ui/hud/OnlineCheck.h"
#include "ui/popups/Windows.h"

namespace hearth {

HEARTHFOLD_COMPONENT(BattlePassActivation);

namespace {

Shared<const PaymentResource> Payment(std::string_view key) {
    return GameRegister::Get<ResourceManager>().GetPayment(key);
}
Shared<const PaymentResource> ForMoney() {
    return Payment("hearthfold.battle.pass.activate.expensive.rewards.1");
}
Shared<const PaymentResource> ForViews() {
    return Payment("ads.battle.pass.activate.expensive.rewards.1");
}
Shared<GameBoardParams> Board() {
    return GameRegister::Get<CurrentBoardContext>().BoardParams();
}
int ViewsNeeded() {
    // The resource must exist. Refresh shows the button for videos, and asks for this number, only
    // when it does.
    return PaymentResource::ParseIntAfterColon(ForViews()->priceString);
}

}  // namespace

void BattlePassActivation::Refresh(const Shared<GameBoardParams>& board) {
    // Without a board both are false, which hides all the buttons. With one exactly one of them is
    // true.
    const bool isActive = board && board->hasBattlePass, isOffered = board && !isActive;
    activateBtn->SetActive(isOffered && ForMoney());
    activatedBtn->SetActive(isActive);
    // ShowDone starts from alpha 0, so a fade that was broken off could have left the mark faint.
    done->SetAlpha(1);
    done->Object().SetActive(isActive);
    activateByAdsBtn->SetActive(isOffered && GameSettings::IsBattlePassByViewAdsEnabled && ForViews());
    if (activateByAdsBtn->IsSelfActive()) RefreshActivationByAds();
}

// --- For money ---

void BattlePassActivation::OnActivate() {
    const Shared<GameBoardParams> board = Board();
    const auto product = ForMoney();
    if (board && board->hasBattlePass) return ShowPurchaseDialog();  // the answer to the last tap was lost
    if (!board || !product || !product->isActive || !OnlineCheck::IsOnline()) return;
    GameRegister::Get<PaymentController>().BuyForMoney(
        {.resource = product,
         .boardId = board->boardId,
         .onSuccess = {this, [this](const PurchaseResponse&) { ShowPurchaseDialog(); }},
         .onError = {this, &BattlePassActivation::OnPaymentError}},
        LocalizedText::Localize("BattlePassName"));
}

// --- By watching videos: each is a view, and so many views buy the pass ---

void BattlePassActivation::RefreshActivationByAds() {
    // With 3 views of 5 the button reads "3/5"; from 5 on it offers the activation instead.
    const int views = GameRegister::Get<PlayerProfile>().AdsViews(), needed = ViewsNeeded();
    activateByAdsText->SetText(views >= needed ? LocalizedText::Localize("BattlePassActivate")
                                               : Format("{0}/{1}", views, needed));
}

void BattlePassActivation::OnActivateByAds() {
    const Shared<GameBoardParams> board = Board();
    if (!board) return;
    if (board->hasBattlePass) return ShowPurchaseDialog();
    // One tap is one video. Reaching the number only changes the text, and it takes a further tap
    // to spend the views on the pass.
    if (GameRegister::Get<PlayerProfile>().AdsViews() < ViewsNeeded())
        return BuyAfterVideo(
            {.resource = Payment("ads.view.1"), .placement = AdPlacementKind::AdsViews, .boardId = board->boardId},
            {this, [this](bool) { RefreshActivationByAds(); }});
    const auto onDone = [this](bool isBought) {
        if (isBought) ShowPurchaseDialog();
    };
    GameRegister::Get<PaymentController>().BuyProduct(
        {.resource = ForViews(), .priceKind = AssetKind::ADS_VIEWS, .boardId = board->boardId}, {this, onDone});
}

// --- The end of both ---

void BattlePassActivation::ShowPurchaseDialog() {
    if (!IsActiveAndEnabled()) return;  // the player will see it with the next opening
    Sounds::Get().Play("Purchase");
    // Runs when the window has been shown, so the buttons don't change in the player's sight
    // before it.
    const auto showActive = [this] {
        activateBtn->SetActive(false);
        activateByAdsBtn->SetActive(false);
        activatedBtn->SetActive(true);
    };
    Windows::Find<BattlePassPurchasePopup>()->Show({this, showActive}, Activated);
}

Routine BattlePassActivation::ShowDone() {
    // Made transparent before it is switched on, or it would flash at full strength. The routine
    // ends together with the fade, so a caller can wait for it.
    done->SetAlpha(0);
    done->Object().SetActive(true);
    FadeTo(*done, 1, 0.5).Start();
    co_await Seconds(0.5);
}

void BattlePassActivation::OnPaymentError(ServerResultCode code) {
    if (const auto board = Board(); board && board->hasBattlePass) return ShowPurchaseDialog();  // from another device
    // The connection tells by itself when it is to blame.
    if (const std::string text = PurchaseErrorMessages::GetErrorText(code); !text.empty())
        Windows::Find<BattlePassFailPopup>()->Show(LocalizedText::Localize("BattlePassFailed"), text);
}

// --- The label of the button ---

void BattlePassActivation::OnEnabled() {
    StartRoutine(AnimateActivateLabel());
}

// What comes in slides from left to right, and pushes out what was there.
Routine BattlePassActivation::AnimateActivateLabel() {
    const auto product = ForMoney();
    const std::string words = LocalizedText::Localize("BattlePassActivate");
    // Without a product both texts are the same, and the label just slides without ever showing a
    // price.
    const std::string price = product ? StorePrices::TextOf(*product) : words;
    Transform &label = activateText->GetTransform(), &face = activateText->Object().Parent()->GetTransform();
    // A disabling in mid-slide may have left the label off centre. showsPrice_ outlives the
    // routine, so the label goes on with the text it had last.
    Tweens::Get().Stop(label);
    label.SetLocalPosition({});
    activateText->SetText(showsPrice_ ? price : words);
    co_await Seconds(2);
    // The loop ends once the label is no longer active; the next enabling starts a new one.
    while (activateText->IsActiveAndEnabled()) {
        const float width = activateText->Rect().Width();
        LocalMoveXTo(label, width, 0.5).Start();
        co_await Seconds(0.5);
        // The text is swapped while the label stands a full width to the right, and it then comes
        // back from the same distance on the left.
        showsPrice_ = !showsPrice_;
        activateText->SetText(showsPrice_ ? price : words);
        label.SetLocalPosition({-width, 0});
        LocalMoveXTo(label, 0, 0.5).Start();
        // A little longer than the slide of 0.5 seconds, so the button is punched only after the
        // words have settled. With the waits of 0.5 and 2.85 a round takes 4 seconds.
        co_await Seconds(0.65);
        if (!showsPrice_) PunchScale(face, {0.3f, 0.3f, 0}, 0.4, 1, 1).Start();
        co_await Seconds(2.85);
    }
}

}  // namespace hearth
