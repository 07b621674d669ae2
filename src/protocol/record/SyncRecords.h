/*
 * Declares the records that carry a board's progress. SyncStateStructure is the outer one: it
 * holds a list of MergeActionStructure beside the grid, inbox, bubbles and balances, and may point
 * to a BoardLessEventRecord. Each type is followed by a BOOST_DESCRIBE line naming its members,
 * and code that works by reflection sees just what is named there. A new field or enumerator
 * therefore has to be added in both places.
 */
#pragma once

#include <cstdint>
#include <set>
#include <vector>

#include "engine/record/Maybe.h"
#include "engine/record/Record.h"
#include "engine/record/Shared.h"
#include "protocol/record/AwardRecords.h"
#include "protocol/record/GridRecords.h"

// What the player did on a board, on its way to the server.
namespace hearth {

// The values follow from position, counted from 0: Merge is 0, Dispose 5, CloneByBooster 33. An
// enumerator put in the middle would shift the number of each one after it, so new ones go at the
// end.
enum class MergeActionType : std::int32_t {
    Merge,
    MoveToInventory,
    MoveFromInventory,
    TakeFromInbox,
    DropFromFactory,
    Dispose,
    Sell,
    BuyInventorySlot,
    Unlock,
    RedeemFromBubble,
    SpeedUpRecharge,
    Reveal,
    UpdateFactoryParams,
    RestoreEnergy,
    Split,
    ActivateBoostBySpeedUp,
    ActivateBoostDaily,
    DeactivateBoost,
    MoveToInbox,
    PutOnBench,
    TakeFromBench,
    StartCraft,
    SpeedUpCraft,
    CraftFinished,
    DropFromBench,
    SpeedUpRechargeByBooster,
    DropBoostByBooster,
    EnergyBoostByBooster,
    DropFromFactoryGradeUp,
    IncreaseDropTierByBooster,
    AddCapacityByBooster,
    FreeDropsByBooster,
    SplitByBooster,
    CloneByBooster
};
// An enumerator forgotten here still compiles, but Boost.Describe then has no name for it.
BOOST_DESCRIBE_ENUM(MergeActionType, Merge, MoveToInventory, MoveFromInventory, TakeFromInbox, DropFromFactory, Dispose,
                    Sell, BuyInventorySlot, Unlock, RedeemFromBubble, SpeedUpRecharge, Reveal, UpdateFactoryParams,
                    RestoreEnergy, Split, ActivateBoostBySpeedUp, ActivateBoostDaily, DeactivateBoost, MoveToInbox,
                    PutOnBench, TakeFromBench, StartCraft, SpeedUpCraft, CraftFinished, DropFromBench,
                    SpeedUpRechargeByBooster, DropBoostByBooster, EnergyBoostByBooster, DropFromFactoryGradeUp,
                    IncreaseDropTierByBooster, AddCapacityByBooster, FreeDropsByBooster, SplitByBooster, CloneByBooster)

struct MergeActionStructure {
    // The braces make it zero, so a fresh record says Merge until another action is set.
    MergeActionType action{};
    std::vector<int> sourceItemUids;
    GridItems targetItems;  // what came of it
    std::vector<GenericAwardStructure> balance;
    Shared<BubbleItemStructure> bubble;
    int serverTime = 0;
};
BOOST_DESCRIBE_STRUCT(MergeActionStructure, (), (action, sourceItemUids, targetItems, balance, bubble, serverTime))

struct BoardLessEventRecord {
    int eventId = 0;  // its board's id
    int level = 0, eventCurrency = 0;
};
BOOST_DESCRIBE_STRUCT(BoardLessEventRecord, (), (eventId, level, eventCurrency))

// A board after some actions, with the balances of that moment.
struct SyncStateStructure {
    int boardId = 0;
    int gridItemUidSeq = 0;
    std::vector<MergeActionStructure> mergeActions;  // in the order in which they were made
    GridItems inbox;
    // The Maybe keeps a board without an inventory apart from one whose inventory is empty.
    Maybe<GridItems> inventory;  // none on an event's board
    GridItems mergeGrid;
    BubbleItems bubbles;
    int energy = 0, energyUpdateTime = 0, experience = 0, bpExperience = 0, stars = 0, credits = 0, splitBooster = 0;
    // Being a set, it holds an id once however often it is added, and is walked in ascending
    // order.
    std::set<int> obtainedGenerators;
    Shared<BoardLessEventRecord> boardLessEventRecord;
    int recordId = 0;  // by which the server tells which states it has applied
};
BOOST_DESCRIBE_STRUCT(SyncStateStructure, (),
                      (boardId, gridItemUidSeq, mergeActions, inbox, inventory, mergeGrid, bubbles, energy,
                       energyUpdateTime, experience, bpExperience, stars, credits, splitBooster, obtainedGenerators,
                       boardLessEventRecord, recordId))

}  // namespace hearth
