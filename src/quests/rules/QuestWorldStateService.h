#pragma once

#include <map>
#include <optional>
#include <set>
#include <vector>

#include "data/resources/CharacterWalkingRange.h"
#include "engine/base/Event.h"
#include "engine/base/Vector.h"
#include "quests/rules/QuestPaths.h"

namespace hearth {

class QuestManager;
class ResourceManager;
class SceneStateTable;

// Who is in the home at this point of the story, where they may not walk, and where each of them stood last. The people
// of the home ask here.
class QuestWorldStateService {
public:
    using Look = std::optional<Vector3>;

    QuestWorldStateService();
    void Init();  // begins to follow the story

    // Who is there now. After the last repair those of it stay.
    std::set<CharacterId> GetPresentCharacters();
    // Those who are there while this quest is open.
    std::vector<CharacterId> GetCharactersToAppear(int questId);
    // While one of these steps is the story's current one, the character doesn't walk about.
    const std::vector<QuestEdge>& GetDeniedWalkingEdges(CharacterId character);
    // At which completed quest's place it stays then; -1 when it is free.
    int GetDeniedWalkingQuest(CharacterId character);

    // Where it stood when the game ended. `questId` is -1 when that no longer fits the story.
    struct SpawnState {
        int questId = -1;
        Look lookAt, lookToward;
        int lastCompletedQuest = -1;
    };
    SpawnState GetSpawnState(CharacterId character) const;
    void SaveSpawnState(CharacterId character, int questId, Look lookAt, Look lookToward);
    void SaveLookDirection(CharacterId character, Look lookAt, Look lookToward);

    void OnQuestCompleted(const QuestResource& quest);

    // Other people belong into the home now.
    Event<> RespawnRequested;

private:
    // What the configuration's ranges of quests come to.
    struct Ranges {
        std::map<QuestEdge, std::set<CharacterId>> appearing;
        std::map<CharacterId, std::vector<QuestEdge>> denied;
        bool operator==(const Ranges&) const = default;
    };
    const Ranges& GetRanges();
    Ranges BuildRanges() const;
    void OnConfigsReceived();

    bool IsOpen(int questId) const;
    bool IsCurrent(const QuestEdge& edge) const;
    void BeginToWrite();
    void ResetTableIfNeeded();

    QuestManager& quests_;
    ResourceManager& resources_;
    SceneStateTable& table_;
    std::optional<Ranges> ranges_;
    bool mayWrite_ = false;
};

}  // namespace hearth
