/*
 * Translates an event's board between the record of the protocol and the form the game works with.
 * FromRecord checks the required sets first, then copies field by field and turns item records
 * into GridItems; ToRecord goes the other way. A new field has to be added to both, or it is lost
 * on the way.
 */
#include "data/model/GameBoardParams.h"

#include "engine/base/Error.h"
#include "protocol/record/ProfileRecords.h"

namespace hearth {

Shared<GameBoardParams> GameBoardParams::FromRecord(const GameBoardStructure& record) {
    // Both sets are dereferenced further down, so their absence has to be caught before anything
    // is built.
    if (!record.completedQuestIds || !record.unlockedItemIds)
        throw FormatError("board " + std::to_string(record.boardId) + " lacks its quests or its items");
    auto board = MakeShared<GameBoardParams>();
    board->boardId = record.boardId;
    board->type = record.type;
    board->finish = record.finish;
    board->level = record.level;
    board->experience = record.bpExperience;
    board->skinName = record.skinName;
    board->titleKey = record.titleKey;
    board->inbox = GridItem::FromStructures(record.inbox);
    board->mergeGrid = GridItem::FromStructures(record.mergeGrid);
    // A missing list stays missing, apart from an empty one, so ToRecord can leave it out again.
    if (record.bubbles) board->bubbles = GridItem::FromStructures(*record.bubbles);
    // Inbox and bubbles are plain queues without gaps. The merge grid keeps its nulls, because
    // there the index is the cell and removing one would shift all the items behind it.
    std::erase(board->inbox, nullptr);
    if (board->bubbles) std::erase(*board->bubbles, nullptr);
    board->completedQuestIds = *record.completedQuestIds;
    board->unlockedQuestsParams = record.unlockedQuestsParams;
    board->unlockedItemIds = *record.unlockedItemIds;
    board->battlePassAwardStates = record.battlePassAwardStates;
    board->hasBattlePass = record.hasBattlePass;
    for (const TutorialStageStructure& stage : record.tutorialStages)
        board->tutorialStage.insert(static_cast<std::int16_t>(stage.stage));
    return board;
}

GameBoardStructure GameBoardParams::ToRecord() const {
    GameBoardStructure record;
    record.boardId = boardId;
    record.type = type;
    record.finish = finish;
    record.level = level;
    record.bpExperience = experience;
    record.skinName = skinName;
    record.titleKey = titleKey;
    record.inbox = GridItem::ToStructures(inbox);
    record.mergeGrid = GridItem::ToStructures(mergeGrid);
    // Bubbles have a conversion of their own, unlike the inbox and the grid. The tutorial stages
    // aren't written back at all.
    if (bubbles) record.bubbles = GridItem::ToBubbleStructures(*bubbles);
    record.completedQuestIds = completedQuestIds;
    record.unlockedQuestsParams = unlockedQuestsParams;
    record.unlockedItemIds = unlockedItemIds;
    record.battlePassAwardStates = battlePassAwardStates;
    record.hasBattlePass = hasBattlePass;
    return record;
}

}  // namespace hearth
