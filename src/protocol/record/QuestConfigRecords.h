#pragma once

#include <string>
#include <vector>

#include "engine/record/Record.h"
#include "protocol/record/ItemConfigRecords.h"

// The configuration of quests, levels and event boards. Rewards are texts, "CREDITS:5,mug_1".
namespace hearth {

struct QuestBaseConfigRecord {
    int id = 0;
    bool readyForProduction = false;
    int requiredStars = 0, requiredLevel = 0;
    std::string reward;
};
BOOST_DESCRIBE_STRUCT(QuestBaseConfigRecord, (), (id, readyForProduction, requiredStars, requiredLevel, reward))

struct QuestConfigRecord : QuestBaseConfigRecord {
    std::string unlockQuests;  // the ids of those that its completion unlocks, with commas
    bool unlockedByDefault = false;
    int forceDialogId = 0, appearDialogId = 0, completeScreenplayId = 0, appearScreenplayId = 0;
    std::string markerIcon;
};
BOOST_DESCRIBE_STRUCT(QuestConfigRecord, (QuestBaseConfigRecord),
                      (unlockQuests, unlockedByDefault, forceDialogId, appearDialogId, completeScreenplayId,
                       appearScreenplayId, markerIcon))

struct LevelConfigRecord {
    int level = 0, experience = 0;
    std::string rewards;
};
BOOST_DESCRIBE_STRUCT(LevelConfigRecord, (), (level, experience, rewards))

// A level of an event board's track.
struct BoardLevelConfigRecord {
    int level = 0, experience = 0;
    std::string rewards;           // of the free track
    std::string expensiveRewards;  // of the paid one
};
BOOST_DESCRIBE_STRUCT(BoardLevelConfigRecord, (), (level, experience, rewards, expensiveRewards))

struct GameBoardConfigRecord {
    int boardId = 0;
    std::vector<QuestConfigRecord> quests;
    std::vector<BoardLevelConfigRecord> levels;
    std::vector<BubbleConfigRecord> bubbles;
};
BOOST_DESCRIBE_STRUCT(GameBoardConfigRecord, (), (boardId, quests, levels, bubbles))

}  // namespace hearth
