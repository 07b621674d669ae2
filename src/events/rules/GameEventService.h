#pragma once

#include <vector>

#include "core/Ticker.h"
#include "engine/base/Event.h"
#include "events/rules/EventTrack.h"

namespace hearth {

class CurrentBoardContext;
class EventBoardsConfig;
class PlayerProfile;
class ServerClock;

// Which events are running. There is at most one of each type at a time: those with a merge board of their own, and
// those for which the merges on the main board count.
class GameEventService : public ITickable {
public:
    GameEventService();
    void Tick(float deltaTime) override;
    // Begins and ends events as the player's boards and the time say. Happens once a second by itself.
    void RefreshEvents();

    Event<> Changed;    // others are running than before
    Event<> Refreshed;  // once a second, for those who tell how long there still is

    // None when no event of this type runs.
    Shared<GameBoardParams> GetActiveEventBoard(GameBoardType type) const;
    bool HasActiveEvent(GameBoardType type) const { return bool(GetActiveEventBoard(type)); }
    bool IsActive(int boardId) const;
    // The first board whose time isn't over, also of an event that waits for another one's end.
    Shared<GameBoardParams> GetRunningEventBoard() const;

    // What a merge brings, counted at once; 0 where it brings nothing.
    int AddBoardLessEventPoints();
    // The first free award that wasn't taken: with `onlyAvailable` of the levels that are reached.
    Maybe<EventTrack::Level> FindUnclaimedRewardLevel(const GameBoardParams& board, bool onlyAvailable) const;
    bool IsMaxLevelReached(const GameBoardParams& board) const;

private:
    bool IsOver(const EventBoardKey& key) const;
    bool CanBegin(const GameBoardParams& board) const;
    bool IsCompleted(const GameBoardParams& board) const;
    void OnCurrencyDropped(AssetKind kind, int count, int ix);

    PlayerProfile& profile_;
    CurrentBoardContext& current_;
    EventBoardsConfig& config_;
    ServerClock& clock_;
    std::vector<EventBoardKey> active_;
    float untilRefresh_ = 0;
};

}  // namespace hearth
