#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/record/Maybe.h"
#include "engine/record/Record.h"
#include "engine/record/Shared.h"
#include "protocol/record/AwardRecords.h"
#include "protocol/record/GridRecords.h"
#include "protocol/record/ProfilePartRecords.h"

// All that the server keeps of a player. Include it only where the whole is read or written: ProfilePartRecords.h has
// what others hold too.
namespace hearth {

struct SkinStateStructure {
    int skinId = 0;
    bool state = false;
};
BOOST_DESCRIBE_STRUCT(SkinStateStructure, (), (skinId, state))

struct PiggyBankStructure {
    int maxBorder = 0, minBorder = 0, currentAmount = 0;
    std::string paymentId;
    int filledDate = 0;
};
BOOST_DESCRIBE_STRUCT(PiggyBankStructure, (), (maxBorder, minBorder, currentAmount, paymentId, filledDate))

struct MarathonStepStructure {
    int step = 0;
    std::string stepType;
    std::vector<GenericAwardStructure> awards;
    std::string paymentId, purchaseId;
};
BOOST_DESCRIBE_STRUCT(MarathonStepStructure, (), (step, stepType, awards, paymentId, purchaseId))

struct GiftMarathonStructure {
    int id = 0;
    int expiryTime = 0;
    std::vector<MarathonStepStructure> visibleSteps;
    int cooldown = 0;
};
BOOST_DESCRIBE_STRUCT(GiftMarathonStructure, (), (id, expiryTime, visibleSteps, cooldown))

// An event board.
struct GameBoardStructure {
    int boardId = 0;
    GameBoardType type{};
    int finish = 0;  // server time
    int level = 0;
    int bpExperience = 0;
    GridItems inbox, mergeGrid;
    Maybe<BubbleItems> bubbles;
    // A board that lacks one of these two sets is no valid board.
    Maybe<std::set<int>> completedQuestIds;
    std::vector<QuestParamsStructure> unlockedQuestsParams;
    Maybe<std::set<int>> unlockedItemIds;
    Maybe<std::vector<BattlePassAwardStateStructure>> battlePassAwardStates;
    bool hasBattlePass = false;
    std::vector<TutorialStageStructure> tutorialStages;
    std::string skinName, titleKey;
};
BOOST_DESCRIBE_STRUCT(GameBoardStructure, (),
                      (boardId, type, finish, level, bpExperience, inbox, mergeGrid, bubbles, completedQuestIds,
                       unlockedQuestsParams, unlockedItemIds, battlePassAwardStates, hasBattlePass, tutorialStages,
                       skinName, titleKey))

// What is none here leaves the player's own as it is.
struct ProfileStructure {
    int id = 0;
    int syncTime = 0;        // the stamp of this state; the next synchronisation names it
    int gridItemUidSeq = 0;  // the last uid given to an item
    int level = 0, exp = 0, stars = 0, credits = 0, splitBooster = 0, energy = 0;
    Shared<PiggyBankStructure> piggyBank;
    Shared<GiftMarathonStructure> giftMarathon;
    int adsViews = 0;
    std::string lang, name;
    int energyUpdateTime = 0;
    int lastPaymentTime = 0;
    GridItems inbox;
    Maybe<GridItems> inventory;  // as long as the slots that the player owns
    GridItems mergeGrid;         // row by row
    BubbleItems bubbles;
    Maybe<std::set<int>> completedQuestIds;
    std::vector<QuestParamsStructure> unlockedQuestsParams;
    Maybe<std::set<int>> unlockedItemIds;
    Maybe<std::map<int, int>> globalDropCount;  // by item id
    std::vector<GameBoardStructure> gameBoards;
    Maybe<std::vector<BuffStateStructure>> buffStates;
    std::vector<SkinStateStructure> skins;
    Maybe<std::set<int>> obtainedGenerators;
    int loginCount = 0;
};
BOOST_DESCRIBE_STRUCT(ProfileStructure, (),
                      (id, syncTime, gridItemUidSeq, level, exp, stars, credits, splitBooster, energy, piggyBank,
                       giftMarathon, adsViews, lang, name, energyUpdateTime, lastPaymentTime, inbox, inventory,
                       mergeGrid, bubbles, completedQuestIds, unlockedQuestsParams, unlockedItemIds, globalDropCount,
                       gameBoards, buffStates, skins, obtainedGenerators, loginCount))

}  // namespace hearth
