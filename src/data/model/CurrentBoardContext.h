#pragma once

#include <set>
#include <vector>

#include "data/model/GridItem.h"
#include "data/resources/QuestResource.h"

namespace hearth {

struct GameBoardParams;
class PlayerProfile;
struct QuestTaskStructure;

// Which board the player is on, and what belongs to it. The main board lives in the profile itself, the board of an
// event in a record of its own; the rules ask here and needn't know which it is. All lists are the live ones.
class CurrentBoardContext {
public:
    static constexpr int MainBoardId = 0;

    CurrentBoardContext();

    int BoardId = MainBoardId;
    bool IsMainBoard() const { return BoardId == MainBoardId; }
    // Of an event's board; none on the main board, and when the player has no such board any more. The lists below are
    // empty then.
    Shared<GameBoardParams> BoardParams() const;

    GridCells& Grid();  // 9 rows of 7
    // What could be handed in: on the board, free and not being sold, in the order of the cells.
    std::vector<GridItemHolder> ItemRefsById(int itemId);
    GridCells& Inbox();
    GridCells& Inventory();  // none on the board of an event
    GridCells& Bubbles();
    std::set<int>& CompletedQuestIds();
    std::set<int>& UnlockedItemIds();
    int Experience() const;
    QuestTable* Quests();  // none for an event without a configuration
    int Stars() const;
    // The orders under the board are the same on every board.
    const std::vector<QuestTaskStructure>& ActiveTasks() const;
    bool IsItemRequiredByActiveTask(int itemId) const;
    bool AreTaskItemsAvailable(const QuestTaskStructure& task) const;

    // Whether the player ever had this generator on the main board; always true on others. `markIfNew` notes it, after
    // the answer was found.
    bool IsGeneratorObtained(int itemId, bool markIfNew);
    void MarkGeneratorObtained(int itemId);

private:
    PlayerProfile& profile_;
};

}  // namespace hearth
