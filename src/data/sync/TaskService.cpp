/*
 * Keeps a copy of the open orders and compares it with the items on the board and in the
 * inventory. UpdateActiveTasks replaces the copy and the table of highest levels together; the
 * queries read both and change nothing. CompleteTask sends the chosen items to the server, and the
 * orders and the profile in its answer flow back through UpdateActiveTasks and ProgressSyncService
 * before the caller hears the result.
 */
#include "data/sync/TaskService.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "core/NumberUtils.h"
#include "core/collections/CollectionUtils.h"
#include "data/model/CurrentBoardContext.h"
#include "data/model/PlayerProfile.h"
#include "data/resources/ResourceManager.h"
#include "data/sync/AskServer.h"
#include "data/sync/ProgressSyncService.h"
#include "engine/base/Log.h"
#include "engine/record/LogText.h"
#include "notices/MessageBoxService.h"
#include "protocol/message/ProgressMessages.h"
#include "protocol/record/ProfileRecords.h"

namespace hearth {

namespace {

// Merges the star awards into one at the front: stars 5, an item, stars 10 become stars 15, then
// the item. A list whose stars add up to nothing stays as it is.
void GatherStars(std::vector<GenericAwardStructure>& awards) {
    const auto isStars = [](const GenericAwardStructure& award) { return award.assetKind == AssetKind::STARS; };
    std::int64_t stars = 0;
    for (const GenericAwardStructure& award : awards)
        if (isStars(award)) stars += award.count;
    if (stars <= 0) return;
    // Must come before the insert, or the merged award would be erased too.
    std::erase_if(awards, isStars);
    awards.insert(awards.begin(), {.assetKind = AssetKind::STARS, .count = NumberUtils::toInt(stars)});
}

}  // namespace

void TaskService::UpdateActiveTasks(const QuestTasksStructure& tasks) {
    activeTasks_ = tasks.activeTasks;
    maxRequiredLevels_.clear();
    const ResourceManager& resources = GameRegister::Get<ResourceManager>();
    for (QuestTaskStructure& task : activeTasks_) {
        GatherStars(task.awards);
        for (const int id : task.requiredItems)
            if (const auto& item = resources.GetItem(id)) {
                // The first item of a family sets the level, later ones can only raise it: 3, then
                // 7, then 5 leaves 7.
                int& level = maxRequiredLevels_.try_emplace(item->family, item->level).first->second;
                level = std::max(level, item->level);
            }
    }
    // Raised once orders and levels are both rebuilt, so a listener may already use the queries.
    ActiveTasksChanged.Raise(activeTasks_);
    LogMessage("UpdateActiveTasks>>>>>>" + LogText(tasks));
}

// The pointer goes into activeTasks_ and holds only until the next UpdateActiveTasks.
const QuestTaskStructure* TaskService::Find(int taskId) const {
    const auto found = std::ranges::find(activeTasks_, taskId, &QuestTaskStructure::id);
    return found == activeTasks_.end() ? nullptr : &*found;
}

bool TaskService::IsItemRequired(int itemId) const {
    return std::ranges::any_of(activeTasks_, [itemId](const QuestTaskStructure& task) {
        return std::ranges::find(task.requiredItems, itemId) != task.requiredItems.end();
    });
}

bool TaskService::IsBelowRequiredLevel(const ItemResource& item) const {
    const auto level = maxRequiredLevels_.find(item.family);
    // Strictly below: with level 7 asked for, an item of level 6 counts and one of level 7
    // doesn't. A family that no order asks for gives false.
    return level != maxRequiredLevels_.end() && item.level < level->second;
}

std::vector<GridItemHolder> TaskService::GetItemHolders(int itemId) const {
    std::vector<GridItemHolder> holders = GameRegister::Get<CurrentBoardContext>().ItemRefsById(itemId);
    CollectionUtils::addAll(holders, GameRegister::Get<PlayerProfile>().FindInventoryItems(itemId));
    return holders;
}

bool TaskService::CanComplete(const QuestTaskStructure& task) const {
    return std::ranges::all_of(task.requiredItems, [this](int id) { return HasItem(id); });
}

bool TaskService::CanCompleteTask(int taskId) const {
    const QuestTaskStructure* const task = Find(taskId);
    return task && CanComplete(*task);
}

void TaskService::CompleteTask(const QuestTaskStructure& task, std::vector<int> uids, Callback<void(bool)> onComplete) {
    const auto finish = [=, this](ServerResultCode code) {
        const bool isDone = code == ServerResultCode::OK;
        if (isDone)
            TaskCompleted.Raise();
        else
            GameRegister::Get<MessageBoxService>().ShowServerProblem(code);
        onComplete(isDone);
    };
    const auto request = MakeShared<CompleteTaskRequest>();
    // Only the id is taken from the order, before sending. The answer may replace activeTasks_,
    // and a reference into it wouldn't survive that.
    request->taskId = task.id;
    request->gridItems = std::move(uids);
    AskServer<CompleteTaskResponse>(
        request,
        [=, this](const CompleteTaskResponse& response) {
            if (response.questTasks) UpdateActiveTasks(*response.questTasks);
            if (response.profile)
                GameRegister::Get<ProgressSyncService>().ApplyProfile(*response.profile, true, false, false);
            // Comes after the new orders and profile are applied, so listeners of TaskCompleted
            // and the caller see the state after the hand-in. A refusal in the answer takes this
            // way too and shows its message.
            finish(response.ResultCode());
        },
        finish);
}

}  // namespace hearth
