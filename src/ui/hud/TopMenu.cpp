/*
 * Keeps the numbers of the bar in step with the player's balance and runs the flights that bring
 * gains to it. PlaceOf ties a kind of currency to its counter, label, icon and present balance,
 * and the refreshes and flights go through it. A counter may be held or have amounts on their way,
 * so the label shows what the counter answers, not the balance itself. DropCurrency registers a
 * flight with SetOut, landings report their shares through Land, and End closes it. Energy is also
 * refreshed from OnFrame and by the countdown of EnergyRegenService.
 */
#include "ui/hud/TopMenu.h"

#include "board/rules/BoardScreen.h"
#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "core/Wait.h"
#include "core/time/DurationFormatter.h"
#include "data/model/PlayerProfile.h"
#include "data/model/ServerClock.h"
#include "data/resources/AssetKinds.h"
#include "economy/rules/BuffService.h"
#include "economy/rules/EnergyService.h"
#include "engine/animation/Animator.h"
#include "engine/content/ComponentType.h"
#include "engine/draw/Screen.h"
#include "engine/scene/TransformTweens.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/Text.h"
#include "ui/helpers/UiUtils.h"
#include "ui/hud/BuffFlight.h"
#include "ui/hud/CurrencyFlight.h"
#include "ui/hud/Hud.h"

