/*
 * Connects the running events with their buttons, cells and windows. Init sets the listeners and
 * then refreshes the events, after which Update redraws the times at each refresh. The window of
 * the event without a board has a path of its own: TryShowBoardLessPopup holds back taps for a
 * moment, then ShowBoardLessPopupNow shows it or lines it up in the popup queue. `opening_` is set
 * during that moment and keeps a second attempt from starting.
 */
#include "events/screen/EventWays.h"

#include "board/screen/BoardItemAnimator.h"
#include "board/screen/MergeMenu.h"
#include "board/screen/tasks/TasksPanel.h"
#include "core/GameRegister.h"
#include "core/LocalizedText.h"
#include "core/Wait.h"
#include "core/time/DurationFormatter.h"
#include "data/model/CurrentBoardContext.h"
#include "data/model/ServerClock.h"
#include "economy/rules/PaymentController.h"
#include "economy/rules/PopupQueue.h"
#include "events/rules/GameEventService.h"
#include "events/screen/ToggleBoardCell.h"
#include "events/screen/pass/BattlePassPopup.h"
#include "events/screen/race/BoardLessEventPopup.h"
#include "notices/PopupMessage.h"
#include "notices/ShopScreens.h"
#include "quests/rules/QuestManager.h"
#include "story/tutorial/screen/EventTutorialLauncher.h"
#include "ui/helpers/EventPictures.h"
#include "ui/hud/Hud.h"
#include "ui/popups/Windows.h"
#include "ui/widgets/CommonCell.h"
#include "ui/widgets/NotificationLabel.h"

