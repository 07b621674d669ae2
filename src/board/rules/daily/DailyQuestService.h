#pragma once

#include "board/rules/daily/DailyAnnouncements.h"
#include "board/rules/daily/DailyQuestTask.h"
#include "engine/base/Event.h"

namespace hearth {

class PlayerProfile;
class ServerClock;

// What there is to do today. The server counts, and its catalogue holds the tasks; between two catalogues the game
// counts on by itself, so that the player sees at once what is done.
class DailyQuestService {
public:
    // Until the day ends, so much time is kept for rewards that are on their way.
    static constexpr int Reserve = 15;  // seconds

    DailyQuestService();
    void Init();   // begins to count
    void Begin();  // the player is logged in: from now on what is done is also told

    const std::vector<DailyQuestTask>& Tasks() const { return tasks_; }
    const DailyQuestTask* Find(ProductType type) const;
    std::int64_t TimeLeft() const;  // of the day, in seconds
    // There is something left to do or to take, and time enough.
    bool IsActive() const;
    struct Count {
        int total = 0, done = 0;
    };
    Count CountTasks(bool claimedOnly) const;

    // What is done and not told yet.
    bool HasPendingCompletions() const { return !stamps_.empty(); }
    bool BuildAnnouncementQueue() { return announcements_.Build(stamps_); }
    std::optional<ProductType> NextAnnouncement(bool restart) { return announcements_.Next(restart); }
    bool IsMainQuestNext() { return BuildAnnouncementQueue() && announcements_.IsMainQuestNext(); }

    // Before rewards are taken: the server's counts are those that the player sees. Calls one of the two.
    void EnsureActual(Action onReady, Action onFail = nullptr);

    Event<> TaskCompleted;  // something has become ready
    Event<> Refreshed;      // there is a new day
    Event<> Ticked;         // once a second

private:
    Shared<CatalogSectionStructure> GetSection() const;
    void Refresh();  // a new task replaces that of its kind; none is taken away before the game ends
    void Recalculate();
    void AddProgress(ProductType type, int amount);
    bool IsSameAsServer(const CatalogSectionStructure& section) const;
    void Tick();

    PlayerProfile& profile_;
    ServerClock& clock_;
    std::vector<DailyQuestTask> tasks_;
    std::vector<DailyAnnouncements::Stamp> stamps_;
    DailyAnnouncements announcements_;
    std::int64_t lastSectionExpiry_ = 0;
    bool hasBegun_ = false, isRefreshing_ = false;
};

}  // namespace hearth
