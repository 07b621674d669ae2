/*
 * Runs the timed events of a player, each with a board in the profile and a track of levels with
 * free and paid awards. BeginNextEvent clears away what is over, then opens the next event in turn
 * for which the player's level is high enough. While it runs, AddEventPoints raises its level and
 * TakeAward pays out levels reached. EndEvents puts awards that weren't taken among the gifts
 * before the board is erased.
 */
#include "server/requests/Events.h"

#include <algorithm>

#include "protocol/message/ProgressMessages.h"
#include "server/core/Awards.h"
#include "server/core/Board.h"
#include "server/requests/Quests.h"
#include "server/requests/Requests.h"
#include "server/requests/Times.h"

namespace hearth::server {

namespace {

// The row with this level stands for every level beyond the track.
constexpr int BeyondTheTrack = -1;

// The level's own row comes first, then the one for all further levels. That one counts only with
// experience above 0: AddEventPoints subtracts it again and again, and with 0 its loop would never
// end.
const BoardLevelConfigRecord* LevelOf(const Session& session, int boardId, int level) {
    const GameBoardConfigRecord* const config = session.content.Board(boardId);
    if (!config) return nullptr;
    auto found = std::ranges::find(config->levels, level, &BoardLevelConfigRecord::level);
    if (found != config->levels.end()) return &*found;
    found = std::ranges::find(config->levels, BeyondTheTrack, &BoardLevelConfigRecord::level);
    return found != config->levels.end() && found->experience > 0 ? &*found : nullptr;
}

void Begin(Session& session, const EventBoard& event) {
    ProfileStructure& profile = session.Profile();
    GameBoardStructure board{.boardId = event.boardId,
                             .type = event.type,
                             .finish = session.now + event.Seconds(),
                             .skinName = event.skinName,
                             .titleKey = event.titleKey};
    if (event.type == GameBoardType::Generic) board.mergeGrid = BuildGrid(session, event.board);
    // These members start without a value and must be given an empty one: TakeAward and KeepPrizes
    // use battlePassAwardStates without asking whether it is there.
    board.bubbles.emplace();
    board.completedQuestIds.emplace();
    board.unlockedItemIds.emplace();
    board.battlePassAwardStates.emplace();
    profile.gameBoards.push_back(std::move(board));
    OpenQuests(session, event.boardId);
}

void TakeAward(Session& session, const BattlePassAwardRequest& request, BattlePassAwardResponse& response) {
    GameBoardStructure* const board = FindEvent(session.Profile(), request.boardId);
    const BoardLevelConfigRecord* const level = board ? LevelOf(session, request.boardId, request.level) : nullptr;
    // A missing event and a level without a row both leave this pointer null and get the same
    // refusal as a level not yet reached.
    if (!level || request.level < 1 || request.level > board->level)
        throw Refusal(ServerResultCode::GAME_EVENT_VALIDATION_ERROR, "this level is not reached");
    if (request.expensive && !board->hasBattlePass)
        throw Refusal(ServerResultCode::GAME_EVENT_VALIDATION_ERROR, "the paid track is closed");
    std::vector<BattlePassAwardStateStructure>& states = *board->battlePassAwardStates;
    auto state = std::ranges::find(states, request.level, &BattlePassAwardStateStructure::level);
    if (state == states.end()) state = states.insert(states.end(), {.level = request.level});
    // One state holds both tracks of a level. After the free award of level 3 it has free 1 and
    // expensive 0, so the paid award can still be taken.
    int& taken = request.expensive ? state->expensive : state->free;
    if (taken != 0) throw Refusal(ServerResultCode::AWARD_ALREADY_RECEIVED);
    taken = 1;
    // On the main board: the event's own ends with it.
    response.awards =
        Give(session, session.content.Awards(request.expensive ? level->expensiveRewards : level->rewards));
}

// What was reached and not taken comes with the next log-in, but for what would have helped with the event itself.
void KeepPrizes(Session& session, const GameBoardStructure& event) {
    const auto keep = [&](const std::string& awards) {
        for (const GenericAwardStructure& award : session.content.Awards(awards))
            if (award.assetKind != AssetKind::ACTIVATE_BUFF) session.account.gifts.eventPrizes.push_back(award);
    };
    for (int level = 1; level <= event.level; ++level) {
        const BoardLevelConfigRecord* const row = LevelOf(session, event.boardId, level);
        if (!row) return;
        // A level without a stored state keeps these default values, which count as nothing taken.
        BattlePassAwardStateStructure taken;
        for (const BattlePassAwardStateStructure& state : *event.battlePassAwardStates)
            if (state.level == level) taken = state;
        if (taken.free == 0) keep(row->rewards);
        if (event.hasBattlePass && taken.expensive == 0) keep(row->expensiveRewards);
    }
}

}  // namespace

void EndEvents(Session& session) {
    // The prizes are saved inside the test because the board is still whole there; after the
    // erasure its level and its taken awards are gone.
    std::erase_if(session.Profile().gameBoards, [&](const GameBoardStructure& board) {
        const bool isOver = session.now >= board.finish;
        if (isOver) KeepPrizes(session, board);
        return isOver;
    });
}

void BeginNextEvent(Session& session) {
    EndEvents(session);
    const std::vector<EventBoard>& events = session.content.Rules().events;
    // Events that are over must be gone by now, because one board left in the profile keeps the
    // next event from starting.
    if (events.empty() || !session.Profile().gameBoards.empty() || IsSurelyWrong(session.now)) return;
    EventTurn& turn = session.account.event;
    for (std::size_t later = 0; later < events.size(); ++later) {
        // The turn is stored as the row after the last event and may equal the number of events.
        // With three events and next at 3, rows 0, 1 and 2 are tried in this order, and those
        // above the player's level are passed over.
        const std::size_t row = (static_cast<std::size_t>(turn.next) + later) % events.size();
        if (session.Profile().level < events[row].fromLevel) continue;
        // The event counts as shown only from the next stamp on. When it begins at syncTime 40,
        // since is 41, and IsEventShownBy rejects a state that follows from stamp 40.
        turn = {.next = static_cast<int>(row) + 1, .since = session.Profile().syncTime + 1};
        return Begin(session, events[row]);
    }
}

bool IsEventShownBy(Session& session, int boardId, int stamp) {
    return FindEvent(session.Profile(), boardId) && stamp >= session.account.event.since;
}

void AddEventPoints(Session& session, int boardId, int points) {
    GameBoardStructure* const board = FindEvent(session.Profile(), boardId);
    if (!board) return;
    board->bpExperience += points;
    // Only the points beyond the reached level stay. At level 1 with 130 points and steps of 50,
    // 70 and 90, the board goes to level 3 and keeps 10. Without a next row the points stay as
    // they are.
    while (board->bpExperience > 0) {
        const BoardLevelConfigRecord* const next = LevelOf(session, boardId, board->level + 1);
        if (!next || board->bpExperience < next->experience) return;
        board->bpExperience -= next->experience;
        ++board->level;
    }
}

void ActivateBattlePass(Session& session, int boardId) {
    std::vector<GameBoardStructure>& events = session.Profile().gameBoards;
    const auto isRunning = [&](const GameBoardStructure& event) {
        // The time is tested here too, since an event that is over stays in the profile until
        // EndEvents runs.
        return event.type == GameBoardType::Generic && session.now < event.finish;
    };
    const auto find = [&](const auto& test) { return std::ranges::find_if(events, test); };
    auto board = find([&](const auto& event) { return isRunning(event) && event.boardId == boardId; });
    if (board == events.end()) board = find(isRunning);
    if (board == events.end()) throw Refusal(ServerResultCode::GAME_EVENT_VALIDATION_ERROR, "no event has a pass now");
    if (board->hasBattlePass) throw Refusal(ServerResultCode::ALREADY_PURCHASED);
    board->hasBattlePass = true;
}

void AddEvents(Requests& requests) {
    requests.On<BattlePassAwardRequest, BattlePassAwardResponse>(TakeAward);
}

}  // namespace hearth::server
