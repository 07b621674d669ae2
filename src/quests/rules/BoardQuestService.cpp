/*
 * Tells how the quests of the current event board stand, and asks the server to complete one. The
 * checks build on each other: IsActive needs IsUnlocked without IsCompleted, and CanComplete adds
 * the price in stars. They keep no results, but read the board context and the profile at each
 * call. Init must run for the quest tables to follow later profiles and configs.
 */
#include "quests/rules/BoardQuestService.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "data/model/CurrentBoardContext.h"
#include "data/model/GameBoardParams.h"
#include "data/model/PlayerProfile.h"
#include "data/resources/EventBoardsConfig.h"
#include "data/resources/ResourceManager.h"
#include "data/sync/ConfigService.h"
#include "data/sync/ProgressSyncService.h"
#include "quests/rules/QuestRequest.h"

namespace hearth {

BoardQuestService::BoardQuestService()
    : board_(GameRegister::Get<CurrentBoardContext>()), profile_(GameRegister::Get<PlayerProfile>()) {}

void BoardQuestService::Init() {
    ProgressSyncService& sync = GameRegister::Get<ProgressSyncService>();
    sync.ProfileApplied.Add(this, &BoardQuestService::ApplyBoardQuestParams);
    sync.ProfileReceived.Add(this, &BoardQuestService::ApplyBoardQuestParams);
    GameRegister::Get<ConfigService>().ConfigsReceived.Add([this](const ConfigsPush&) { ApplyBoardQuestParams(); });
}

void BoardQuestService::ApplyBoardQuestParams() {
    // Goes through the boards of the profile, not just the current one. A board without a quest
    // table in the config is passed over.
    for (const Shared<GameBoardParams>& board : profile_.gameBoards)
        if (QuestTable* const quests = GameRegister::Get<EventBoardsConfig>().GetQuests(board->boardId))
            GameRegister::Get<ResourceManager>().ApplyQuestParams(board->unlockedQuestsParams, *quests);
}

std::vector<BoardQuestService::Quest> BoardQuestService::ActiveQuests() const {
    std::vector<Quest> active;
    // A board without a quest table gives an empty list.
    if (const QuestTable* const quests = board_.Quests())
        for (const auto& [id, quest] : *quests)
            if (IsActive(*quest)) active.push_back(quest);
    return active;
}

bool BoardQuestService::IsUnlocked(const QuestResource& quest) const {
    const Shared<GameBoardParams> board = board_.BoardParams();
    // A quest is unlocked when the board's params have an entry with its id. Without a board
    // nothing is unlocked.
    return board && std::ranges::count(board->unlockedQuestsParams, quest.id, &QuestParamsStructure::id) != 0;
}

bool BoardQuestService::IsCompleted(int questId) const {
    return board_.CompletedQuestIds().contains(questId);
}

bool BoardQuestService::IsActive(const QuestResource& quest) const {
    // The level is the player's own, from the profile, while completed ids and stars are the
    // board's.
    return IsUnlocked(quest) && !IsCompleted(quest) && profile_.Level() >= quest.requiredLevel;
}

bool BoardQuestService::CanComplete(const QuestResource& quest) const {
    return IsActive(quest) && board_.Stars() >= quest.requireStars;
}

void BoardQuestService::CompleteQuest(const Quest& quest, Callback<void(bool)> onComplete) {
    // The two checks keep their own copy of the Shared quest but a bare pointer to this service,
    // which must therefore live as long as the request may call them.
    const QuestRequest request{.quest = quest,
                               .boardId = board_.BoardId,
                               .canComplete = [=, this] { return CanComplete(*quest); },
                               .isCompleted = [=, this] { return IsCompleted(*quest); }};
    request.Send(std::move(onComplete));
}

}  // namespace hearth