namespace hearth {

HEARTHFOLD_COMPONENT(TopMenu);

namespace {

constexpr int FramesBetweenRefreshes = 30;
// Anchored heights: the informer moves 100 units down, from -32 to -132.
constexpr float InformerStart = -32, InformerEnd = -132;
// Shared by the twitch and by the wait in Press, so that both last equally long.
constexpr double PressSeconds = 0.15;

const PlayerProfile& Profile() {
    return GameRegister::Get<PlayerProfile>();
}

// Those of a sale that can still be taken back are the player's already.
int Stars() {
    // With 100 stars in the profile and a pending sale of 20, the bar works with a balance of 120.
    return Profile().Stars() + GameRegister::Get<BoardScreen>().PendingSalePrice();
}

}  // namespace

void TopMenu::OnFirstActive() {
    EnergyRegenService& energy = GameRegister::Get<EnergyRegenService>();
    // Both events lead to the same handler, so the timer and the energy panel change together.
    energy.OnEnergyRestored.Add(this, &TopMenu::OnEnergyCountdown);
    energy.OnRestoreCountdown.Add(this, &TopMenu::OnEnergyCountdown);
}

TopMenu& TopMenu::Get() {
    // Dereferenced without a test: the HUD must have its bar before anybody calls this.
    return *Hud::Get().topMenu;
}

void TopMenu::Init() {
    UpdateAllParameters(true, true, true);
    spendEnergyInformer->Object().SetActive(false);
    restoreTimerText->Object().SetActive(false);
}

void TopMenu::OnFrame() {
    // The counter starts at 30, so the first frame refreshes at once; after the reset to 0 it is
    // every 30th frame.
    if (++frameCounter_ < FramesBetweenRefreshes) return;
    frameCounter_ = 0;
    UpdateAllParameters(false, false, true);
}

// --- Counters ---

void TopMenu::UpdateAllParameters(bool withStars, bool withCredits, bool withEnergy) {
    if (withStars) ShowCounter(AssetKind::STARS);
    if (withCredits) ShowCounter(AssetKind::CREDITS);
    if (withEnergy) UpdateEnergyPanel();
    UpdateUserLevelPanel();
}

// The references stay good as long as the menu lives, but the balance is a snapshot, so callbacks
// that run later ask for a new Place. Any kind other than stars and credits ends up at energy;
// callers with an arbitrary kind must check hasCounter first.
TopMenu::Place TopMenu::PlaceOf(AssetKind kind) {
    if (kind == AssetKind::STARS) return {starsCounter_, *stars, *starsIcon, Stars()};
    if (kind == AssetKind::CREDITS) return {creditsCounter_, *credits, *creditsIcon, Profile().Credits()};
    return {energyCounter_, *currentEnergyText, *energyIconTransform, Profile().Energy()};
}

void TopMenu::ShowCounter(AssetKind kind) {
    const Place place = PlaceOf(kind);
    // The counter is told the balance first, and then decides what may be seen of it.
    place.counter.Refresh(place.balance);
    place.label.SetText(std::to_string(place.counter.Shown()));
}

void TopMenu::UpdateEnergyPanel() {
    ShowCounter(AssetKind::ENERGY);
    // While energy is held, the glow, the timer and the choice of text stay as they are too, not
    // just the number.
    if (energyCounter_.IsHeld()) return;
    const Maybe<BuffStateStructure> buff = GameRegister::Get<BuffService>().GetActiveBuff(BuffKind::SuspendEnergyUse);
    const bool isInfinite = buff.has_value();
    boostedEnergyGlow->SetActive(isInfinite);
    // It counts down to the next one, or to the end of the time in which energy isn't used up.
    restoreTimerText->Object().SetActive(isInfinite || Profile().Energy() < GameSettings::EnergyRestoreLimit);
    if (buff) {
        // The buff stores the moment it ends, so the time left is counted from the server's clock.
        const std::int64_t remaining = buff->expired - GameRegister::Get<ServerClock>().Now();
        restoreTimerText->SetText(DurationFormatter::FormatClock(remaining));
    }
    // Just one of the two texts is drawn: the number, or the sign for energy without end.
    currentEnergyText->SetEnabled(!isInfinite);
    infiniteEnergyText->SetEnabled(isInfinite);
}

void TopMenu::OnEnergyCountdown(std::int64_t seconds) {
    // The text is set before the panel is refreshed: with an active buff and a counter that isn't
    // held, the refresh replaces it with the buff's own time left.
    restoreTimerText->SetText(DurationFormatter::FormatClock(seconds));
    UpdateEnergyPanel();
}

void TopMenu::Expect(const std::vector<GenericAwardStructure>& awards) {
    for (const GenericAwardStructure& award : awards) {
        // Without this check an award of a kind that has no counter would be reserved on energy,
        // where PlaceOf sends the rest.
        if (!InfoOf(award.assetKind).hasCounter) continue;
        PlaceOf(award.assetKind).counter.Reserve(award.count);
        ShowCounter(award.assetKind);
    }
}

void TopMenu::ResumeUpdateStars() {
    // The counter is released before the refresh, so that the refresh already works with a counter
    // that is let go.
    starsCounter_.Release();
    UpdateAllParameters(true, false, false);
}
void TopMenu::ResumeUpdateCredits() {
    creditsCounter_.Release();
    UpdateAllParameters(false, true, false);
}
void TopMenu::ResumeUpdateEnergy() {
    energyCounter_.Release();
    UpdateAllParameters(false, false, true);
}
void TopMenu::ResumeAll() {
    ResumeUpdateStars();
    ResumeUpdateCredits();
    ResumeUpdateEnergy();
}

void TopMenu::OnSaleUndone() {
    // The flights are forgotten before the refresh, so the stars shown no longer take them into
    // account.
    starsCounter_.ForgetFlights();
    UpdateAllParameters(true, false, false);
}

void TopMenu::ShowSpendEnergyInformer(Action onDone) {
    RectTransform& informer = *spendEnergyInformer;
    informer.Object().SetActive(true);
    // Only the height is reset, so each fall begins at the top and the layout's horizontal place
    // is kept.
    informer.SetAnchoredPosition({informer.AnchoredPosition().x, InformerStart});
    AnchoredMoveYTo(informer, InformerEnd, 0.5)
        .OnComplete({this,
                     [this, onDone] {
                         // Hidden before the caller is told, so onDone may show the informer again
                         // without its being switched off afterwards.
                         spendEnergyInformer->Object().SetActive(false);
                         onDone.CallIfAlive();
                     }})
        .Start();
}

// The button is kept by reference until the wait is over, so it must live at least that long. All
// three counters are blocked at once, and the action is dropped if the button can't be tapped by
// then.
void TopMenu::Press(Button& button, Action then) {
    const auto setInteractable = [this](bool isInteractable) {
        for (const Ref<Button>& counter : {energyBtn, starsBtn, creditsBtn}) counter->SetInteractable(isInteractable);
    };
    setInteractable(false);
    PunchScale(button.GetTransform(), {0.15f, 0.15f, 0.15f}, PressSeconds, 5, 0.5f).Start();
    Sounds::Get().Play("Click");
    // Not at the end of the punch: somebody else may stop that, and the buttons would sleep for ever. What another tap
    // has brought over the button meanwhile stays alone.
    Wait::ForSeconds(PressSeconds, {this, [setInteractable, then, &button] {
                                        setInteractable(true);
                                        if (Pointers::Get().CanTap(button.Object())) then.CallIfAlive();
                                    }});
}

// --- Flights ---

void TopMenu::DropCurrency(AssetKind kind, Vector3 start, int amount, Action onFinish) {
    CurrencyFlight::PlayDropSound(kind);
    // Experience has no counter here: LevelPanel flies it and takes over onFinish.
    if (kind == AssetKind::EXPERIENCE) {
        Sounds::Get().Play("EnergyDrop");
        FlyExperience(start, amount, std::move(onFinish));
        return;
    }
    // For other kinds without a counter it ends here, after the drop sound, and onFinish isn't
    // called.
    if (!InfoOf(kind).hasCounter) return;
    const Place counter = PlaceOf(kind);
    // The amount is registered before the label is refreshed and the pictures start, so the
    // counter knows of the flight from the beginning.
    const auto flight = counter.counter.SetOut(amount, counter.balance);
    ShowCounter(kind);
    CurrencyFlight{
        .kind = kind,
        .start = start,
        .amount = amount,
        .target = [this, kind] { return PlaceOf(kind).icon.Position(); },
        .onLanded = {this,
                     [this, kind, flight](int share) {
                         // The balance may have changed since the start, so it is read anew at
                         // each landing.
                         const Place place = PlaceOf(kind);
                         place.counter.Land(*flight, share, place.balance);
                         ShowCounter(kind);
                         UiUtils::Punch(place.label.GetTransform());
                         UiUtils::Punch(place.icon);
                     }},
        .onFinish = {this,
                     [this, kind, flight, onFinish] {
                         const Place place = PlaceOf(kind);
                         // The flight is closed and the label refreshed before onFinish, so a
                         // caller that starts the next flight finds this one settled.
                         place.counter.End(flight, place.balance);
                         ShowCounter(kind);
                         onFinish.CallIfAlive();
                     }},
    }
        .Start();
}

void TopMenu::DropAward(const GenericAwardStructure& award, Vector3 start, Action onFinish) {
    if (award.assetKind == AssetKind::ACTIVATE_BUFF)
        BuffFlight::Start(award, start, std::move(onFinish));
    else
        DropCurrency(award.assetKind, start, award.count, std::move(onFinish));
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

void TopMenu::DropMissing(AssetKind kind, Vector2 start, Action onFinish) {
    const Place place = PlaceOf(kind);
    // The missing amount is worked out before DropCurrency registers the flight, since that
    // changes what the counter has coming.
    DropCurrency(kind, start, place.counter.Missing(place.balance), std::move(onFinish));
}
void TopMenu::TweenStars(Vector2 start, Action onFinish) {
    DropMissing(AssetKind::STARS, start, std::move(onFinish));
}
void TopMenu::TweenCredits(Vector2 start, Action onFinish) {
    DropMissing(AssetKind::CREDITS, start, std::move(onFinish));
}
void TopMenu::TweenEnergy(Vector2 start, Action onFinish) {
    DropMissing(AssetKind::ENERGY, start, std::move(onFinish));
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

// Builds the chain from its end: each step captures the one made before it as what follows. With
// stars and energy asked for, energy is made first with nothing after it, then stars with energy
// after it, so stars fly first. With all three the order is stars, credits, energy.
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
    if (!next) return next;
    // The counters are suspended when the returned action is called, not when it is built.
    return {this, [=, this] {
                // Those that come later wait for their turn.
                if (withStars) SuspendUpdateStars();
                if (withCredits) SuspendUpdateCredits();
                if (withEnergy) SuspendUpdateEnergy();
                next();
            }};
}

}  // namespace hearth
