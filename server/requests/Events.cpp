#include "server/requests/Events.h"

#include <algorithm>

#include "protocol/message/ProgressMessages.h"
#include "server/core/Awards.h"
#include "server/core/Requests.h"

namespace hearth::server {

namespace {

// The row with this level stands for every level beyond the track.
constexpr int BeyondTheTrack = -1;

const BoardLevelConfigRecord* LevelOf(const Session& session, int boardId, int level) {
    const GameBoardConfigRecord* const config = session.content.Board(boardId);
    if (!config) return nullptr;
    auto found = std::ranges::find(config->levels, level, &BoardLevelConfigRecord::level);
    if (found == config->levels.end())
        found = std::ranges::find(config->levels, BeyondTheTrack, &BoardLevelConfigRecord::level);
    return found == config->levels.end() ? nullptr : &*found;
}

void Begin(Session& session, const EventBoard& event) {
    ProfileStructure& profile = session.Profile();
    GameBoardStructure board{.boardId = event.boardId,
                             .type = event.type,
                             .finish = session.now + event.days * 86400,
                             .skinName = event.skinName,
                             .titleKey = event.titleKey};
    if (event.type == GameBoardType::Generic) board.mergeGrid = BuildBoard(session, event.board);
    board.bubbles.emplace();
    board.completedQuestIds.emplace();
    board.unlockedItemIds.emplace();
    board.battlePassAwardStates.emplace();
    if (const GameBoardConfigRecord* const config = session.content.Board(event.boardId))
        for (const QuestConfigRecord& quest : config->quests)
            if (quest.unlockedByDefault)
                board.unlockedQuestsParams.push_back(session.content.ParamsOf(quest, event.boardId));
    profile.gameBoards.push_back(std::move(board));
    session.account.playedEvents.push_back(event.boardId);
}

void TakeAward(Session& session, const BattlePassAwardRequest& request, BattlePassAwardResponse& response) {
    GameBoardStructure* const board = FindBoard(session.Profile(), request.boardId);
    const BoardLevelConfigRecord* const level = board ? LevelOf(session, request.boardId, request.level) : nullptr;
    if (!level || request.level < 1 || request.level > board->level)
        throw Refusal(ServerResultCode::GAME_EVENT_VALIDATION_ERROR, "this level is not reached");
    if (request.expensive && !board->hasBattlePass)
        throw Refusal(ServerResultCode::GAME_EVENT_VALIDATION_ERROR, "the paid track is closed");
    std::vector<BattlePassAwardStateStructure>& states = *board->battlePassAwardStates;
    auto state = std::ranges::find(states, request.level, &BattlePassAwardStateStructure::level);
    if (state == states.end()) state = states.insert(states.end(), {.level = request.level});
    int& taken = request.expensive ? state->expensive : state->free;
    if (taken != 0) throw Refusal(ServerResultCode::AWARD_ALREADY_RECEIVED);
    taken = 1;
    // An event without a board pays out on the main one.
    const int boardId = board->type == GameBoardType::Generic ? request.boardId : 0;
    response.awards =
        Give(session, session.content.Awards(request.expensive ? level->expensiveRewards : level->rewards), boardId);
}

}  // namespace

void UpdateEvents(Session& session) {
    ProfileStructure& profile = session.Profile();
    std::erase_if(profile.gameBoards, [&](const GameBoardStructure& board) { return session.now >= board.finish; });
    for (const EventBoard& event : session.content.Rules().events) {
        const auto& played = session.account.playedEvents;
        if (profile.level >= event.fromLevel && std::ranges::find(played, event.boardId) == played.end())
            Begin(session, event);
    }
}

void LevelUpEvent(Session& session, int boardId) {
    GameBoardStructure* const board = FindBoard(session.Profile(), boardId);
    while (const BoardLevelConfigRecord* const next = board ? LevelOf(session, boardId, board->level + 1) : nullptr) {
        if (next->experience <= 0 || board->bpExperience < next->experience) return;
        board->bpExperience -= next->experience;
        ++board->level;
    }
}

void ActivateBattlePass(Session& session, int boardId) {
    GameBoardStructure* const board = FindBoard(session.Profile(), boardId);
    if (!board) throw Refusal(ServerResultCode::GAME_EVENT_VALIDATION_ERROR, "there is no such event");
    if (board->hasBattlePass) throw Refusal(ServerResultCode::ALREADY_PURCHASED);
    board->hasBattlePass = true;
}

void AddEvents(Requests& requests) {
    requests.On<BattlePassAwardRequest, BattlePassAwardResponse>(TakeAward);
}

}  // namespace hearth::server
