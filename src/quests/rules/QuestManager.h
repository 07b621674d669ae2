#pragma once

#include <memory>
#include <set>
#include <vector>

#include "core/Holds.h"
#include "data/resources/QuestResource.h"
#include "engine/base/Event.h"
#include "quests/rules/QuestEvent.h"

namespace hearth {

struct DialogResource;
class IQuestObjectsReference;
class PlayerProfile;
class ResourceManager;
class Routine;

// The quests that restore the home, seen from this player. The server decides which are unlocked and completed; its
// profile says so, and every answer here is read from there anew.
//
// How a quest is completed, and what is shown of it, is in QuestCompletion.cpp.
class QuestManager {
public:
    using Quest = Shared<QuestResource>;

    QuestManager();
    // Begins to follow the board and the server. With `productionQuestsOnly`, quests that aren't ready are hidden.
    void Init(bool productionQuestsOnly);

    bool IsReleased(const QuestResource& quest) const { return !productionQuestsOnly_ || quest.readyForProduction; }
    bool IsUnlocked(const QuestResource& quest) const;
    bool IsCompleted(int questId) const;
    bool IsCompleted(const QuestResource& quest) const { return IsCompleted(quest.id); }
    bool IsCompletedThisRun(int questId) const;
    // Completed, and none of those that it unlocks is.
    bool IsLatestCompleted(int questId) const;
    // Unlocked, not completed, and the player has the level for it.
    bool IsActive(const QuestResource& quest) const;
    bool IsLevelLocked(const QuestResource& quest) const;
    // The player has the level and the stars for it now.
    bool CanComplete(const QuestResource& quest) const;
    bool CanComplete(int questId) const;  // of the active ones

    // All in the order of their ids.
    std::vector<Quest> AllQuests() const;
    std::vector<Quest> ActiveQuests() const;
    std::vector<Quest> GetCompletableQuests() const;
    // Of these the one that asks for the most stars; none when there is none.
    Quest GetDearestCompletableQuest() const;
    // The next four that wait for a level that there is, nearest first.
    std::vector<Quest> UpcomingQuests() const;
    // Those not completed that are unlocked and pass a look at the player's level.
    enum class RequireCheck { None, Level, LevelAhead /* two levels early */, AnyUnlock /* locked ones too */ };
    std::vector<Quest> GetQuests(RequireCheck check = RequireCheck::None) const;
    std::vector<int> GetDefaultUnlockedQuestIds() const;
    // What the quest changes in the home; none without a home.
    Ref<IQuestObjectsReference> GetObjectsReference(int questId) const;

    // Gives the quests the prices and rewards of the server's profile.
    void ApplyQuestParams();
    // Shows everybody how the quests stand now. Before the first call with `init`, when the home is ready, it does
    // nothing, and as long as a change is to come it waits for that.
    void InvalidateAll(bool init, bool resetSceneObjects);
    void RaiseCompletableQuestsChanged();

    // Asks the server, after it has heard of all that the player did, and tells whether it agrees.
    void CompleteQuest(const Quest& quest, Callback<void(bool)> onComplete);
    // The story opens with the first quest's scene, as the others' scenes come with the quest before them. It is played
    // once in a run, before that quest's window first opens, over a home without a board. False, and no call, when
    // there is nothing to play.
    bool Introduce(const Quest& quest, Action onIntroduced);
    // Shows in the home what the server has agreed to, once the quest's window has closed.
    void PlayCompletion(const Quest& quest);
    // From the server's yes until the player has seen the change to its end, nothing else changes the home.
    bool IsChangeToCome(int questId) const { return changeToCome_ == questId; }
    // After a log-in: the completion that the last run didn't show to its end. None when there is none.
    Quest GetMissedCompletion() const;

    // A listener that fails ends neither the quest nor its caller.
    void RaiseQuestEvent(const Quest& quest, QuestEvent event);
    void RaiseQuestDialogEvent(const Quest& quest, QuestEvent event, const Shared<const DialogResource>& dialog);

    Event<const std::vector<Quest>&> CompletableQuestsChanged;
    Event<const Quest&> QuestCompleted;
    Event<const Quest&, QuestEvent> OnQuestProgressChanged;
    Event<const Quest&, QuestEvent, const Shared<const DialogResource>&> OnQuestProgressChangedDialogStarted;
    Event<> Invalidated;

    // A window or a marker moves for a quest: people stand still and no offer comes.
    Holds questAnimationRunning;
    // A completion is being shown, from the closing of the quest's window on.
    bool IsCompletingQuest = false;

private:
    template <class Test>
    std::vector<Quest> Filter(Test test) const;
    void OnProgressReverted();

    // A scene that is played, or people who talk while things change.
    Routine PlayIntroduction(Quest quest);
    Routine PlayScenes(Quest quest, int screenplayId);
    void BeginNarrative(const Quest& quest);
    void EndNarrative(const Quest& quest);
    void EndScenes(const Quest& quest);
    Routine PlayChanges(Quest quest);
    void ShowFinishDialog(const Quest& quest, const Action& onOver);
    void ShowAppearDialog(const Quest& quest);
    void Announce(const Quest& quest);
    void EndChange();
    void DropChange();  // also when the server has taken it back before it was seen

    PlayerProfile& profile_;
    ResourceManager& resources_;
    bool productionQuestsOnly_ = true;
    bool isSceneReady_ = false;
    std::vector<int> completedThisRun_;
    std::set<int> knownCompleted_;  // to see whether the server has taken some back
    int changeToCome_ = 0;
    bool isHomeHeld_ = false;  // for the scene, from the server's yes on
    bool isResetDue_ = false;  // when that is over
    bool hasIntroduced_ = false;
};

}  // namespace hearth
