/*
 * Answers what a player can take from the track of an event board, and which levels were gained
 * since it was last shown. The configuration gives the rows and the board what was reached and
 * taken; only the level last shown is kept here, in the preferences.
 */
#include "events/rules/BattlePass.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "data/resources/EventBoardsConfig.h"
#include "engine/system/Preferences.h"

namespace hearth {

namespace {

std::string ShownLevelKey() {
    return GameSettings::PlatformId + "bp_shown_level";
}

int LengthOf(const GameBoardParams& board) {
    return static_cast<int>(BattlePass::GetTrack(board.boardId).size());
}

}  // namespace

std::vector<BattlePass::Level> BattlePass::GetTrack(int boardId) {
    std::vector<Level> track = GameRegister::Get<EventBoardsConfig>().GetLevels(boardId);
    // A row stays only with both awards. LengthOf() counts what is left and takes it for the
    // number of the last level.
    std::erase_if(track, [](const Level& level) { return level.rewards.empty() || level.expensiveRewards.empty(); });
    return track;
}

int BattlePass::FindClaimableLevel(const GameBoardParams& board) {
    for (const Level& level : GetTrack(board.boardId)) {
        // The paid award counts only for a board with the pass.
        const bool isLeft = !EventTrack::IsTaken(board, level.level, false) ||
                            (board.hasBattlePass && !EventTrack::IsTaken(board, level.level, true));
        if (isLeft && level.level <= board.level) return level.level;
    }
    return 0;
}

std::vector<int> BattlePass::GetWaitingChests(const GameBoardParams& board) {
    std::vector<int> waiting;
    if (!EventTrack::FurtherLevels(board.boardId)) return waiting;
    // A track of 30 levels and a board at level 32 give the chests 31 and 32, unless taken.
    for (int level = LengthOf(board) + 1; level <= board.level; ++level)
        if (!EventTrack::IsTaken(board, level, false)) waiting.push_back(level);
    return waiting;
}

BattlePass::LevelUp BattlePass::GetLevelUp(const GameBoardParams& board) {
    // With 3 seen, 5 reached and a length of 10, the track opens at 3 and its line goes 2 rows.
    return {.seen = Preferences::Get().Int(ShownLevelKey()), .length = LengthOf(board), .level = board.level};
}

void BattlePass::RememberLevel(int level) {
    Preferences::Get().SetInt(ShownLevelKey(), level);
}

}  // namespace hearth
