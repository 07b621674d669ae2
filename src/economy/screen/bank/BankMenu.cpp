/*
 * Runs the bank window: its way in and out, its sections and their regular refresh. Show and
 * ShowOffer go through Open, or only rebuild a bank that is already open. Hide plays the exit, and
 * OnHidden tidies up after it. Open and Hide each stop both routines before starting their own, so
 * an entrance and an exit never run against each other. Waiting callbacks are taken out of their
 * fields before they are called, so none is called twice.
 */
#include "economy/screen/bank/BankMenu.h"

#include <algorithm>

#include "board/screen/MergeMenu.h"
#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "core/Wait.h"
#include "data/resources/ResourceManager.h"
#include "data/sync/ProgressSyncService.h"
#include "economy/rules/OfferService.h"
#include "economy/screen/bank/sections/OfferPanelsSection.h"
#include "engine/base/Clock.h"
#include "engine/content/ComponentType.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutController.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/ScrollView.h"
#include "ui/hud/TopMenu.h"
#include "ui/popups/BackActionRegistry.h"
#include "ui/popups/PopupAnimations.h"
#include "ui/popups/Windows.h"

namespace hearth {

HEARTHFOLD_COMPONENT(BankMenu);

namespace {

// A refresh that is due waits for a held tap, but no longer than LongestTap.
constexpr float RefreshInterval = 60, LongestTap = 5;  // seconds
constexpr float RoomAbove = 75;                        // of a section that was scrolled to

}  // namespace

void BankMenu::OnBuilt() {
    Windows::Add(*this);
}

void BankMenu::OnEnabled() {
    Pointers::Get().ForgiveHaste(Object());
    GameRegister::Get<BackActionRegistry>().Register({this, &BankMenu::HandleCloseClick});
    purchasesAllowed_ = true;
    untilRefresh_ = RefreshInterval;
    StartRoutine(TickSections());
}

void BankMenu::OnDisabled() {
    GameRegister::Get<BackActionRegistry>().Unregister({this, &BankMenu::HandleCloseClick});
    ShowNextPopup();
}

// --- The way in and out ---

bool BankMenu::IsOpen() const {
    // A bank on its way out counts as closed, so Show opens it again and a second press on close
    // does nothing.
    return IsActiveAndEnabled() && !hiding_.IsRunning();
}

void BankMenu::Show(Action onHide, Action onShown, std::vector<BankTab> tabs) {
    tabs_ = std::move(tabs);
    // The tabs are set by now, because Rebuild reads them. A bank that is open keeps the callbacks
    // it was opened with, and the ones passed here are dropped.
    if (IsOpen()) return Rebuild();
    onHide_ = std::move(onHide);
    onShown_ = std::move(onShown);
    OfferService& offers = GameRegister::Get<OfferService>();
    if (offers.HasOffers()) offers.ReportOfferView(offers.Offers().front().key, ProductReferer::Shop);
    Open();
}

void BankMenu::ShowOffer(const std::string& key) {
    if (key.empty()) return;
    OfferService& offers = GameRegister::Get<OfferService>();
    offers.ReportOfferView(key, ProductReferer::ShopFocused);
    // No tabs means all sections, so the offers can't be filtered out.
    tabs_.clear();
    if (IsOpen()) {
        Rebuild();
    } else {
        onHide_ = nullptr;
        // The content takes no taps during the entrance and for 0.3 seconds after it.
        onShown_ = {this,
                    [this] { Wait::ForSeconds(0.3, {this, [this] { contentCanvasGroup->SetBlocksPointer(true); }}); }};
        Open();
        // Has to follow Open, which switches the content's pointer blocking on.
        contentCanvasGroup->SetBlocksPointer(false);
    }
    content->Object().GetBelow<OfferPanelsSection>(true)->InstantScrollTo(key);
    offers.AddShownOffer(key);
    ScrollToTop();
}

void BankMenu::Open() {
    // Made at the first opening, while the header still rests in its place. The sections found now
    // are the ones animated at later openings too.
    if (!animator_) {
        std::vector<Ref<SceneObject>> sections;
        for (const Ref<BaseBankSection>& section : Sections()) sections.push_back(&section->Object());
        animator_.emplace(top, contentCanvasGroup, bg, std::move(sections));
    }
    hasBeenShowed_ = true;
    if (const auto board = Windows::Find<MergeMenu>()) board->UpdateBankBtnNotificationCounter();
    Rebuild();
    GameRegister::Get<ProgressSyncService>().SyncNow();
    TopMenu::Get().MoveLevelShine();
    topBarPlace->SetActive(true);
    PopupAnimations::BringToFront(Object());
    showing_.Stop();
    // An exit that went on would switch the window off after it had been opened again.
    hiding_.Stop();
    // The bank is staying after all, so those who waited for it to go aren't told.
    onHidden_.clear();
    SetAnimating(true);
    // Done while the window may still be off, so that it doesn't appear in the faded state of its
    // last exit.
    animator_->ResetView();
    contentCanvasGroup->SetBlocksPointer(true);
    Object().SetActive(true);
    TopMenu::Get().ReturnLevelShine();
    showing_ = StartRoutine(animator_->PlayShow({this, &BankMenu::OnShown}));
    Sounds::Get().Play("WindowOpen");
}

void BankMenu::OnShown() {
    SetAnimating(false);
    // Emptied first, so a callback that opens the bank anew can leave another one here without
    // losing it.
    std::exchange(onShown_, nullptr).CallIfAlive();
}

void BankMenu::HandleCloseClick() {
    if (!IsOpen()) return;
    Sounds::Get().Play("WindowClose");
    Hide();
}

void BankMenu::OnOfferwallClick() {
    Sounds::Get().Play("Click");
}

void BankMenu::Hide(Action onHidden, bool instantly) {
    if (!IsActiveAndEnabled()) return onHidden.CallIfAlive();
    // Calls during one exit add up: the animation starts over, and everyone who is still waiting
    // is told at its end.
    onHidden_.push_back(std::move(onHidden));
    showing_.Stop();
    hiding_.Stop();
    SetAnimating(true);
    Pointers::Get().ForgiveHaste(Object());
    TopMenu::Get().MoveLevelShine();
    hiding_ = StartRoutine(animator_->PlayHide({this, &BankMenu::OnHidden}, &Object(), instantly));
    // A bank that is closed before it has fully come never reports that it was shown.
    onShown_ = nullptr;
    const Action bringBack = std::exchange(onHide_, nullptr);
    // An instant exit forgets onHide_ without calling it.
    if (!instantly) bringBack.CallIfAlive();
    // What came back doesn't hear the back key yet: a second press was meant for the bank too.
    BackActionRegistry& back = GameRegister::Get<BackActionRegistry>();
    back.Unregister({this, &BankMenu::HandleCloseClick});
    back.Register({this, &BankMenu::HandleCloseClick});
}

void BankMenu::OnHidden() {
    SetAnimating(false);
    // Children left in topBarPlace are the sign that no other window has come back and taken them.
    // Only then is a board that exists but isn't open asked to switch.
    const bool hasNobodyComeBack = !topBarPlace->Children().empty();
    topBarPlace->SetActive(false);
    const auto board = Windows::Find<MergeMenu>();
    if (hasNobodyComeBack && board && !Windows::IsOpen(board)) board->TrySwitchToMeta();
    TopMenu::Get().ReturnLevelShine();
    // The list is moved out first, so a callback that calls Hide again can add to onHidden_
    // without disturbing this loop.
    for (const Action& done : std::exchange(onHidden_, {})) done.CallIfAlive();
}

// --- What it shows ---

std::vector<Ref<BaseBankSection>> BankMenu::Sections() const {
    return content->Object().GetAllBelow<BaseBankSection>(true);
}

void BankMenu::Refresh() {
    purchasesAllowed_ = true;
    if (IsActiveAndEnabled()) Rebuild();
}

void BankMenu::Rebuild() {
    // Until the resources are loaded the sections stay as they are.
    if (!GameRegister::Get<ResourceManager>().IsLoaded()) return;
    for (const Ref<BaseBankSection>& section : Sections())
        section->Refresh(tabs_.empty() || std::ranges::find(tabs_, section->tab) != tabs_.end());
    // The hint belongs to the full bank only, and only where at least one of the two kinds of ads
    // is on.
    disableAdsHint->SetActive(tabs_.empty() &&
                              (GameSettings::IsInterstitialEnabled || GameSettings::IsBannerAdsEnabled));
    for (const Ref<SceneObject>& row : {PaymentsMethodHintItem, OfferwallItem}) row->SetActive(false);
    RebuildLayout(content->Object());
}

void BankMenu::OnFrame() {
    untilRefresh_ -= static_cast<float>(Clock::Get().Step());
    // All cells are made anew, and a tap on one of them would be lost.
    const bool isTapped = untilRefresh_ > -LongestTap && Pointers::Get().IsInterfacePressed();
    if (untilRefresh_ > 0 || isTapped) return;
    untilRefresh_ = RefreshInterval;
    Refresh();
}

Routine BankMenu::TickSections() {
    while (true) {
        for (const Ref<BaseBankSection>& section : Sections())
            if (section->IsActiveAndEnabled()) section->UpdateEverySecond();
        co_await Seconds(1);
    }
}

void BankMenu::ScrollToTop() {
    scrollRect->SetVerticalPlace(1);
}

void BankMenu::ScrollToSection(const BaseBankSection& section) {
    if (IsActiveAndEnabled()) StartRoutine(ScrollTo(&section.Rect()));
}

// Its place is known when everything above it has been laid out.
Routine BankMenu::ScrollTo(Ref<RectTransform> section) {
    co_await NextFrame();
    co_await NextFrame();
    const float above = std::abs(section->LocalPosition().y) - section->Height() * section->Pivot().y - RoomAbove;
    const float room = content->Height() - scrollRect->Viewport().Height();
    // Place 1 is the top and 0 the bottom. With content of 2000 in a viewport of 1000, a section
    // of height 200 and pivot 0.5 at -600 gives 600 - 100 - 75 = 425 above it, so the place is
    // 0.575. The clamp catches the first section, where the result would pass 1; content that fits
    // has no room to scroll.
    if (room > 0) scrollRect->SetVerticalPlace(std::clamp(1 - above / room, 0.0f, 1.0f));
}

}  // namespace hearth
