#pragma once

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

// The quests that restore the home, seen from this player. The server decides which are unlocked and completed; its
// profile says so, and every answer here is read from there anew.
class QuestManager {
public:
    using Quest = Shared<QuestResource>;

    QuestManager();
    // Quests that aren't ready for production are hidden if asked for.
    void Init(bool productionQuestsOnly) { productionQuestsOnly_ = productionQuestsOnly; }

    bool IsReleased(const QuestResource& quest) const { return !productionQuestsOnly_ || quest.readyForProduction; }
    bool IsUnlocked(const QuestResource& quest) const;
    bool IsCompleted(int questId) const;
    bool IsCompleted(const QuestResource& quest) const { return IsCompleted(quest.id); }
    bool IsCompletedThisRun(int questId) const;
    // Completed, and none of those that it unlocks is.
    bool IsLatestCompleted(int questId) const;
    // Unlocked, not completed, and of the player's level or above it.
    bool IsActive(const QuestResource& quest) const;
    bool IsLevelLocked(const QuestResource& quest) const;
    // The player has the level and the stars for it now.
    bool CanComplete(const QuestResource& quest) const;
    bool CanComplete(int questId) const;  // of the active ones

    // All in the order of their ids.
    std::vector<Quest> AllQuests() const;
    std::vector<Quest> ActiveQuests() const;
    std::vector<Quest> GetCompletableQuests() const;
    // The next four that wait for a level, nearest first.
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
    // nothing.
    void InvalidateAll(bool init, bool resetSceneObjects);
    void RaiseCompletableQuestsChanged();

    // Asks the server, after it has heard of all that the player did, and tells whether it agrees.
    void CompleteQuest(const Quest& quest, Callback<void(bool)> onComplete);
    // Shows in the home what the server has agreed to.
    void PlayCompletion(const Quest& quest);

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

    PlayerProfile& profile_;
    ResourceManager& resources_;
    bool productionQuestsOnly_ = true;
    bool isSceneReady_ = false;
    std::vector<int> completedThisRun_;
};

}  // namespace hearth
