#include "quests/rules/QuestManager.h"

#include <algorithm>
#include <ranges>

#include "core/GameRegister.h"
#include "data/model/PlayerProfile.h"
#include "data/resources/ResourceManager.h"
#include "engine/base/Log.h"
#include "quests/rules/QuestScene.h"

namespace hearth {

QuestManager::QuestManager()
    : profile_(GameRegister::Get<PlayerProfile>()), resources_(GameRegister::Get<ResourceManager>()) {}

// --- How a quest stands ---

bool QuestManager::IsUnlocked(const QuestResource& quest) const {
    return profile_.UnlockedQuestIds().contains(quest.id);
}

bool QuestManager::IsCompleted(int questId) const {
    return profile_.completedQuestIds.contains(questId);
}

bool QuestManager::IsCompletedThisRun(int questId) const {
    return IsCompleted(questId) && std::ranges::find(completedThisRun_, questId) != completedThisRun_.end();
}

bool QuestManager::IsLatestCompleted(int questId) const {
    return IsCompleted(questId) && std::ranges::none_of(resources_.GetQuest(questId)->UnlockQuestsId(),
                                                        [this](int next) { return IsCompleted(next); });
}

bool QuestManager::IsActive(const QuestResource& quest) const {
    return IsReleased(quest) && IsUnlocked(quest) && !IsCompleted(quest) && profile_.Level() >= quest.requiredLevel;
}

bool QuestManager::IsLevelLocked(const QuestResource& quest) const {
    return IsReleased(quest) && IsUnlocked(quest) && !IsCompleted(quest) && profile_.Level() < quest.requiredLevel;
}

bool QuestManager::CanComplete(const QuestResource& quest) const {
    return IsUnlocked(quest) && !IsCompleted(quest) && profile_.Level() >= quest.requiredLevel &&
           profile_.Stars() >= quest.requireStars;
}

bool QuestManager::CanComplete(int questId) const {
    return std::ranges::any_of(ActiveQuests(),
                               [&](const Quest& quest) { return quest->id == questId && CanComplete(*quest); });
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

std::vector<QuestManager::Quest> QuestManager::UpcomingQuests() const {
    constexpr std::size_t Most = 4;
    std::vector<Quest> quests = Filter([this](const QuestResource& quest) { return IsLevelLocked(quest); });
    std::ranges::sort(quests, {}, [](const Quest& quest) { return std::pair(quest->requiredLevel, quest->id); });
    if (quests.size() > Most) quests.resize(Most);
    return quests;
}

std::vector<QuestManager::Quest> QuestManager::GetQuests(RequireCheck check) const {
    constexpr int LevelsAhead = 2;
    return Filter([&](const QuestResource& quest) {
        if (!IsReleased(quest) || IsCompleted(quest)) return false;
        if (check == RequireCheck::AnyUnlock) return true;
        if (!IsUnlocked(quest)) return false;
        if (quest.requiredLevel == 0 || check == RequireCheck::None) return true;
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

void QuestManager::InvalidateAll(bool init, bool resetSceneObjects) {
    if (!isSceneReady_ && !init) return;
    isSceneReady_ = true;
    QuestScene& scene = GameRegister::Get<QuestScene>();
    scene.ApplyObjects(resetSceneObjects);
    scene.SpawnMarkers();
    RaiseCompletableQuestsChanged();
    Invalidated.RaiseGuarded("Invalidated");
}

void QuestManager::RaiseCompletableQuestsChanged() {
    CompletableQuestsChanged.RaiseGuarded("CompletableQuestsChanged", GetCompletableQuests());
}

void QuestManager::CompleteQuest(const Quest&, Callback<void(bool)> onComplete) {
    NotYet("completing a quest");
    onComplete(false);
}

void QuestManager::PlayCompletion(const Quest&) {
    NotYet("showing a completed quest");
}

void QuestManager::RaiseQuestEvent(const Quest& quest, QuestEvent event) {
    OnQuestProgressChanged.RaiseGuarded("OnQuestProgressChanged", quest, event);
}

void QuestManager::RaiseQuestDialogEvent(const Quest& quest, QuestEvent event,
                                         const Shared<const DialogResource>& dialog) {
    OnQuestProgressChangedDialogStarted.RaiseGuarded("OnQuestProgressChangedDialogStarted", quest, event, dialog);
}

}  // namespace hearth
