/*
 * Queues the player's actions in the header and the sent states in the rows. Changes are made in
 * memory, and Save marks the table to be written later.
 */
#include "data/store/SyncRecordsTable.h"

#include <algorithm>

#include "engine/record/ImplementRecord.h"

namespace hearth {

IMPLEMENT_RECORD(BoardSyncRecord)
IMPLEMENT_RECORD(SyncRecordsTable::Data)

void SyncRecordsTable::AddAction(MergeActionStructure action, int boardId) {
    data_.header.mergeActions.push_back(std::move(action));
    SetBoardId(boardId);
}

void SyncRecordsTable::SetBoardId(int boardId) {
    data_.header.boardId = boardId;
    Save();
}

std::vector<MergeActionStructure> SyncRecordsTable::TakeActions() {
    // May come before the change, since Save only marks the table and its text is made when it is
    // written.
    Save();
    return std::exchange(data_.header.mergeActions, {});
}

void SyncRecordsTable::Add(SyncStateStructure state) {
    data_.body.push_back(std::move(state));
    Save();
}

void SyncRecordsTable::Remove(const std::vector<SyncStateStructure>& states) {
    // Matches by recordId alone; an id that isn't in the table is passed over.
    std::erase_if(data_.body, [&](const SyncStateStructure& state) {
        return std::ranges::find(states, state.recordId, &SyncStateStructure::recordId) != states.end();
    });
    Save();
}

void SyncRecordsTable::ClearSyncStates() {
    data_.body.clear();
    Save();
}

void SyncRecordsTable::Wipe() {
    data_ = {};
    Save();
}

}  // namespace hearth
