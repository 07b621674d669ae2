#pragma once

#include <map>
#include <string>
#include <vector>

#include "data/model/GridItem.h"
#include "engine/base/Event.h"
#include "protocol/record/OrderRecords.h"

namespace hearth {

// The orders under the board. The server says which are open; here it is known what of them lies ready, and here they
// are handed in.
class TaskService {
public:
    // Takes over the open orders that a response of the server has brought.
    void UpdateActiveTasks(const QuestTasksStructure& tasks);
    // All stars that an order gives stand in its first award.
    const std::vector<QuestTaskStructure>& ActiveTasks() const { return activeTasks_; }
    Event<const std::vector<QuestTaskStructure>&> ActiveTasksChanged;

    bool IsTaskActive(int taskId) const { return Find(taskId) != nullptr; }
    bool IsItemRequired(int itemId) const;
    // By family: the highest level that an order asks for.
    const std::map<std::string, int>& MaxRequiredLevels() const { return maxRequiredLevels_; }
    // An order asks for a higher item of its family.
    bool IsBelowRequiredLevel(const ItemResource& item) const;

    // Where items of this kind lie that can be handed in: those on the board first, in the order of their cells.
    std::vector<GridItemHolder> GetItemHolders(int itemId) const;
    int CountItem(int itemId) const { return static_cast<int>(GetItemHolders(itemId).size()); }
    bool HasItem(int itemId) const { return CountItem(itemId) > 0; }
    // Of everything that the order asks for there is one. Asked for twice, one is enough here.
    bool CanComplete(const QuestTaskStructure& task) const;
    bool CanCompleteTask(int taskId) const;

    // Hands in the items with these uids, one for each that the order asks for. Calls back once; when it went wrong the
    // player has been told.
    void CompleteTask(const QuestTaskStructure& task, std::vector<int> uids, Callback<void(bool)> onComplete);
    Event<> TaskCompleted;

private:
    const QuestTaskStructure* Find(int taskId) const;

    std::vector<QuestTaskStructure> activeTasks_;
    std::map<std::string, int> maxRequiredLevels_;
};

}  // namespace hearth
