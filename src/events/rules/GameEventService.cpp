/*
 * Keeps the list of events that run and credits points to them. Once a second, as soon as the
 * server clock is synced and the board configuration is there, the list loses what is over and
 * gains what may begin; listeners are told after both. It holds ids and types alone, so the board
 * itself is looked up in the profile whenever it is asked for. Points come in through two hooks
 * that the constructor sets on the board controller, one for merges and one for dropped currency.
 */
#include "events/rules/GameEventService.h"

#include <algorithm>

#include "board/rules/BoardController.h"
#include "core/GameRegister.h"
#include "data/model/CurrentBoardContext.h"
#include "data/model/PlayerProfile.h"
#include "data/model/ServerClock.h"
#include "data/resources/EventBoardsConfig.h"
#include "economy/rules/BuffService.h"

namespace hearth {

namespace {

constexpr float SecondsBetweenRefreshes = 1;

}  // namespace

GameEventService::GameEventService()
    : profile_(GameRegister::Get<PlayerProfile>()),
      current_(GameRegister::Get<CurrentBoardContext>()),
      config_(GameRegister::Get<EventBoardsConfig>()),
      clock_(GameRegister::Get<ServerClock>()) {
    BoardController& board = GameRegister::Get<BoardController>();
    board.EventPointsForMerge = [this] { return AddBoardLessEventPoints(); };
    board.OnCurrencyDropped.Add(this, &GameEventService::OnCurrencyDropped);
}

void GameEventService::Tick(float deltaTime) {
    if (!clock_.IsSynced() || config_.Boards.empty()) return;
    untilRefresh_ -= deltaTime;
    if (untilRefresh_ > 0) return;
    // Set anew rather than added to, so a long frame leads to one refresh and not to several. As
    // it starts at 0, the first tick after the sync refreshes at once.
    untilRefresh_ = SecondsBetweenRefreshes;
    RefreshEvents();
}

void GameEventService::RefreshEvents() {
    const std::vector<EventBoardKey> before = active_;
    // What is over goes first, because CanBegin refuses a type that is still in the list. The
    // other way round, a waiting event would begin one refresh later.
    std::erase_if(active_, [this](const EventBoardKey& key) { return IsOver(key); });
    for (const Shared<GameBoardParams>& board : profile_.gameBoards)
        if (CanBegin(*board)) active_.push_back({board->boardId, board->type});
    // Compared with the copy after both steps, so an event that replaces another raises this once.
    if (active_ != before) Changed.Raise();
    Refreshed.Raise();
}

bool GameEventService::IsOver(const EventBoardKey& key) const {
    // A board that is gone from the profile counts as over. The finish itself is already too late:
    // with a finish of 100, the event is over at 100.
    const Shared<GameBoardParams> board = profile_.FindGameBoard(key.boardId);
    return !board || clock_.Now() >= board->finish || IsCompleted(*board);
}

bool GameEventService::CanBegin(const GameBoardParams& board) const {
    if (clock_.Now() >= board.finish || IsCompleted(board) || board.type == GameBoardType::Main) return false;
    // Sees what the loop in RefreshEvents has just added, so of two boards of one type the earlier
    // in the profile runs and the other waits.
    if (std::ranges::find(active_, board.type, &EventBoardKey::type) != active_.end()) return false;
    // A merge board can't be played without its configuration.
    return board.type == GameBoardType::BoardLess ||
           std::ranges::find(config_.Boards, board.boardId, &EventBoardConfig::boardId) != config_.Boards.end();
}

// One without a board has nothing more to offer then.
bool GameEventService::IsCompleted(const GameBoardParams& board) const {
    // After the last level it goes on until the awards of the reached levels are taken. Other
    // types end by time alone.
    return board.type == GameBoardType::BoardLess && IsMaxLevelReached(board) && !FindUnclaimedRewardLevel(board, true);
}

Shared<GameBoardParams> GameEventService::GetActiveEventBoard(GameBoardType type) const {
    const auto key = std::ranges::find(active_, type, &EventBoardKey::type);
    return key == active_.end() ? nullptr : profile_.FindGameBoard(key->boardId);
}

bool GameEventService::IsActive(int boardId) const {
    return std::ranges::find(active_, boardId, &EventBoardKey::boardId) != active_.end();
}

Shared<GameBoardParams> GameEventService::GetRunningEventBoard() const {
    // Goes by the profile and the time, not by the list, so neither type nor completion matters
    // here.
    const auto found =
        std::ranges::find_if(profile_.gameBoards, [this](const auto& board) { return clock_.Now() < board->finish; });
    return found == profile_.gameBoards.end() ? nullptr : *found;
}

// --- Points ---

int GameEventService::AddBoardLessEventPoints() {
    // Merges on other boards bring nothing. While the buff is active, one merge counts 2 instead
    // of 1.
    const Shared<GameBoardParams> board =
        current_.IsMainBoard() ? GetActiveEventBoard(GameBoardType::BoardLess) : nullptr;
    if (!board) return 0;
    const int points = GameRegister::Get<BuffService>().IsBuffActive(BuffKind::DoublingEventCurrency) ? 2 : 1;
    EventTrack::AddPoints(*board, points);
    return points;
}

void GameEventService::OnCurrencyDropped(AssetKind kind, int count, int) {
    if (const auto board = current_.BoardParams(); board && kind == AssetKind::GameBoardEvent_BpExperience)
        EventTrack::AddPoints(*board, count);
}

Maybe<EventTrack::Level> GameEventService::FindUnclaimedRewardLevel(const GameBoardParams& board,
                                                                    bool onlyAvailable) const {
    // The order of the configuration decides which is first. For a board at level 3,
    // `onlyAvailable` leaves out level 4 and above.
    for (const EventTrack::Level& level : config_.GetLevels(board.boardId))
        if (level.level > 0 && !level.rewards.empty() && (!onlyAvailable || level.level <= board.level) &&
            !EventTrack::IsTaken(board, level.level, false))
            return level;
    return {};
}

bool GameEventService::IsMaxLevelReached(const GameBoardParams& board) const {
    return !config_.GetLevel(board.boardId, board.level + 1);
}

}  // namespace hearth
