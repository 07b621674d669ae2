/*
 * Carries a quest from the player's request to the arrival of the next ones. CompleteQuest asks
 * the server and notes the change that is to come; PlayCompletion then shows it, through
 * PlayScenes when there is a screenplay and through PlayChanges otherwise. While isHomeHeld_ is
 * set, InvalidateAll puts its work off, and both ways finish with EndChange, which lets go of the
 * home and catches up.
 */
#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "core/logging/MobileLogger.h"
#include "data/store/SceneStateTable.h"
#include "engine/base/Guard.h"
#include "engine/frame/Routine.h"
#include "quests/rules/QuestManager.h"
#include "quests/rules/QuestRequest.h"
#include "quests/rules/QuestScene.h"
#include "quests/rules/QuestWorldStateService.h"
#include "story/dialog/rules/DialogPresenter.h"
#include "story/dialog/rules/QuestStory.h"

// How a quest is completed: the server agrees, then the home shows it, then those come that it has unlocked.
namespace hearth {

namespace {

QuestScene& Home() {
    return GameRegister::Get<QuestScene>();
}

// It goes on when the home is switched off meanwhile.
void Start(Routine routine, Action onEnd) {
    Routines::Get().Start(Home().Host(), std::move(routine), {.onEnd = std::move(onEnd), .outlivesSwitchOff = true});
}

// Of those just unlocked one may introduce itself.
Shared<QuestResource> FindIntroduced(const std::vector<Shared<QuestResource>>& unlocked) {
    Shared<QuestResource> introduced;
    for (const auto& quest : unlocked) {
        // The first quest with a scene wins. Those after it are only logged, and their scenes are
        // not played here.
        if (!Home().HasScene(quest->appearScreenplayId))
            MobileLogger::Log("No appear screenplay needed");
        else if (introduced)
            MobileLogger::Warning(Format("Cannot launch two appear screenplays at once: already started one for quest "
                                         "{0}, so screenplay {1}",
                                         introduced->id, quest->appearScreenplayId),
                                  true);
        else
            introduced = quest;
    }
    return introduced;
}

}  // namespace

void QuestManager::CompleteQuest(const Quest& quest, Callback<void(bool)> onComplete) {
    const QuestRequest request{.quest = quest,
                               .canComplete = [=, this] { return CanComplete(*quest); },
                               .isCompleted = [=, this] { return IsCompleted(*quest); }};
    request.Send([=, this](bool isCompleted) {
        if (isCompleted) {
            // The home is held before anything is raised or called. A refresh set off by a
            // listener is then put off, and the new look can't appear ahead of its animation.
            changeToCome_ = quest->id;
            isHomeHeld_ = true;
            // GetMissedCompletion reads this id back, so a completion that was never shown can
            // still be found. DropChange sets it to 0 again.
            GameRegister::Get<SceneStateTable>().SetQuestToShow(quest->id);
            // OnProgressReverted compares this set with the profile's, and would otherwise take
            // this completion for a difference.
            knownCompleted_.insert(quest->id);
            RaiseCompletableQuestsChanged();
            GameRegister::Get<QuestWorldStateService>().OnQuestCompleted(*quest);
        }
        // A refusal is passed on as well, with nothing held or noted.
        onComplete(isCompleted);
    });
}

void QuestManager::PlayCompletion(const Quest& quest) {
    // Set here too, so that playing doesn't rely on CompleteQuest having held the home just
    // before.
    IsCompletingQuest = isHomeHeld_ = true;
    RaiseQuestEvent(quest, QuestEvent::QuestCompletedAndQuestBoxHide);
    Home().ShowShadowZone(quest->id, false);

    if (const int scene = QuestStory::GetCompleteScreenplayId(*quest);
        GameSettings::ScreenplaysEnabled && Home().HasScene(scene))
        return Start(PlayScenes(quest, scene), [=, this] { EndScenes(quest); });
    if (GameSettings::ScreenplaysEnabled)
        MobileLogger::Warning(
            Format("No completion screenplay for {0}, will use legacy completion mechanism", quest->id), true);
    // EndChange comes before ShowAllMarkers because its refresh spawns the markers.
    Start(PlayChanges(quest), [this] {
        IsCompletingQuest = false;
        Home().SetHudVisible(true);
        EndChange();
        Home().ShowAllMarkers();
    });
}

// Its marker goes, and everybody may know.
void QuestManager::Announce(const Quest& quest) {
    Home().DestroyMarkers(quest);
    QuestCompleted.Raise(quest);
    // The id is added after the event, so a listener of QuestCompleted that asks
    // IsCompletedThisRun doesn't find it yet.
    completedThisRun_.push_back(quest->id);
    RaiseCompletableQuestsChanged();
}

void QuestManager::DropChange() {
    // 0 stands for no change, here and in the table.
    changeToCome_ = 0;
    isHomeHeld_ = false;
    GameRegister::Get<SceneStateTable>().SetQuestToShow(0);
}

// A scene may end without having changed anything, or only a part of what the quest changes.
void QuestManager::EndChange() {
    // The order matters: with isHomeHeld_ still set, InvalidateAll would only put itself off
    // again. The exchange hands over a reset that was asked for meanwhile and clears the mark.
    DropChange();
    InvalidateAll(false, std::exchange(isResetDue_, false));
}

// --- As a scene ---

void QuestManager::BeginNarrative(const Quest& quest) {
    Home().HideAllMarkers();
    RaiseQuestEvent(quest, QuestEvent::NarrativeSequenceStarted);
}

void QuestManager::EndNarrative(const Quest& quest) {
    // Whatever fails here, the screen is the player's again.
    Guard([] { Home().EndScenes(); }, [&] { return "the end of the scene of quest " + std::to_string(quest->id); });
    RaiseQuestEvent(quest, QuestEvent::NarrativeSequenceFinished);
    Home().ShowAllMarkers();
}

// Gives true when the scene was started. With false, `onIntroduced` is never called and the caller
// has to go on by itself.
bool QuestManager::Introduce(const Quest& quest, Action onIntroduced) {
    if (hasIntroduced_ || !GameSettings::ScreenplaysEnabled || !quest->unlockedByDefault || !IsActive(*quest) ||
        !Home().HasScene(quest->appearScreenplayId))
        return false;
    // Set before the routine starts, so a second call while the scene plays is turned down.
    hasIntroduced_ = true;
    Start(PlayIntroduction(quest), [=, this] {
        EndNarrative(quest);
        onIntroduced();
    });
    return true;
}

// The quest is taken by value because a coroutine keeps its parameters across each co_await,
// whereas a reference might outlive what it refers to.
Routine QuestManager::PlayIntroduction(Quest quest) {
    // The hold lives in the coroutine's frame, and so lasts until the routine is over.
    const Holds::Hold running = questAnimationRunning.Take();
    BeginNarrative(quest);
    co_await Home().ShowHome();
    co_await Home().PlayScene(quest->appearScreenplayId, quest);
    co_await Home().FocusOn(quest->id);
}

Routine QuestManager::PlayScenes(Quest quest, int screenplayId) {
    Announce(quest);
    BeginNarrative(quest);
    co_await Home().PlayScene(screenplayId, quest);

    // Both results are shared with the callbacks of FinishQuest, which may come in a later frame
    // than this one.
    const auto areMarkersHere = std::make_shared<bool>(false);
    const auto introduced = std::make_shared<Quest>();
    Home().FinishQuest(
        quest, nullptr,
        [=] {
            MobileLogger::Log("No quests with appear screenplay needed");
            *areMarkersHere = true;
        },
        [=](const std::vector<Quest>& unlocked) {
            *introduced = FindIntroduced(unlocked);
            *areMarkersHere = true;
        });
    // Either callback sets the flag, with or without a quest to introduce. If neither came, the
    // routine would wait here and the home would stay held.
    co_await Until([=] { return *areMarkersHere; });
    if (const Quest next = *introduced) co_await Home().PlayScene(next->appearScreenplayId, next);
}

void QuestManager::EndScenes(const Quest& quest) {
    // A failure in the refresh must not keep EndNarrative from giving the screen back.
    Guard([this] { EndChange(); }, [&] { return "the change of quest " + std::to_string(quest->id); });
    EndNarrative(quest);
    IsCompletingQuest = false;
    if (GameSettings::LevelUpAuto) Home().OfferLevelUp();
}

// --- Without one ---

Routine QuestManager::PlayChanges(Quest quest) {
    // Input stays blocked until this routine ends, dialogue included.
    const Holds::Hold untouched = Home().BlockInput();
    const auto isOver = std::make_shared<bool>(false);
    // Kept as an action because it starts at different times: after the objects' animation when
    // the quest has objects, at once when it has none.
    const Action talk = [=, this] { ShowFinishDialog(quest, [=] { *isOver = true; }); };
    if (Home().GetObjectsReference(quest->id)) {
        Home().SetHudVisible(false);
        co_await Home().FocusOn(quest->id);
        Home().PlayChanges(quest->id, [=, this] {
            RaiseQuestEvent(quest, QuestEvent::SceneModified);
            talk();
        });
    } else {
        if (Home().IsHudVisible()) {
            Home().SetHudVisible(false);
            co_await Seconds(0.2);
        }
        talk();
    }
    // This doesn't wait for the animation or the dialogue. IsCompletingQuest ends here too, while
    // isHomeHeld_ stays set until EndChange.
    Announce(quest);
    IsCompletingQuest = false;
    co_await Until([=] { return *isOver; });
}

void QuestManager::ShowFinishDialog(const Quest& quest, const Action& onOver) {
    // Here `onOver` is called whether or not a quest was unlocked. It comes right after
    // ShowAppearDialog returns, not from that dialogue's closing callback.
    const auto bringNext = [=, this] {
        Home().FinishQuest(
            quest,
            [=, this](const Quest& unlocked) {
                ShowAppearDialog(unlocked);
                onOver();
            },
            onOver, nullptr);
    };
    const auto dialog = QuestStory::GetCompleteDialog(*quest);
    // Without a closing dialogue neither of its events is raised, and the next quest comes at
    // once.
    if (!dialog) return bringNext();
    RaiseQuestDialogEvent(quest, QuestEvent::FinishDialogStarted, dialog);
    GameRegister::Get<DialogPresenter>().Show(quest, dialog, [=, this](const Quest&) {
        RaiseQuestEvent(quest, QuestEvent::FinishDialogClosed);
        bringNext();
    });
}

void QuestManager::ShowAppearDialog(const Quest& quest) {
    const auto dialog = QuestStory::GetAppearDialog(*quest);
    if (!dialog) return;
    RaiseQuestDialogEvent(quest, QuestEvent::AppearDialogStarted, dialog);
    GameRegister::Get<DialogPresenter>().Show(
        quest, dialog, [=, this](const Quest&) { RaiseQuestEvent(quest, QuestEvent::AppearDialogClosed); });
}

}  // namespace hearth
