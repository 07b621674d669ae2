/*
 * Works out from the profile and the quest table how each quest stands, and keeps the home and the
 * listeners up to date. The checks are made afresh at each call, and the lists are the table
 * filtered through them. Init ties the signals of board, sync and config to ApplyQuestParams,
 * InvalidateAll and RaiseCompletableQuestsChanged. The methods that play a completion share
 * isHomeHeld_, isResetDue_, changeToCome_ and knownCompleted_ with the refresh here.
 */
#include "quests/rules/QuestManager.h"

#include <algorithm>
#include <cmath>
#include <ranges>

#include "board/rules/BoardController.h"
#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "core/logging/AnalyticsService.h"
#include "core/logging/MobileLogger.h"
#include "data/model/PlayerProfile.h"
#include "data/resources/ResourceManager.h"
#include "data/store/SceneStateTable.h"
#include "data/sync/ConfigService.h"
#include "data/sync/ProgressSyncService.h"
#include "engine/record/Enum.h"
#include "quests/rules/QuestScene.h"

namespace hearth {

QuestManager::QuestManager()
    : profile_(GameRegister::Get<PlayerProfile>()), resources_(GameRegister::Get<ResourceManager>()) {}

void QuestManager::Init(bool productionQuestsOnly) {
    productionQuestsOnly_ = productionQuestsOnly;
    BoardController& board = GameRegister::Get<BoardController>();
    board.OnItemsMerged.Add([this](auto&&...) { RaiseCompletableQuestsChanged(); });
    board.OnItemDropped.Add([this](auto&&...) { RaiseCompletableQuestsChanged(); });
    board.OnCurrencyDropped.Add([this](AssetKind kind, int, int) {
        // Of the currencies, only stars are compared with what a quest requires.
        if (kind == AssetKind::STARS) RaiseCompletableQuestsChanged();
    });
    ProgressSyncService& sync = GameRegister::Get<ProgressSyncService>();
    sync.ProfileApplied.Add(this, &QuestManager::ApplyQuestParams);
    sync.ProfileReceived.Add(this, &QuestManager::ApplyQuestParams);
    // An answer refreshes the home without a reset; only a revert, which may take completed quests
    // back, asks for one.
    sync.Answered.Add([this] { InvalidateAll(false, false); });
    sync.ProgressReverted.Add(this, &QuestManager::OnProgressReverted);
    // A new table of quests knows nothing of this player.
    GameRegister::Get<ConfigService>().ConfigsReceived.Add([this](const ConfigsPush&) {
        // The params go first, so that the refresh lists the quests with this player's values.
        ApplyQuestParams();
        InvalidateAll(false, false);
    });
}

// --- How a quest stands ---

bool QuestManager::IsUnlocked(const QuestResource& quest) const {
    return profile_.UnlockedQuestIds().contains(quest.id);
}

bool QuestManager::IsCompleted(int questId) const {
    return profile_.completedQuestIds.contains(questId);
}

bool QuestManager::IsCompletedThisRun(int questId) const {
    // The profile is asked as well, since a revert can take a quest back while its id stays in
    // completedThisRun_.
    return IsCompleted(questId) && std::ranges::find(completedThisRun_, questId) != completedThisRun_.end();
}

bool QuestManager::IsLatestCompleted(int questId) const {
    // True when none of the quests it unlocks is completed, and so also when it unlocks none.
    return IsCompleted(questId) && std::ranges::none_of(resources_.GetQuest(questId)->UnlockQuestsId(),
                                                        [this](int next) { return IsCompleted(next); });
}

bool QuestManager::IsActive(const QuestResource& quest) const {
    return IsReleased(quest) && IsUnlocked(quest) && !IsCompleted(quest) && profile_.Level() >= quest.requiredLevel;
}

bool QuestManager::IsLevelLocked(const QuestResource& quest) const {
    // Differs from IsActive in the level alone: a released, unlocked quest that isn't completed is
    // always exactly one of the two.
    return IsReleased(quest) && IsUnlocked(quest) && !IsCompleted(quest) && profile_.Level() < quest.requiredLevel;
}

bool QuestManager::CanComplete(const QuestResource& quest) const {
    // IsReleased is not asked here. The overload by id and GetCompletableQuests add it through
    // IsActive.
    return IsUnlocked(quest) && !IsCompleted(quest) && profile_.Level() >= quest.requiredLevel &&
           profile_.Stars() >= quest.requireStars;
}

bool QuestManager::CanComplete(int questId) const {
    return std::ranges::any_of(ActiveQuests(),
                               [&](const Quest& quest) { return quest->id == questId && CanComplete(*quest); });
}

QuestManager::Quest QuestManager::GetMissedCompletion() const {
    const auto quest = resources_.Quests().find(GameRegister::Get<SceneStateTable>().QuestToShow());
    // The check of IsCompleted drops a stored quest that the profile no longer counts as
    // completed.
    if (!GameSettings::IsVisibleMeta || quest == resources_.Quests().end() || !IsCompleted(quest->first))
        return nullptr;
    return quest->second;
}

// --- Lists ---

template <class Test>
std::vector<QuestManager::Quest> QuestManager::Filter(Test test) const {
    std::vector<Quest> result;
    for (const Quest& quest : resources_.Quests() | std::views::values)
        if (test(*quest)) result.push_back(quest);
    return result;
}

std::vector<QuestManager::Quest> QuestManager::AllQuests() const {
    return Filter([this](const QuestResource& quest) { return IsReleased(quest); });
}

std::vector<QuestManager::Quest> QuestManager::ActiveQuests() const {
    return Filter([this](const QuestResource& quest) { return IsActive(quest); });
}

std::vector<QuestManager::Quest> QuestManager::GetCompletableQuests() const {
    return Filter([this](const QuestResource& quest) { return IsActive(quest) && CanComplete(quest); });
}

QuestManager::Quest QuestManager::GetDearestCompletableQuest() const {
    const std::vector<Quest> quests = GetCompletableQuests();
    const auto dearest = std::ranges::max_element(quests, {}, [](const Quest& quest) { return quest->requireStars; });
    // Among equal prices the first in the table is taken. An empty list gives null.
    return dearest == quests.end() ? nullptr : *dearest;
}

std::vector<QuestManager::Quest> QuestManager::UpcomingQuests() const {
    constexpr std::size_t Most = 4;
    // What waits for more than the highest level never comes: it only stands in the story's table.
    std::vector<Quest> quests = Filter([this](const QuestResource& quest) {
        return IsLevelLocked(quest) && quest.requiredLevel <= resources_.MaxLevel();
    });
    // Sorted before the cut, so the nearest levels remain. Within one level the lower id comes
    // first.
    std::ranges::sort(quests, {}, [](const Quest& quest) { return std::pair(quest->requiredLevel, quest->id); });
    if (quests.size() > Most) quests.resize(Most);
    return quests;
}

std::vector<QuestManager::Quest> QuestManager::GetQuests(RequireCheck check) const {
    constexpr int LevelsAhead = 2;
    return Filter([&](const QuestResource& quest) {
        if (!IsReleased(quest) || IsCompleted(quest)) return false;
        // Comes before the test of IsUnlocked, so this check lets quests through that are still
        // locked.
        if (check == RequireCheck::AnyUnlock) return true;
        if (!IsUnlocked(quest)) return false;
        if (quest.requiredLevel == 0 || check == RequireCheck::None) return true;
        // At level 5, LevelAhead takes in quests up to level 7, and the plain level check those up
        // to 5.
        return profile_.Level() + (check == RequireCheck::LevelAhead ? LevelsAhead : 0) >= quest.requiredLevel;
    });
}

std::vector<int> QuestManager::GetDefaultUnlockedQuestIds() const {
    std::vector<int> ids;
    for (const auto& [id, quest] : resources_.Quests())
        if (quest->unlockedByDefault) ids.push_back(id);
    return ids;
}

Ref<IQuestObjectsReference> QuestManager::GetObjectsReference(int questId) const {
    return GameRegister::Get<QuestScene>().GetObjectsReference(questId);
}

// --- What changes ---

void QuestManager::ApplyQuestParams() {
    resources_.ApplyQuestParams(profile_.UnlockedQuestsParams(), resources_.Quests());
}

// Brings objects, markers and lists in line with the profile. While the home is held, a call only
// leaves its wish for a reset in isResetDue_: after calls with false, true and false it is true,
// and EndChange then makes one refresh with a reset.
void QuestManager::InvalidateAll(bool init, bool resetSceneObjects) {
    // Calls before the first one with `init` are dropped and not remembered, as that first one
    // does the whole work anyway.
    if (!isSceneReady_ && !init) return;
    // The player is watching, or soon will: the home is brought up to date when that is over.
    if (isHomeHeld_ && !init) return void(isResetDue_ |= resetSceneObjects);
    // Runs once. The quests completed by now are what later reverts are compared with, and a
    // completion that was agreed but never shown becomes the change to come.
    if (!std::exchange(isSceneReady_, true)) {
        knownCompleted_ = profile_.completedQuestIds;
        if (const Quest missed = GetMissedCompletion()) changeToCome_ = missed->id;
    }
    const double start = Clock::Get().RealTime();
    QuestScene& scene = GameRegister::Get<QuestScene>();
    scene.ApplyObjects(resetSceneObjects);
    scene.SpawnMarkers();
    RaiseCompletableQuestsChanged();
    Invalidated.Raise();
    MobileLogger::Log(Format("InvalidateAll run in {0} ms", std::lround((Clock::Get().RealTime() - start) * 1000)));
}

void QuestManager::OnProgressReverted() {
    // A revert that leaves the completed quests as they were needs no new look of the home.
    if (profile_.completedQuestIds == knownCompleted_) return;
    // When the awaited quest was taken back, its change is dropped, which also frees the home for
    // the refresh below. While a completion is playing the hold stays, and the reset waits for
    // EndChange.
    if (!IsCompletingQuest && !IsCompleted(changeToCome_)) DropChange();
    InvalidateAll(false, true);
    knownCompleted_ = profile_.completedQuestIds;
}

void QuestManager::RaiseCompletableQuestsChanged() {
    // Raised without comparing with the list before, so listeners may get the same quests again.
    CompletableQuestsChanged.Raise(GetCompletableQuests());
}

// --- What others hear ---

namespace {

// An exception from a handler ends here. It is logged with the event and the quest's id, which is
// left empty for a null quest, and the caller goes on: a faulty listener can't stop a completion
// halfway.
template <class Raise>
void RaiseEvent(const char* name, const Shared<QuestResource>& quest, QuestEvent event, Raise raise) {
    try {
        raise();
    } catch (const std::exception& error) {
        const std::string message = Format("Exception in {0}({1}, {2}) handler: {3}", name,
                                           quest ? std::to_string(quest->id) : "", EnumName(event), error.what());
        GameRegister::Get<AnalyticsService>().LogException(message, error);
        MobileLogger::Error(message, error, true);
    }
}

}  // namespace

void QuestManager::RaiseQuestEvent(const Quest& quest, QuestEvent event) {
    RaiseEvent("OnQuestProgressChanged", quest, event, [&] { OnQuestProgressChanged.RaiseStrict(quest, event); });
}

void QuestManager::RaiseQuestDialogEvent(const Quest& quest, QuestEvent event,
                                         const Shared<const DialogResource>& dialog) {
    RaiseEvent("OnQuestProgressChangedDialogStarted", quest, event,
               [&] { OnQuestProgressChangedDialogStarted.RaiseStrict(quest, event, dialog); });
}

}  // namespace hearth
