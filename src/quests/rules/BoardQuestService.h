#pragma once

#include <vector>

#include "data/resources/QuestResource.h"
#include "engine/base/Callback.h"

namespace hearth {

class CurrentBoardContext;
class PlayerProfile;

// The quests of the event on whose board the player is. They are fewer and change nothing in the home, so there is no
// more to them than this; those of the main board belong to the QuestManager.
class BoardQuestService {
public:
    using Quest = Shared<QuestResource>;

    BoardQuestService();
    void Init();  // begins to follow the server

    // Gives the quests of each event the prices and rewards of the server's profile.
    void ApplyBoardQuestParams();

    std::vector<Quest> ActiveQuests() const;
    bool IsUnlocked(const QuestResource& quest) const;
    bool IsCompleted(int questId) const;
    bool IsCompleted(const QuestResource& quest) const { return IsCompleted(quest.id); }
    bool IsActive(const QuestResource& quest) const;
    bool CanComplete(const QuestResource& quest) const;

    // Asks the server, and tells whether it agrees.
    void CompleteQuest(const Quest& quest, Callback<void(bool)> onComplete);

private:
    CurrentBoardContext& board_;
    PlayerProfile& profile_;
};

}  // namespace hearth
