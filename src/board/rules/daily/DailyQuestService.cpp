/*
 * Keeps the daily tasks and their counts between answers of the server. Events of play raise the
 * local counts, while a changed catalogue replaces them. Both paths end in Recalculate, which
 * stamps finished tasks for the announcements. Init connects the events and starts a tick per
 * second, which asks for a new catalogue when the section has run out. Begin marks the point from
 * which finished daily tasks count as news.
 */
#include "board/rules/daily/DailyQuestService.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "core/Wait.h"
#include "data/model/PlayerProfile.h"
#include "data/model/ServerClock.h"
#include "data/sync/ProgressSyncService.h"
#include "data/sync/TaskService.h"
#include "economy/rules/CatalogService.h"
#include "engine/frame/Routine.h"
#include "net/NetworkMonitor.h"

namespace hearth {

DailyQuestService::DailyQuestService()
    : profile_(GameRegister::Get<PlayerProfile>()), clock_(GameRegister::Get<ServerClock>()) {}

void DailyQuestService::Init() {
    // One action may count for several kinds of tasks, so the loop doesn't stop at the first
    // match.
    GameRegister::Get<ProgressSyncService>().ActionRecorded.Add([this](const MergeActionStructure& done) {
        for (const DailyTaskKind& kind : DailyTaskKinds)
            if (kind.action == done.action) AddProgress(kind.type, 1);
    });
    profile_.CreditsChanged.Add([this](int change) {
        // A change of -30 adds 30 to what was spent; gains are ignored.
        if (change < 0) AddProgress(ProductType::DailyQuest_SpentCredits, -change);
    });
    GameRegister::Get<TaskService>().TaskCompleted.Add(
        [this] { AddProgress(ProductType::DailyQuest_CompleteTasks, 1); });
    // Not after other answers of the server: they bring no new counts, and would put those of the last catalogue back.
    profile_.CatalogChanged.Add(this, &DailyQuestService::Refresh);
    CoroutineManager::Start(Routine::From([this]() -> Routine {
        while (true) {
            Tick();
            co_await Seconds(1);
        }
    }));
}

void DailyQuestService::Begin() {
    // Must come before the flag is set: daily tasks that are already complete then get the stamp 0
    // and aren't told as new.
    Refresh();
    hasBegun_ = true;
    Refreshed.Raise();
}

// --- What there is ---

const DailyQuestTask* DailyQuestService::Find(ProductType type) const {
    const auto task = std::ranges::find(tasks_, type, &DailyQuestTask::productType);
    return task == tasks_.end() ? nullptr : &*task;
}

Shared<CatalogSectionStructure> DailyQuestService::GetSection() const {
    return profile_.GetCatalogSection(CatalogSectionId::DailyQuests);
}

// Negative once the section has run out, and also before any section was seen, as the expiry is
// then still 0.
std::int64_t DailyQuestService::TimeLeft() const {
    return lastSectionExpiry_ - clock_.Now();
}

bool DailyQuestService::IsActive() const {
    return GetSection() && TimeLeft() > Reserve &&
           std::ranges::any_of(tasks_, [](const DailyQuestTask& task) { return !task.IsClaimed(); });
}

// With three daily tasks, two complete and one of these claimed, `done` is 1 for claimedOnly and 2
// otherwise; the total is 3 both times.
DailyQuestService::Count DailyQuestService::CountTasks(bool claimedOnly) const {
    Count count;
    for (const DailyQuestTask& task : tasks_) {
        if (!task.IsDaily()) continue;
        ++count.total;
        if (task.IsComplete() && (task.IsClaimed() || !claimedOnly)) ++count.done;
    }
    return count;
}

// --- Counting ---

void DailyQuestService::AddProgress(ProductType type, int amount) {
    const auto task = std::ranges::find(tasks_, type, &DailyQuestTask::productType);
    // A task that isn't offered, or has no count, ignores the event.
    if (task == tasks_.end() || !task->progress) return;
    task->progress->current += amount;
    Recalculate();
}

void DailyQuestService::Refresh() {
    const auto section = GetSection();
    if (section) {
        // Another expiry means a new set of tasks, whose types may be told again. The comparison
        // has to come before the next line overwrites the old value.
        if (section->expiryTime != lastSectionExpiry_) announcements_.Clear();
        const bool isFirst = std::exchange(lastSectionExpiry_, section->expiryTime) == 0;
        for (const Shared<ProductStructure>& product : section->products) {
            DailyQuestTask task(*product);
            if (!task.IsDaily() && task.productType != ProductType::DailyQuest_Main) continue;
            const auto known = std::ranges::find(tasks_, task.productType, &DailyQuestTask::productType);
            if (known == tasks_.end())
                tasks_.push_back(std::move(task));
            else
                *known = std::move(task);
        }
        // The player has reached the level from which on there are tasks.
        if (isFirst && hasBegun_) Refreshed.Raise();
    }
    Recalculate();
}

// Gives what is ready a stamp, in the order in which it became so, and takes it from what is no longer.
void DailyQuestService::Recalculate() {
    const std::int64_t now = clock_.Now();
    // Keeps stamps of the same moment apart, because DailyAnnouncements tells just one task per
    // stamp. Two tasks finished at 1000 get 1000 and 1001, and the main quest 1002, so it comes
    // last.
    std::int64_t index = 0;
    const auto stampOf = [this](ProductType type) {
        return std::ranges::find(stamps_, type, &DailyAnnouncements::Stamp::type);
    };
    const auto drop = [&](ProductType type) {
        if (const auto stamp = stampOf(type); stamp != stamps_.end()) stamps_.erase(stamp);
    };

    bool areAllComplete = true, isAdded = false;
    for (const DailyQuestTask& task : tasks_) {
        if (!task.IsDaily()) continue;
        // Claimed tasks still count as complete here, so the main quest isn't held up by rewards
        // already taken.
        areAllComplete = areAllComplete && task.IsComplete();
        if (!task.IsComplete() || task.IsClaimed() || task.expiryTime <= now) {
            // Without its stamp the task also leaves the queue of announcements at the next Build.
            drop(task.productType);
        } else if (stampOf(task.productType) == stamps_.end()) {
            stamps_.push_back({task.productType, hasBegun_ ? now + index++ : 0});
            isAdded = true;
        }
    }

    const DailyQuestTask* const main = Find(ProductType::DailyQuest_Main);
    if (!areAllComplete || !main || main->expiryTime <= now || main->IsClaimed()) {
        drop(ProductType::DailyQuest_Main);
    } else if (stampOf(ProductType::DailyQuest_Main) == stamps_.end()) {
        // Unlike the daily tasks it gets a real time even before Begin, so it is told in each run
        // until claimed.
        stamps_.push_back({ProductType::DailyQuest_Main, now + index});
        isAdded = true;
    }
    // Raised once at the end, when the stamps are complete, however many tasks were added.
    if (isAdded) TaskCompleted.Raise();
}

// --- The server ---

bool DailyQuestService::IsSameAsServer(const CatalogSectionStructure& section) const {
    return std::ranges::all_of(section.products, [this](const Shared<ProductStructure>& product) {
        // Products that are no daily task or have no requirement can't differ, so they pass.
        if (!IsDailyTask(product->productType) || !product->productRequirement) return true;
        const DailyQuestTask* const task = Find(product->productType);
        return task && task->progress && task->progress->required == product->productRequirement->required &&
               task->progress->current == product->productRequirement->current;
    });
}

// Goes on at once if the section still runs and no finished task awaits its reward, or if the
// local counts equal the server's. Otherwise a new catalogue is requested first, and its outcome
// decides which callback runs.
void DailyQuestService::EnsureActual(Action onReady, Action onFail) {
    const auto section = GetSection();
    const auto isWaiting = [](const DailyQuestTask& task) { return task.IsComplete() && !task.IsClaimed(); };
    if (section && !tasks_.empty() && !section->products.empty() &&
        ((TimeLeft() > 0 && std::ranges::none_of(tasks_, isWaiting)) || IsSameAsServer(*section)))
        onReady();
    else
        GameRegister::Get<CatalogService>().RequestCatalog(std::move(onReady), std::move(onFail));
}

void DailyQuestService::Tick() {
    if (!GetSection()) return;
    // The flag keeps the ticks from sending a second request while one is under way. Both outcomes
    // clear it, so after a failure a later tick tries again.
    if (TimeLeft() <= 0 && !isRefreshing_ && GameRegister::Get<NetworkMonitor>().IsServerReachable()) {
        isRefreshing_ = true;
        GameRegister::Get<CatalogService>().RequestCatalog(
            [this] {
                isRefreshing_ = false;
                Refreshed.Raise();
            },
            [this] { isRefreshing_ = false; });
    }
    Ticked.Raise();
}

}  // namespace hearth
