#include "ui/hud/TopMenu.h"

#include "board/screen/MergeMenu.h"
#include "board/screen/tasks/TasksPanel.h"
#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "core/Wait.h"
#include "core/time/DurationFormatter.h"
#include "data/model/CurrentBoardContext.h"
#include "data/model/PlayerProfile.h"
#include "data/model/ServerClock.h"
#include "economy/rules/BuffService.h"
#include "economy/rules/EnergyService.h"
#include "economy/screen/bank/BankMenu.h"
#include "engine/animation/Animator.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/content/ComponentType.h"
#include "engine/draw/Screen.h"
#include "engine/scene/TransformTweens.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "quests/screen/level/LevelUpBox.h"
#include "ui/connection/ConnectionStatusPresenter.h"
#include "ui/helpers/UiUtils.h"
#include "ui/hub/AppMenu.h"
#include "ui/hud/CurrencyFlight.h"
#include "ui/popups/InformationPopup.h"
#include "ui/popups/Windows.h"

namespace hearth {

HEARTHFOLD_COMPONENT(TopMenu);

namespace {

constexpr int FramesBetweenRefreshes = 30;
constexpr float InformerStart = -32, InformerEnd = -132;
constexpr double PressSeconds = 0.15;

const PlayerProfile& Profile() {
    return GameRegister::Get<PlayerProfile>();
}

// What it gives is still on its way to the counters.
bool IsOrderHandedIn() {
    const Ref<MergeMenu> board = Windows::Find<MergeMenu>();
    return board && board->TasksPanel->IsTaskCompletion;
}

// The bank first closes, if it is open.
void AfterBank(Action then) {
    if (const auto bank = Windows::Find<BankMenu>())
        bank->Hide(std::move(then));
    else
        then();
}

int NumberOn(const Text& label) {
    return ParseInt(label.GetText()).value_or(0);
}

}  // namespace

void TopMenu::OnFirstActive() {
    EnergyRegenService& energy = GameRegister::Get<EnergyRegenService>();
    energy.OnEnergyRestored.Add(this, &TopMenu::OnEnergyCountdown);
    energy.OnRestoreCountdown.Add(this, &TopMenu::OnEnergyCountdown);
}

void TopMenu::Init() {
    UpdateAllParameters(true, true, true);
    BindButtons();
    spendEnergyInformer->Object().SetActive(false);
    restoreTimerText->Object().SetActive(false);
}

void TopMenu::OnFrame() {
    if (++frameCounter_ < FramesBetweenRefreshes) return;
    frameCounter_ = 0;
    UpdateAllParameters(false, false, true);
}

// Counters.

void TopMenu::UpdateAllParameters(bool withStars, bool withCredits, bool withEnergy) {
    if (withStars && !starsSuspended_) stars->SetText(std::to_string(Profile().Stars()));
    if (withCredits && !creditsSuspended_) credits->SetText(std::to_string(Profile().Credits()));
    if (withEnergy) UpdateEnergyPanel();
    UpdateUserLevelPanel();
}

void TopMenu::UpdateEnergyPanel() {
    if (energySuspended_) return;
    const Maybe<BuffStateStructure> buff = GameRegister::Get<BuffService>().GetActiveBuff(BuffKind::SuspendEnergyUse);
    const bool isInfinite = buff.has_value();
    boostedEnergyGlow->SetActive(isInfinite);
    // It counts down to the next one, or to the end of the time in which energy isn't used up.
    restoreTimerText->Object().SetActive(isInfinite || Profile().Energy() < GameSettings::EnergyRestoreLimit);
    if (buff) {
        const std::int64_t remaining = buff->expired - GameRegister::Get<ServerClock>().Now();
        restoreTimerText->SetText(DurationFormatter::FormatClock(remaining));
    }
    currentEnergyText->SetEnabled(!isInfinite);
    infiniteEnergyText->SetEnabled(isInfinite);
    if (lastShownEnergy_ == Profile().Energy()) return;
    lastShownEnergy_ = Profile().Energy();
    currentEnergyText->SetText(std::to_string(lastShownEnergy_));
}

void TopMenu::OnEnergyCountdown(std::int64_t seconds) {
    restoreTimerText->SetText(DurationFormatter::FormatClock(seconds));
    UpdateEnergyPanel();
}

void TopMenu::ResumeUpdateStars() {
    starsSuspended_ = false;
    UpdateAllParameters(true, false, false);
}
void TopMenu::ResumeUpdateCredits() {
    creditsSuspended_ = false;
    UpdateAllParameters(false, true, false);
}
void TopMenu::ResumeUpdateEnergy() {
    energySuspended_ = false;
    UpdateAllParameters(false, false, true);
}
void TopMenu::ResumeAll() {
    ResumeUpdateStars();
    ResumeUpdateCredits();
    ResumeUpdateEnergy();
}

void TopMenu::ShowSpendEnergyInformer(Action onDone) {
    RectTransform& informer = *spendEnergyInformer;
    informer.Object().SetActive(true);
    informer.SetAnchoredPosition({informer.AnchoredPosition().x, InformerStart});
    AnchoredMoveYTo(informer, InformerEnd, 0.5)
        .OnComplete({this,
                     [this, onDone] {
                         spendEnergyInformer->Object().SetActive(false);
                         onDone.CallIfAlive();
                     }})
        .Start();
}

// Buttons.

void TopMenu::BindButtons() {
    for (const Ref<Button>& button : {energyBtn, starsBtn, creditsBtn, levelUpButton}) button->Clicked.Clear();
    energyBtn->Clicked.Add(this, &TopMenu::OnEnergyClick);
    if (GameSettings::IsVisibleMeta) starsBtn->Clicked.Add(this, &TopMenu::OnStarsClick);
    creditsBtn->Clicked.Add(this, &TopMenu::OnCreditsClick);
    levelUpButton->Clicked.Add(this, &TopMenu::OnLevelUpClick);
}

void TopMenu::Press(Button& button, Action then) {
    const auto setInteractable = [this](bool isInteractable) {
        for (const Ref<Button>& counter : {energyBtn, starsBtn, creditsBtn}) counter->SetInteractable(isInteractable);
    };
    setInteractable(false);
    PunchScale(button.GetTransform(), {0.15f, 0.15f, 0.15f}, PressSeconds, 5, 0.5f).Start();
    Sounds::Get().Play("Click");
    // Not at the end of the punch: somebody else may stop that, and the buttons would sleep for ever.
    Wait::ForSeconds(PressSeconds, {this, [setInteractable, then] {
                                        setInteractable(true);
                                        then.CallIfAlive();
                                    }});
}

void TopMenu::OnLevelUpClick() {
    Press(*levelUpButton, [] {
        AfterBank([] {
            if (const auto box = Windows::Find<LevelUpBox>()) box->Show();
        });
    });
}

void TopMenu::OnEnergyClick() {
    Press(*energyBtn, [] {
        GameRegister::Get<ConnectionStatusPresenter>().RunIfOnline(
            [] { AfterBank([] { NotYet("the window that sells energy"); }); });
    });
}

void TopMenu::OnStarsClick() {
    if (IsOrderHandedIn()) return;
    Press(*starsBtn, {this, [] {
                          if (const auto info = Windows::Find<InformationPopup>("StarInfo")) info->Show();
                      }});
}

void TopMenu::OnCreditsClick() {
    if (IsOrderHandedIn()) return;
    Press(*creditsBtn, {this, [this] {
                            GameRegister::Get<ConnectionStatusPresenter>().RunIfOnline({this, &TopMenu::OpenBank});
                        }});
}

void TopMenu::OpenBank() {
    const auto bank = Windows::Find<BankMenu>();
    if (!bank) return;
    bank->Show(GetOnHideCallback(), [] {
        if (const auto board = Windows::Find<MergeMenu>(); Windows::IsOpen(board))
            board->InstantHide();
        else
            GameRegister::Get<AppMenu>().ShowHome(false);
    });
    bank->ScrollToTop();
}

Action TopMenu::GetOnHideCallback() const {
    const auto board = Windows::Find<MergeMenu>();
    if (!Windows::IsOpen(board)) return [] { GameRegister::Get<AppMenu>().ShowHome(true); };
    return [board, id = GameRegister::Get<CurrentBoardContext>().BoardId] {
        if (board) board->Show(id, PopupAnimationKind::DownUpBounce);
    };
}

// Flights.

TopMenu::Counter TopMenu::CounterOf(AssetKind kind) const {
    if (kind == AssetKind::CREDITS) return {credits, creditsIcon};
    if (kind == AssetKind::STARS) return {stars, starsIcon};
    return {currentEnergyText, energyIconTransform};
}

void TopMenu::DropCurrency(AssetKind kind, Vector3 start, int amount, Action onFinish) {
    CurrencyFlight::PlayDropSound(kind);
    if (kind == AssetKind::EXPERIENCE) {
        Sounds::Get().Play("EnergyDrop");
        FlyExperience(start, amount, std::move(onFinish));
        return;
    }
    if (kind != AssetKind::CREDITS && kind != AssetKind::STARS && kind != AssetKind::ENERGY) return;
    starsSuspended_ = creditsSuspended_ = energySuspended_ = true;
    CurrencyFlight{
        .kind = kind,
        .start = start,
        .amount = amount,
        .target = [this, kind] { return CounterOf(kind).icon->Position(); },
        .onLanded = {this, [this, kind](int share) { Land(kind, share); }},
        // The labels stay as they are: a pending sale shows stars that the player doesn't have yet.
        .onFinish = {this,
                     [this, onFinish] {
                         starsSuspended_ = creditsSuspended_ = energySuspended_ = false;
                         onFinish.CallIfAlive();
                     }},
    }
        .Start();
}

void TopMenu::Land(AssetKind kind, int share) {
    const Counter counter = CounterOf(kind);
    counter.label->SetText(std::to_string(NumberOn(*counter.label) + share));
    // Flights that overlap may leave a number that the player doesn't have; the next refresh writes it anew.
    if (kind == AssetKind::ENERGY) lastShownEnergy_ = -1;
    UiUtils::Punch(counter.label->GetTransform());
    UiUtils::Punch(*counter.icon);
}

void TopMenu::SeparateFlyCurrency(AssetKind kind, Vector3 start, std::function<Vector3()> targetPosition, int amount,
                                  Ref<Transform> punchTarget, Ref<Text> label, Callback<void(int)> onIcon,
                                  Action onFinish) {
    CurrencyFlight::PlayDropSound(kind);
    if (kind == AssetKind::EXPERIENCE) Sounds::Get().Play("EnergyDrop");
    CurrencyFlight{
        .kind = kind,
        .start = start,
        .amount = amount,
        .target = std::move(targetPosition),
        .onLanded =
            [punchTarget, label, onIcon](int share) {
                onIcon.CallIfAlive(share);
                if (label) UiUtils::Punch(label->GetTransform());
                if (punchTarget) UiUtils::Punch(*punchTarget);
            },
        .onFinish = std::move(onFinish),
    }
        .Start();
}

void TopMenu::FlyCurrency(SceneObject& moved, Vector3 start, Vector3 end, double duration, Action onArrive) {
    CurrencyFlight::FlyCurrency(moved, start, end, duration, std::move(onArrive));
}

void TopMenu::DropMissing(AssetKind kind, Vector2 start, int playerHas, Action onFinish) {
    DropCurrency(kind, start, playerHas - NumberOn(*CounterOf(kind).label), std::move(onFinish));
}
void TopMenu::TweenStars(Vector2 start, Action onFinish) {
    DropMissing(AssetKind::STARS, start, Profile().Stars(), std::move(onFinish));
}
void TopMenu::TweenCredits(Vector2 start, Action onFinish) {
    DropMissing(AssetKind::CREDITS, start, Profile().Credits(), std::move(onFinish));
}
void TopMenu::TweenEnergy(Vector2 start, Action onFinish) {
    DropMissing(AssetKind::ENERGY, start, Profile().Energy(), std::move(onFinish));
}
void TopMenu::TweenStarsFromCenter(Action onFinish) {
    TweenStars(Screen::Get().Size() * 0.5f, std::move(onFinish));
}
void TopMenu::TweenCrystalsFromCenter(Action onFinish) {
    TweenCredits(Screen::Get().Size() * 0.5f, std::move(onFinish));
}
void TopMenu::TweenEnergyFromCenter(Action onFinish) {
    TweenEnergy(Screen::Get().Size() * 0.5f, std::move(onFinish));
}

Action TopMenu::GetTweensFromCenter(bool withCredits, bool withStars, bool withEnergy) {
    Action next;
    const auto before = [&](bool isAsked, void (TopMenu::*fly)(Action), const char* sound) {
        if (!isAsked) return;
        next = {this, [this, fly, sound, then = next] {
                    (this->*fly)(then);
                    Sounds::Get().Play(sound);
                }};
    };
    before(withEnergy, &TopMenu::TweenEnergyFromCenter, "EnergyDrop");
    before(withCredits, &TopMenu::TweenCrystalsFromCenter, "CreditsDrop");
    before(withStars, &TopMenu::TweenStarsFromCenter, "CoinsDrop");
    return next;
}

}  // namespace hearth
