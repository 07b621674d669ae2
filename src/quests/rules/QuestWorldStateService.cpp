/*
 * Works out from the walking ranges and the state of the quests who is in the home, and checks
 * remembered places against the story. The ranges are turned into edges between quests once, kept
 * in ranges_, and replaced when new configs change them. Questions about people compare those
 * edges with what QuestManager says at that moment. Places and looks are saved only after the
 * first Invalidated has set mayWrite_, and the table is wiped as a whole when it no longer fits
 * the story.
 */
#include "quests/rules/QuestWorldStateService.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "data/resources/ResourceManager.h"
#include "data/store/SceneStateTable.h"
#include "data/sync/ConfigService.h"
#include "data/sync/ProgressSyncService.h"
#include "protocol/message/ConfigsPush.h"
#include "quests/rules/QuestManager.h"

namespace hearth {

QuestWorldStateService::QuestWorldStateService()
    : quests_(GameRegister::Get<QuestManager>()),
      resources_(GameRegister::Get<ResourceManager>()),
      table_(GameRegister::Get<SceneStateTable>()) {}

void QuestWorldStateService::Init() {
    GameRegister::Get<ProgressSyncService>().ProgressReverted.Add(this, &QuestWorldStateService::ResetTableIfNeeded);
    // Configs that carry neither ranges nor quests can't change the edges and are passed over.
    GameRegister::Get<ConfigService>().ConfigsReceived.Add([this](const ConfigsPush& configs) {
        if (configs.rangeOfQuests || configs.quests) OnConfigsReceived();
    });
    quests_.Invalidated.Add(this, &QuestWorldStateService::BeginToWrite);
}

// --- Who is where ---

QuestWorldStateService::Ranges QuestWorldStateService::BuildRanges() const {
    // One unknown or unreleased quest in a range makes the whole range count for nothing, rather
    // than leaving a shortened one.
    const auto find = [this](const std::vector<int>& range) {
        const QuestTable& quests = resources_.Quests();
        const bool isReleased = std::ranges::all_of(range, [&](int id) {
            const auto quest = quests.find(id);
            return quest != quests.end() && quests_.IsReleased(*quest->second);
        });
        return isReleased ? FindQuestPaths(range, quests) : std::vector<QuestEdge>();
    };
    Ranges ranges;
    for (const CharacterWalkingRange& range : resources_.WalkingRanges) {
        // Several ranges may lead over the same edge; the set then gathers their characters, each
        // once.
        for (const QuestEdge& edge : find(range.Range)) ranges.appearing[edge].insert(range.Character);
        std::ranges::move(find(range.RangesDeniedWalking), std::back_inserter(ranges.denied[range.Character]));
    }
    return ranges;
}

const QuestWorldStateService::Ranges& QuestWorldStateService::GetRanges() {
    if (!ranges_) ranges_ = BuildRanges();
    return *ranges_;
}

void QuestWorldStateService::OnConfigsReceived() {
    Ranges ranges = BuildRanges();
    // Equal ranges end it here, so nobody is respawned for nothing. If none were built yet,
    // ranges_ is empty and differs from any result, so the first configs can raise the event too.
    if (ranges_ == ranges) return;
    // Must come before the event, so that a listener who asks again gets the new ranges.
    ranges_ = std::move(ranges);
    if (mayWrite_) ResetTableIfNeeded();
    RespawnRequested.Raise();
}

// Unlocked and not completed, whatever the player's level.
bool QuestWorldStateService::IsOpen(int questId) const {
    const auto quest = resources_.Quests().find(questId);
    return quest != resources_.Quests().end() && quests_.IsReleased(*quest->second) &&
           quests_.IsUnlocked(*quest->second) && !quests_.IsCompleted(questId);
}

// The story has come along here, and not further yet.
bool QuestWorldStateService::IsCurrent(const QuestEdge& edge) const {
    // The edge 4 to 5 is current when 4 is completed and 5 is open. The edge 4 to 4 asks only that
    // 4 is open.
    return IsOpen(edge.to) && (edge.from == edge.to || quests_.IsCompleted(edge.from));
}

std::set<CharacterId> QuestWorldStateService::GetPresentCharacters() {
    std::set<CharacterId> present;
    const auto add = [&](const Shared<QuestResource>& quest) {
        for (const CharacterId character : GetCharactersToAppear(quest->id)) present.insert(character);
    };
    std::ranges::for_each(quests_.GetQuests(), add);
    const std::vector<Shared<QuestResource>> all = quests_.AllQuests();
    // When the open quests bring nobody, the completed ones are tried from the highest id down
    // until one does. If 9 has no people and 8 has, those of 8 stay.
    for (auto quest = all.rbegin(); quest != all.rend() && present.empty(); ++quest)
        if (quests_.IsCompleted(**quest)) add(*quest);
    return present;
}

// Doesn't ask whether the quest itself is open. A character that comes by two edges is listed
// twice; GetPresentCharacters drops the repeats through its set.
std::vector<CharacterId> QuestWorldStateService::GetCharactersToAppear(int questId) {
    std::vector<CharacterId> characters;
    for (const auto& [edge, appearing] : GetRanges().appearing)
        if (edge.to == questId && (edge.from == questId || quests_.IsCompleted(edge.from)))
            characters.insert(characters.end(), appearing.begin(), appearing.end());
    return characters;
}

// The answer refers into ranges_, so it must not be kept beyond the next change of configs. The
// static empty list serves characters without any denied range.
const std::vector<QuestEdge>& QuestWorldStateService::GetDeniedWalkingEdges(CharacterId character) {
    static const std::vector<QuestEdge> none;
    const auto& denied = GetRanges().denied;
    const auto found = denied.find(character);
    return found == denied.end() ? none : found->second;
}

int QuestWorldStateService::GetDeniedWalkingQuest(CharacterId character) {
    // The first current edge decides. For 4 to 5 the character stays at 4, the quest where the
    // edge begins.
    for (const QuestEdge& edge : GetDeniedWalkingEdges(character))
        if (IsCurrent(edge)) return edge.from;
    return -1;
}

// --- Where they stood ---

QuestWorldStateService::SpawnState QuestWorldStateService::GetSpawnState(CharacterId character) const {
    const auto state = table_.GetState(character);
    // A place counts only if the last completed quest still is completed and the place's own quest
    // is completed or open. Otherwise the default state with -1 is returned.
    if (!state || state->QuestIdForSpawn == 0 || !quests_.IsCompleted(table_.LastCompletedQuest()) ||
        (!quests_.IsCompleted(state->QuestIdForSpawn) && !IsOpen(state->QuestIdForSpawn)))
        return {};
    const auto toPoint = [](const Maybe<std::vector<float>>& numbers) -> Look {
        // Anything but exactly three numbers is treated as no look at all.
        if (!numbers || numbers->size() != 3) return {};
        return Vector3{(*numbers)[0], (*numbers)[1], (*numbers)[2]};
    };
    return {state->QuestIdForSpawn, toPoint(state->LookAt), toPoint(state->LookToward), table_.LastCompletedQuest()};
}

void QuestWorldStateService::SaveSpawnState(CharacterId character, int questId, Look lookAt, Look lookToward) {
    if (mayWrite_) table_.SetSpawnState(character, questId, lookAt, lookToward);
}

void QuestWorldStateService::SaveLookDirection(CharacterId character, Look lookAt, Look lookToward) {
    if (mayWrite_) table_.SetLook(character, lookAt, lookToward);
}

void QuestWorldStateService::OnQuestCompleted(const QuestResource& quest) {
    table_.SetLastCompletedQuest(quest.id);
}

// Before the server has told how far the story is, people would be sent to places where they don't belong.
void QuestWorldStateService::BeginToWrite() {
    // The exchange lets only the first Invalidated through; later ones find mayWrite_ set and do
    // nothing.
    if (!std::exchange(mayWrite_, true)) ResetTableIfNeeded();
}

void QuestWorldStateService::ResetTableIfNeeded() {
    // Here 0 stands for no saved place and fits any story.
    const auto fits = [this](int quest) { return quest == 0 || quests_.IsCompleted(quest) || IsOpen(quest); };
    const int last = table_.LastCompletedQuest();
    // If the table says that 12 was completed last and the server now stops at 11, every
    // character's state goes, not only those at 12.
    if ((last != 0 && !quests_.IsCompleted(last)) ||
        !std::ranges::all_of(table_.States(), fits, &CharacterSceneState::QuestIdForSpawn))
        table_.Wipe();
}

}  // namespace hearth
