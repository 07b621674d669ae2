/*
 * Shows what is in the piggy bank against its minimum and maximum, and sells it or leads to the
 * board. Show fills the window, shrinks four parts to nothing and hands AnimateIcons to Open to
 * bring them back. The buttons at the edges of the home, hidden in Show, return in OnDisabled,
 * whichever way the window goes away.
 */
#include "economy/screen/piggybank/PiggyBankPopup.h"

#include <algorithm>

#include "board/screen/MergeMenu.h"
#include "core/GameRegister.h"
#include "core/LocalizedText.h"
#include "core/Wait.h"
#include "economy/rules/PiggyBankController.h"
#include "economy/screen/StorePrices.h"
#include "economy/screen/bank/BankMenu.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/TransformTweens.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Text.h"
#include "ui/connection/ConnectionStatusPresenter.h"
#include "ui/helpers/UiUtils.h"
#include "ui/hud/Hud.h"
#include "ui/popups/Windows.h"

namespace hearth {

HEARTHFOLD_COMPONENT(PiggyBankPopup);

namespace {

constexpr float LeastBar = 64;

PiggyBankController& Bank() {
    return GameRegister::Get<PiggyBankController>();
}

HudVisibility& EdgesOfHome() {
    return Hud::Get().MainMenuButtonsController;
}

}  // namespace

// With a minimum of 100 and a maximum of 500, 99 is thin, 100 to 499 is half and 500 is full.
std::string_view PiggyBankPopup::PictureOf(int amount) {
    if (amount < Bank().Minimum()) return "piggy_bank_thin";
    return amount < Bank().Maximum() ? "piggy_bank_half" : "piggy_bank_full";
}

// With a maximum of 1000, a full width of 400 and a least of 64, an amount of 50 would give 20 and
// gets 64, 500 gives 200, and 1200 is cut to 400. least must not be above full, as std::clamp
// requires. A maximum of zero returns before the division.
float PiggyBankPopup::BarWidth(int amount, float full, float least) {
    const int maximum = Bank().Maximum();
    if (amount <= 0 || maximum <= 0) return 0;
    return std::clamp(full * static_cast<float>(amount) / static_cast<float>(maximum), least, full);
}

void PiggyBankPopup::Show() {
    if (!Bank().IsAvailable() || IsAnimating()) return;
    Fill();
    if (!Windows::IsOpen<MergeMenu>()) EdgesOfHome().SetVisible(false);
    for (const Ref<RectTransform>& part : {minIcon, maxIcon, cloud, takeButton}) {
        // A tween left from an earlier opening would go on scaling the part after it was set to
        // zero.
        Tweens::Get().Stop(*part);
        part->SetLocalScale(0);
    }
    Open({this, &PiggyBankPopup::AnimateIcons});
}

bool PiggyBankPopup::ShowIfFull() {
    const auto popup = Windows::Find<PiggyBankPopup>();
    // The news is asked for first, so it is taken even when the window is missing or already open.
    if (!Bank().TakeFullNews() || !popup || Windows::IsOpen(popup)) return false;
    popup->Show();
    return true;
}

void PiggyBankPopup::Fill() {
    const int minimum = Bank().Minimum(), maximum = Bank().Maximum(), current = Bank().CurrentAmount();
    minText->SetText(std::to_string(minimum));
    maxText->SetText(std::to_string(maximum));
    currentText->SetText(std::to_string(current));
    description->SetText(current < minimum ? LocalizedText::Localize("PiggyBankNotEnoughHint", std::to_string(minimum))
                         : current < maximum ? LocalizedText::Localize("PiggyBankEnoughHint")
                                             : LocalizedText::Localize("PiggyBankFullHint"));
    pig->SetSprite(PictureOf(current));
    const auto product = Bank().Product();
    // Below the minimum the button leads to the board, by the same test as in OnClick.
    takeText->SetText(current < minimum ? LocalizedText::Localize("StarInfoButton")
                      : product         ? StorePrices::TextOf(*product)
                                        : "-");
    UiUtils::SetWidth(progress, BarWidth(current, fullWidth, LeastBar));
    // The mark stands where the bar would end at the minimum: 200 of 1000 with a full width of 400
    // gives 80. Its least is 0, so that a low minimum isn't pushed to the right.
    minIcon->SetAnchoredPosition({BarWidth(minimum, fullWidth, 0), minIcon->AnchoredPosition().y});
}

void PiggyBankPopup::AnimateIcons() {
    ScaleTo(*minIcon, 1, 0.35).Start();
    ScaleTo(*maxIcon, 1, 0.35).Wait(0.35).Start();
    ScaleTo(*cloud, 1, 0.35).Wait(0.35).Start();
    // The last to come: it starts at 0.6 and ends at 1.0 seconds, while the two before it end at
    // 0.7.
    ScaleTo(*takeButton, 1, 0.4).Wait(0.6).Start();
}

void PiggyBankPopup::OnClick() {
    if (IsAnimating()) return;
    Sounds::Get().Play("Click");
    if (Bank().CurrentAmount() < Bank().Minimum())
        GoToBoard();
    else if (const auto product = Bank().Product())
        Windows::Find<BankMenu>()->buyProduct(product, LocalizedText::Localize("PiggyBank"));
    Hide();
}

void PiggyBankPopup::GoToBoard() {
    // The board is already there, so closing the window is enough.
    if (Windows::IsOpen<MergeMenu>()) return;
    Wait::ForSeconds(0.2, [] {
        GameRegister::Get<ConnectionStatusPresenter>().RunIfOnline([] { MergeMenu::Get().ShowMainBoard(); });
    });
}

void PiggyBankPopup::Hide() {
    Close();
}

void PiggyBankPopup::OnDisabled() {
    EdgesOfHome().SetVisible(true);  // also when the player has gone to the board meanwhile
    PopupWindow::OnDisabled();
    // Done here and not in Hide, so the next popup gets its turn however this one was closed.
    ShowNextPopup();
}

}  // namespace hearth
