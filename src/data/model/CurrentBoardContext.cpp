#include "data/model/CurrentBoardContext.h"

#include "core/GameRegister.h"
#include "data/model/GameBoardParams.h"
#include "data/model/PlayerProfile.h"
#include "data/resources/EventBoardsConfig.h"
#include "data/resources/ResourceManager.h"
#include "data/sync/TaskService.h"

namespace hearth {

namespace {

// What a board that is gone has. Made anew for each question, so that nothing stays in it.
template <class List>
List& Nothing() {
    // There is one list for each type, not for each caller: Grid, Inbox, Inventory and Bubbles
    // share theirs. Whatever is written to it is lost at the next call, which also empties it for
    // those who still hold the reference.
    static List list;
    list = {};
    return list;
}

}  // namespace

// The profile is looked up once; the context stays bound to that object for life.
CurrentBoardContext::CurrentBoardContext() : profile_(GameRegister::Get<PlayerProfile>()) {}

Shared<GameBoardParams> CurrentBoardContext::BoardParams() const {
    return profile_.FindGameBoard(BoardId);
}

GridCells& CurrentBoardContext::Grid() {
    if (IsMainBoard()) return profile_.mergeGrid;
    // This pointer ends with the call, so the returned reference doesn't keep the board alive.
    const auto board = BoardParams();
    return board ? board->mergeGrid : Nothing<GridCells>();
}

std::vector<GridItemHolder> CurrentBoardContext::ItemRefsById(int itemId) {
    std::vector<GridItemHolder> found;
    // Cells without an item are null, hence the test before the id.
    for (const Shared<GridItem>& item : Grid())
        if (item && item->itemId == itemId && !item->isLocked && !item->isHidden && !item->isBubble && !item->isSelling)
            found.push_back({.Item = item, .IsOnBoard = true});
    return found;
}

GridCells& CurrentBoardContext::Inbox() {
    if (IsMainBoard()) return profile_.inbox;
    const auto board = BoardParams();
    return board ? board->inbox : Nothing<GridCells>();
}

GridCells& CurrentBoardContext::Inventory() {
    return IsMainBoard() ? profile_.inventory : Nothing<GridCells>();
}

GridCells& CurrentBoardContext::Bubbles() {
    if (IsMainBoard()) return profile_.bubbles;
    const auto board = BoardParams();
    if (!board) return Nothing<GridCells>();
    // Merely asking creates the list, and from then on GameBoardParams::ToRecord writes an empty
    // list where it had left the bubbles out.
    if (!board->bubbles) board->bubbles.emplace();
    return *board->bubbles;
}

std::set<int>& CurrentBoardContext::CompletedQuestIds() {
    if (IsMainBoard()) return profile_.completedQuestIds;
    const auto board = BoardParams();
    return board ? board->completedQuestIds : Nothing<std::set<int>>();
}

std::set<int>& CurrentBoardContext::UnlockedItemIds() {
    if (IsMainBoard()) return profile_.unlockedItemIds;
    const auto board = BoardParams();
    return board ? board->unlockedItemIds : Nothing<std::set<int>>();
}

int CurrentBoardContext::Experience() const {
    if (IsMainBoard()) return profile_.Exp();
    const auto board = BoardParams();
    return board ? board->experience : 0;
}

QuestTable* CurrentBoardContext::Quests() {
    if (IsMainBoard()) return &GameRegister::Get<ResourceManager>().Quests();
    // Looked up by BoardId in the events' configuration, whether or not the player still has the
    // board.
    return GameRegister::Get<EventBoardsConfig>().GetQuests(BoardId);
}

int CurrentBoardContext::Stars() const {
    return profile_.Stars();
}

const std::vector<QuestTaskStructure>& CurrentBoardContext::ActiveTasks() const {
    return GameRegister::Get<TaskService>().ActiveTasks();
}

bool CurrentBoardContext::IsItemRequiredByActiveTask(int itemId) const {
    return GameRegister::Get<TaskService>().IsItemRequired(itemId);
}

bool CurrentBoardContext::AreTaskItemsAvailable(const QuestTaskStructure& task) const {
    return GameRegister::Get<TaskService>().CanComplete(task);
}

bool CurrentBoardContext::IsGeneratorObtained(int itemId, bool markIfNew) {
    // Events keep no such list, so there the answer is true and nothing is noted. GridItem::Create
    // calls this only for the noting and drops the answer.
    if (!IsMainBoard() || profile_.HasObtainedGenerator(itemId)) return true;
    if (markIfNew) MarkGeneratorObtained(itemId);
    return false;
}

void CurrentBoardContext::MarkGeneratorObtained(int itemId) {
    if (IsMainBoard()) profile_.AddObtainedGenerator(itemId);
}

}  // namespace hearth
