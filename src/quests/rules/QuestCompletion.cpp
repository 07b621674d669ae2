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
#include "story/screenplay/rules/IScreenplayContext.h"
#include "story/screenplay/rules/ScreenplayCharactersController.h"
#include "story/screenplay/rules/ScreenplayManager.h"
#include "story/screenplay/rules/ScreenplayParams.h"

// How a quest is completed: the server agrees, then the home shows it, then those come that it has unlocked.
namespace hearth {

namespace {

QuestScene& Home() {
    return GameRegister::Get<QuestScene>();
}
ScreenplayManager& Screenplays() {
    return GameRegister::Get<ScreenplayManager>();
}

bool IsPlaying(int screenplayId) {
    const Shared<Screenplay> current = Screenplays().CurrentScreenplay();
    return current && current->Id == screenplayId && !current->IsPlayed;
}

// It goes on when the home is switched off meanwhile.
void Start(Routine routine, Action onEnd) {
    Routines::Get().Start(Home().Host(), std::move(routine), {.onEnd = std::move(onEnd), .outlivesSwitchOff = true});
}

}  // namespace

void QuestManager::CompleteQuest(const Quest& quest, Callback<void(bool)> onComplete) {
    const QuestRequest request{.quest = quest,
                               .canComplete = [=, this] { return CanComplete(*quest); },
                               .isCompleted = [=, this] { return IsCompleted(*quest); }};
    request.Send([=, this](bool isCompleted) {
        if (isCompleted) {
            changeToCome_ = quest->id;
            isHomeHeld_ = true;
            GameRegister::Get<SceneStateTable>().SetQuestToShow(quest->id);
            knownCompleted_.insert(quest->id);
            RaiseCompletableQuestsChanged();
            GameRegister::Get<QuestWorldStateService>().OnQuestCompleted(*quest);
        }
        onComplete(isCompleted);
    });
}

void QuestManager::PlayCompletion(const Quest& quest) {
    IsCompletingQuest = isHomeHeld_ = true;
    RaiseQuestEvent(quest, QuestEvent::QuestCompletedAndQuestBoxHide);
    Home().ShowShadowZone(quest->id, false);

    const Shared<Screenplay> screenplay =
        GameSettings::ScreenplaysEnabled ? ScreenplayParams::GetCompleteScreenplay(*quest) : nullptr;
    if (screenplay) {
        const auto scenes = std::make_shared<Scenes>();
        Start(PlayScreenplays(quest, screenplay->Id, scenes), [=, this] { EndScreenplays(quest, *scenes); });
        return;
    }
    if (GameSettings::ScreenplaysEnabled)
        MobileLogger::Warning(
            Format("No completion screenplay for {0}, will use legacy completion mechanism", quest->id), true);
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
    completedThisRun_.push_back(quest->id);
    RaiseCompletableQuestsChanged();
}

// A scene may end without having changed anything, or only a part of what the quest changes.
void QuestManager::EndChange() {
    changeToCome_ = 0;
    isHomeHeld_ = false;
    GameRegister::Get<SceneStateTable>().SetQuestToShow(0);
    InvalidateAll(false, std::exchange(isResetDue_, false));
}

// --- As a scene ---

void QuestManager::BeginNarrative(const Quest& quest) {
    Home().HideAllMarkers();
    RaiseQuestEvent(quest, QuestEvent::NarrativeSequenceStarted);
}

void QuestManager::EndNarrative(const Quest& quest, const Scenes& scenes) {
    // Whatever fails here, the screen is the player's again.
    Guard(
        [&] {
            for (const std::shared_ptr<IScreenplayContext>& scene : scenes)
                if (scene) scene->CharactersController().Restore(*scene);
        },
        [&] { return "the end of the scene of quest " + std::to_string(quest->id); });
    RaiseQuestEvent(quest, QuestEvent::NarrativeSequenceFinished);
    Home().ShowAllMarkers();
}

bool QuestManager::Introduce(const Quest& quest, Action onIntroduced) {
    if (hasIntroduced_ || !GameSettings::ScreenplaysEnabled || !quest->unlockedByDefault || !IsActive(*quest) ||
        !ScreenplayParams::GetAppearScreenplay(*quest))
        return false;
    hasIntroduced_ = true;
    const auto scenes = std::make_shared<Scenes>();
    Start(PlayIntroduction(quest, scenes), [=, this] {
        EndNarrative(quest, *scenes);
        onIntroduced();
    });
    return true;
}

Routine QuestManager::PlayIntroduction(Quest quest, std::shared_ptr<Scenes> scenes) {
    const Holds::Hold running = questAnimationRunning.Take();
    BeginNarrative(quest);
    co_await Home().ShowHome();
    if (Screenplays().Run(quest->appearScreenplayId, quest)) {
        scenes->push_back(Screenplays().CurrentContext());
        co_await Until([=] { return !IsPlaying(quest->appearScreenplayId); });
    }
    co_await Home().FocusOn(quest->id);
}

Routine QuestManager::PlayScreenplays(Quest quest, int screenplayId, std::shared_ptr<Scenes> scenes) {
    Announce(quest);
    BeginNarrative(quest);
    if (Screenplays().Run(screenplayId, quest)) {
        scenes->push_back(Screenplays().CurrentContext());
        co_await Until([=] { return !IsPlaying(screenplayId); });
    }

    const auto areMarkersHere = std::make_shared<bool>(false);
    const auto appearing = std::make_shared<int>(0);
    Home().FinishQuest(
        quest, nullptr,
        [=] {
            MobileLogger::Log("No quests with appear screenplay needed");
            *areMarkersHere = true;
        },
        [=, this](const std::vector<Quest>& unlocked) {
            *appearing = StartAppearScreenplay(unlocked, *scenes);
            *areMarkersHere = true;
        });
    co_await Until([=] { return *areMarkersHere; });
    co_await Until([=] { return !IsPlaying(*appearing); });
}

// Of those just unlocked one may introduce itself. Answers its screenplay, or 0.
int QuestManager::StartAppearScreenplay(const std::vector<Quest>& unlocked, Scenes& scenes) {
    Quest introduced;
    for (const Quest& quest : unlocked) {
        const Shared<Screenplay> screenplay = ScreenplayParams::GetAppearScreenplay(*quest);
        if (!screenplay) {
            MobileLogger::Log("No appear screenplay needed");
        } else if (introduced) {
            MobileLogger::Warning(Format("Cannot launch two appear screenplays at once: already started one for quest "
                                         "{0}, so screenplay {1}",
                                         introduced->id, screenplay->Id),
                                  true);
        } else if (Screenplays().Run(screenplay->Id, quest)) {
            introduced = quest;
            scenes.push_back(Screenplays().CurrentContext());
        }
    }
    return introduced ? introduced->appearScreenplayId : 0;
}

void QuestManager::EndScreenplays(const Quest& quest, const Scenes& scenes) {
    Guard([this] { EndChange(); }, [&] { return "the change of quest " + std::to_string(quest->id); });
    EndNarrative(quest, scenes);
    IsCompletingQuest = false;
    if (GameSettings::LevelUpAuto) Home().OfferLevelUp();
}

// --- Without one ---

Routine QuestManager::PlayChanges(Quest quest) {
    const Holds::Hold untouched = Home().BlockInput();
    const auto isOver = std::make_shared<bool>(false);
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
    Announce(quest);
    IsCompletingQuest = false;
    co_await Until([=] { return *isOver; });
}

void QuestManager::ShowFinishDialog(const Quest& quest, const Action& onOver) {
    const auto bringNext = [=, this] {
        Home().FinishQuest(
            quest,
            [=, this](const Quest& unlocked) {
                ShowAppearDialog(unlocked);
                onOver();
            },
            onOver, nullptr);
    };
    const auto dialog = ScreenplayParams::GetCompleteDialog(*quest);
    if (!dialog) return bringNext();
    RaiseQuestDialogEvent(quest, QuestEvent::FinishDialogStarted, dialog);
    GameRegister::Get<DialogPresenter>().Show(quest, dialog, [=, this](const Quest&) {
        RaiseQuestEvent(quest, QuestEvent::FinishDialogClosed);
        bringNext();
    });
}

void QuestManager::ShowAppearDialog(const Quest& quest) {
    const auto dialog = ScreenplayParams::GetAppearDialog(*quest);
    if (!dialog) return;
    RaiseQuestDialogEvent(quest, QuestEvent::AppearDialogStarted, dialog);
    GameRegister::Get<DialogPresenter>().Show(
        quest, dialog, [=, this](const Quest&) { RaiseQuestEvent(quest, QuestEvent::AppearDialogClosed); });
}

}  // namespace hearth
