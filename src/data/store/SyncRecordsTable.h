#pragma once

#include <vector>

#include "data/store/StoredTable.h"
#include "protocol/record/SyncRecords.h"

namespace hearth {

struct BoardSyncRecord {
    int boardId = 0;  // of the actions
    std::vector<MergeActionStructure> mergeActions;
};
BOOST_DESCRIBE_STRUCT(BoardSyncRecord, (), (boardId, mergeActions))

// What the player did and the server hasn't confirmed: actions that wait to be packed, and the states in which earlier
// ones were sent, oldest first. Every change is saved.
class SyncRecordsTable : public StoredTableOf<BoardSyncRecord, SyncStateStructure> {
public:
    SyncRecordsTable() : StoredTableOf("sync_records.db") {}

    int PendingActionCount() const { return static_cast<int>(data_.header.mergeActions.size()); }
    bool HasSyncStates() const { return !data_.body.empty(); }
    bool IsEmpty() const { return !HasSyncStates() && PendingActionCount() == 0; }
    int BoardId() const { return data_.header.boardId; }
    const std::vector<SyncStateStructure>& SyncStates() const { return data_.body; }

    // All waiting actions belong to one board: those of another one are packed before.
    void AddAction(MergeActionStructure action, int boardId);
    void SetBoardId(int boardId);
    std::vector<MergeActionStructure> TakeActions();
    void ClearActions() { TakeActions(); }

    void Add(SyncStateStructure state);
    // Those that the server has confirmed; others may have come since the request was made.
    void Remove(const std::vector<SyncStateStructure>& states);
    void ClearSyncStates();
    void Wipe();
};

}  // namespace hearth