namespace hearth {

namespace {

constexpr double MomentBeforeWindow = 1;  // for the player to see where the game went

GameEventService& Events() {
    return GameRegister::Get<GameEventService>();
}
Ref<BoardLessEventPopup> Race() {
    return Windows::Find<BoardLessEventPopup>();
}

std::string TimeLeft(const GameBoardParams& board) {
    return DurationFormatter::FormatShort(board.finish - GameRegister::Get<ServerClock>().Now());
}

void ShowOnButton(const Ref<CommonCell>& button, const Shared<GameBoardParams>& board, const std::string& time) {
    button->Object().SetActive(bool(board));
    button->Label->SetText(time);
}

// The player is on the board of an event that is over, or in a window that took its place, and hears why that goes.
void LeaveEndedBoard() {
    const CurrentBoardContext& current = GameRegister::Get<CurrentBoardContext>();
    if (current.IsMainBoard() || Events().IsActive(current.BoardId)) return;
    // The pass is looked at first; while it is open, the board window isn't hidden in this call.
    if (const auto pass = Windows::Find<BattlePassPopup>(); Windows::IsOpen(pass))
        pass->HideCore();
    else if (const auto board = Windows::Find<MergeMenu>(); Windows::IsOpen(board))
        board->Hide();
    else
        return;
    // Reached only when a window was told to close. Update comes by every second, and without the
    // return above the player would hear this wherever he is.
    GameRegister::Get<PopupMessage>().Show(LocalizedText::Localize("EventEnded"));
}

}  // namespace

void EventWays::Init() {
    Hud::Get().eventBtn->SetListener([] {
        // Asked at the tap and not when the button is drawn, as the event may have ended in
        // between.
        if (const auto board = Events().GetActiveEventBoard(GameBoardType::Generic))
            MergeMenu::Get().Show(board->boardId, PopupAnimationKind::DownUpBounce);
    });
    MergeMenu& window = MergeMenu::Get();
    for (const Ref<CommonCell>& way : {Hud::Get().boardLessEventBtn, window.TasksPanel->boardLessEventCell})
        way->SetListener([] { Race()->Show(); });

    // Init runs again at each log-in, which is why the listeners are added with AddOnce.
    Events().Changed.AddOnce(this, &EventWays::OpenPassPaidEarlier);
    Events().Refreshed.AddOnce(this, &EventWays::Update);
    window.OnExitClick.AddOnce(this, &EventWays::OnMergeMenuExit);
    GameRegister::Get<BoardItemAnimator>().EventPointsArrived.AddOnce(this, &EventWays::UpdateBoardLessNotification);
    GameRegister::Get<QuestManager>().OnQuestProgressChanged.AddOnce(this, &EventWays::OnQuestEvent);
    // Has to come after the listeners are added; otherwise the buttons would keep their old state
    // until the next refresh.
    Events().RefreshEvents();
}

void EventWays::Update() {
    const Shared<GameBoardParams> fair = Events().GetActiveEventBoard(GameBoardType::Generic),
                                  race = Events().GetActiveEventBoard(GameBoardType::BoardLess);
    // Without an event the text is empty, which also clears the cells below.
    const std::string fairTime = fair ? TimeLeft(*fair) : "", raceTime = race ? TimeLeft(*race) : "";
    const TasksPanel& strip = *MergeMenu::Get().TasksPanel;

    ShowOnButton(Hud::Get().eventBtn, fair, fairTime);
    if (fair) {
        Hud::Get().eventBtn->Icon->SetSprite(EventPictures::Points(*fair));
        // Asked at every refresh while the event runs, not just when it begins.
        GameRegister::Get<EventTutorialLauncher>().Launch(fair->boardId);
    }
    strip.toggleBoardCell.As<ToggleBoardCell>()->SetTime(DurationFormatter::OnTwoLines(fairTime));
    LeaveEndedBoard();

    ShowOnButton(Hud::Get().boardLessEventBtn, race, raceTime);
    strip.boardLessEventCell->Label->SetText(DurationFormatter::OnTwoLines(raceTime));
    UpdateBoardLessNotification();
    if (race)
        Race()->SetTimer(raceTime);
    else
        Race()->Hide();
}

void EventWays::UpdateBoardLessNotification() {
    // Also called when points arrive, so the badge needn't wait for the next refresh. Only levels
    // already reached can light it.
    const Shared<GameBoardParams> board = Events().GetActiveEventBoard(GameBoardType::BoardLess);
    NotificationLabel& badge = *MergeMenu::Get().TasksPanel->boardLessEventNotification;
    if (board && Events().FindUnclaimedRewardLevel(*board, true))
        badge.SetMessageOnRedBubble("!");
    else
        badge.SetActive(false);
}

// Its own event was over by then.
void EventWays::OpenPassPaidEarlier() {
    // Changed is raised for ends as well as for beginnings, so it has to be asked whether such an
    // event runs now. The replay waits until no shop screen is busy.
    if (Events().HasActiveEvent(GameBoardType::Generic))
        Wait::While([] { return GameRegister::Get<ShopScreens>().IsBusy(); },
                    [] { GameRegister::Get<PaymentController>().ReplayRefused(); });
}

// --- The window that opens by itself ---

void EventWays::ShowBoardLessPopupOrNext() {
    // Called on a turn of the queue. When nothing is going to be shown, the turn is passed on
    // here, or the windows behind it would wait in vain.
    if (!TryShowBoardLessPopup()) GameRegister::Get<PopupQueue>().ScheduleNext();
}

void EventWays::OnQuestEvent(const Shared<QuestResource>&, QuestEvent event) {
    // The result doesn't matter here, because no turn of the queue has to be passed on.
    if (event == QuestEvent::NarrativeSequenceFinished) TryShowBoardLessPopup();
}

bool EventWays::TryShowBoardLessPopup() {
    const Shared<GameBoardParams> board = Events().GetActiveEventBoard(GameBoardType::BoardLess);
    // True means only that the wait has begun; whether the window really opens is decided at its
    // end.
    if (opening_ || !board || !Events().FindUnclaimedRewardLevel(*board, true)) return false;
    opening_ = Hud::Get().EnableScreener();
    Wait::ForSeconds(MomentBeforeWindow, [this] { ShowBoardLessPopupNow(); });
    return true;
}

void EventWays::ShowBoardLessPopupNow() {
    // Let go before anything else, so taps work again whichever way it goes on, and a queued
    // attempt isn't refused because of this one.
    opening_ = nullptr;
    PopupQueue& queue = GameRegister::Get<PopupQueue>();
    if (GameRegister::Get<ShopScreens>().IsBusy()) {
        // Another window was quicker, such as that of a gift marathon which begins. This one comes after it.
        queue.Enqueue([this] { ShowBoardLessPopupOrNext(); });
        // The queued call starts from the beginning, so it checks again whether there is still an
        // event and an award.
        return queue.ScheduleNext();
    }
    Race()->Show();
    Race()->IsTriggerNext = true;
    // A window that didn't open can't pass the turn on when it closes, so it is done here.
    if (!Windows::IsOpen(Race())) queue.ScheduleNext();  // the event has ended meanwhile
}

}  // namespace hearth
