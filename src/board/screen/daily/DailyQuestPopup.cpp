/*
 * Shows today's tasks and, once open, collects what is complete in a chain of steps. CollectNext
 * claims one finished task, lets its row play, moves the main bar and runs again; when no row is
 * left it tries the main task, whose reward ends with closing the window. isBusy_ marks that
 * something is under way, and a Hide meanwhile only sets isLeaving_. The counters of the top menu
 * are suspended while it collects, so a way out of the chain has to lead to SetCollecting(false).
 */
#include "board/screen/daily/DailyQuestPopup.h"

#include <algorithm>

#include "board/rules/daily/DailyQuestService.h"
#include "board/screen/daily/DailyQuestItem.h"
#include "core/GameRegister.h"
#include "core/time/DurationFormatter.h"
#include "data/model/ServerClock.h"
#include "economy/rules/PaymentController.h"
#include "engine/base/Text.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/TransformTweens.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/GraphicTweens.h"
#include "engine/ui/Text.h"
#include "notices/LoadingOverlay.h"
#include "notices/MessageBoxService.h"
#include "notices/ShopScreens.h"
#include "protocol/message/ShopMessages.h"
#include "ui/hud/TopMenu.h"
#include "ui/widgets/RewardPresentation.h"

namespace hearth {

HEARTHFOLD_COMPONENT(DailyQuestPopup);

namespace {

DailyQuestService& Daily() {
    return GameRegister::Get<DailyQuestService>();
}

}  // namespace

// --- Opening and closing ---

void DailyQuestPopup::Show() {
    if (isBusy_ || IsActiveAndEnabled()) return;
    // A second tap must not ask again while the tasks are being brought up to date. The failure
    // callback has to clear this, or the window could not be opened any more.
    isBusy_ = true;
    Daily().EnsureActual({this, &DailyQuestPopup::OpenNow}, {this, [this] { isBusy_ = false; }});
}

void DailyQuestPopup::OpenNow() {
    isBusy_ = false;
    // With less than Reserve left, or without tasks, nothing opens. isBusy_ is false by now, so a
    // later tap can try again.
    if (Daily().TimeLeft() < DailyQuestService::Reserve || Daily().Tasks().empty()) return;
    claimed_.clear();
    isLeaving_ = false;
    Tweens::Get().Stop(starIcon->GetTransform());
    starIcon->GetTransform().SetLocalScale(1);
    starGroup->SetAlpha(1);
    Fill();
    // Busy already during the opening: a Hide that comes now is remembered and carried out when
    // CollectNext finds nothing more to take.
    isBusy_ = true;
    Open({this, &DailyQuestPopup::CollectNext});
    UpdateTimer();
}

void DailyQuestPopup::Hide() {
    if (isBusy_)
        isLeaving_ = true;
    else
        Close();
}

void DailyQuestPopup::OnEnabled() {
    PopupWindow::OnEnabled();
    Daily().Ticked.AddOnce(this, &DailyQuestPopup::UpdateTimer);
}

void DailyQuestPopup::OnDisabled() {
    Daily().Ticked.Remove(this, &DailyQuestPopup::UpdateTimer);
    // A chain still running ends here: with isBusy_ false, PlayAndThen drops the next step, and
    // SetCollecting lets the counters go on.
    isBusy_ = false;
    SetCollecting(false);
    PopupWindow::OnDisabled();
}

void DailyQuestPopup::UpdateTimer() {
    // The countdown reaches zero while Reserve is still left. If Reserve were 60, 100 left would
    // show as 40.
    const std::int64_t left = Daily().TimeLeft(), shown = std::max<std::int64_t>(left - DailyQuestService::Reserve, 0);
    timerText->SetText(DurationFormatter::FormatCountdown(shown));
    // An idle window closes as soon as the time left falls to Reserve. A busy one may use up the
    // reserve to finish, until less than 1 is left.
    if (left >= 1 && (left > DailyQuestService::Reserve || isBusy_)) return;
    // Cleared before Hide, which would otherwise only note the wish to leave.
    isBusy_ = false;
    StopRoutines();
    SetCollecting(false);
    Hide();
}

void DailyQuestPopup::Fill() {
    tooltips_.Clear();
    std::size_t row = 0;
    // row grows only for tasks that are shown, so the rows fill without gaps and the loop below
    // hides the rest.
    for (const DailyQuestTask& task : Daily().Tasks())
        if (task.IsDaily() && task.progress && row < items.size()) items[row++]->Init(task, tooltips_);
    for (std::size_t i = 0; i < items.size(); ++i) items[i]->Object().SetActive(i < row);
    SetMainProgress(0);
    if (const DailyQuestTask* const main = Daily().Find(ProductType::DailyQuest_Main)) {
        int count = 0;
        for (const GenericAwardStructure& award : main->awards) count += award.count;
        mainReward->SetText(std::to_string(count));
        if (!main->awards.empty()) starIcon->SetSprite(RewardPresentation::GetIcon(main->awards.front()));
    }
}

void DailyQuestPopup::SetMainProgress(double seconds) {
    const auto [total, done] = Daily().CountTasks(true);
    // The text waits for the bar: with 3 of 4 done and a maxWidth of 200, the bar goes to 150 and
    // only then the text says 3/4. No tasks at all give a full bar, which avoids a division by
    // zero.
    WidthTo(*mainProgressRect, total == 0 ? maxWidth : maxWidth * done / total, seconds)
        .OnComplete({this, [=, this] { mainProgressText->SetText(Format("{0}/{1}", done, total)); }})
        .Start();
}

// --- Taking what is ready ---

// Meanwhile the counters stand still, so that they change when the pictures arrive.
void DailyQuestPopup::SetCollecting(bool isCollecting) {
    // Acts only on a change, so callers may repeat a call without suspending or resuming the
    // counters twice.
    if (std::exchange(isCollecting_, isCollecting) == isCollecting) return;
    for (const Ref<DailyQuestItem>& item : items) item->EnableTooltip(!isCollecting);
    TopMenu& counters = TopMenu::Get();
    if (!isCollecting) return counters.ResumeAll();
    counters.SuspendUpdateCredits();
    counters.SuspendUpdateEnergy();
    counters.SuspendUpdateStars();
}

void DailyQuestPopup::CollectNext() {
    isBusy_ = true;
    SetCollecting(true);
    const std::int64_t now = GameRegister::Get<ServerClock>().Now();
    const auto isReady = [&](const DailyQuestTask& task) {
        return task.expiryTime > now && !task.IsClaimed() && !claimed_.contains(task.purchaseKey);
    };
    const std::vector<DailyQuestTask>& tasks = Daily().Tasks();
    const auto next = std::ranges::find_if(
        tasks, [&](const DailyQuestTask& task) { return task.IsDaily() && task.IsComplete() && isReady(task); });
    // A row is known by the product type that Init gave it. Without a finished task this is the
    // end of items too, and the main task is tried.
    const auto row = next == tasks.end() ? items.end()
                                         : std::ranges::find(items, next->productType,
                                                             [](const auto& item) { return item->ProductType(); });
    // Each step starts the next from its callback: the answer, the row, the main bar, then
    // CollectNext again. With two finished tasks it runs three times, and the third run finds no
    // row.
    if (row != items.end())
        return Claim(*next, [this, item = *row](const PurchaseResponse&) {
            PlayAndThen(item->StartAnimation(),
                        {this, [this] { PlayAndThen(AdvanceMain(), {this, &DailyQuestPopup::CollectNext}); }});
        });

    const DailyQuestTask* const main = Daily().Find(ProductType::DailyQuest_Main);
    const auto [total, done] = Daily().CountTasks(false);
    // The count decides here, not IsComplete: at 4 of 5 nothing is claimed, and the window stays
    // open unless a Hide is waiting.
    if (main && done == total && isReady(*main))
        return Claim(*main, [this](const PurchaseResponse& response) {
            int count = 0;
            for (const GenericAwardStructure& award : response.awards) count += award.count;
            // The awards fly as one: the kind comes from the first and the count from all, so 20
            // and 30 make 50. An empty answer becomes stars with a count of 0.
            GenericAwardStructure all = response.awards.empty() ? GenericAwardStructure{.assetKind = AssetKind::STARS}
                                                                : response.awards.front();
            all.count = count;
            PlayAndThen(GiveMainReward(all), {this, [this] {
                                                  isBusy_ = false;
                                                  Hide();
                                              }});
        });
    isBusy_ = false;
    SetCollecting(false);
    if (isLeaving_) Hide();
}

// Nothing follows once the window is left, or the day is over.
void DailyQuestPopup::PlayAndThen(Routine animation, Action next) {
    StartRoutine(std::move(animation), {this, [this, next] {
                                            if (isBusy_ && IsActiveAndEnabled()) next();
                                        }});
}

void DailyQuestPopup::Claim(const DailyQuestTask& task, Callback<void(const PurchaseResponse&)> onSuccess) {
    // Noted before the request goes out and not taken back on failure. OpenNow clears the set, so
    // the next opening can try again.
    claimed_.insert(task.purchaseKey);
    GameRegister::Get<LoadingOverlay>().ShowFaded(0, 1);
    const auto onGiven = [=, this](const PurchaseResponse& response) {
        // When the window was closed before the answer came, there is no row to fly from, so the
        // awards are shown on a screen of their own.
        if (IsActiveAndEnabled()) return onSuccess(response);
        GameRegister::Get<ShopScreens>().ShowAtOnce(response.awards);
    };
    GameRegister::Get<PaymentController>().ReceiveFree(task.purchaseKey, {this, onGiven},
                                                       {this, &DailyQuestPopup::ClaimFailed});
}

// One failure ends the whole chain, and the remaining tasks are not tried until the window is
// opened again.
void DailyQuestPopup::ClaimFailed(ServerResultCode code) {
    GameRegister::Get<LoadingOverlay>().Hide();
    SetCollecting(false);
    GameRegister::Get<MessageBoxService>().ShowServerProblem(code);
    isBusy_ = false;
    Hide();
}

Routine DailyQuestPopup::AdvanceMain() {
    // The wait below is as long as the bar moves, so that the next claim doesn't start before it
    // arrives.
    SetMainProgress(0.5);
    co_await Seconds(0.5);
}

Routine DailyQuestPopup::GiveMainReward(GenericAwardStructure award) {
    SetMainProgress(0.5);
    co_await Seconds(0.5);
    PunchScale(starIcon->GetTransform(), {0.3f, 0.3f, 0.3f}, 0.4, 3, 1).Start();
    // The counters go on when the picture lands, for which this routine doesn't wait. Should the
    // window close sooner, OnDisabled releases them.
    const Action onArrived = {this, [this] { SetCollecting(false); }};
    if (award.assetKind == AssetKind::ITEM)
        DailyQuestItem::FlyToBoard(*starIcon, onArrived);
    else
        TopMenu::Get().DropAward(award, starIcon->GetTransform().Position(), onArrived);
    co_await Seconds(0.3);
    FadeTo(*starGroup, 0, 0.25).Start();
    co_await Seconds(0.2);
}

}  // namespace hearth
