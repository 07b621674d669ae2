#pragma once

#include <optional>
#include <vector>

#include "data/resources/CharacterWalkingRange.h"
#include "data/store/StoredTable.h"
#include "engine/base/Vector.h"
#include "engine/record/Maybe.h"

namespace hearth {

struct LastCompletedQuestRecord {
    int LastCompletedQuest = 0;
    int QuestToShow = 0;  // completed, and the player hasn't seen to the end what it changes
};
BOOST_DESCRIBE_STRUCT(LastCompletedQuestRecord, (), (LastCompletedQuest, QuestToShow))

struct CharacterSceneState {
    CharacterId Character{};
    int QuestIdForSpawn = 0;
    Maybe<std::vector<float>> LookAt, LookToward;  // x, y and z
    std::string Name;
};
BOOST_DESCRIBE_STRUCT(CharacterSceneState, (), (Character, QuestIdForSpawn, LookAt, LookToward, Name))

// Where the people of the home stand and look when the game starts again. Everything is saved at once.
class SceneStateTable : public StoredTableOf<LastCompletedQuestRecord, CharacterSceneState> {
public:
    SceneStateTable() : StoredTableOf("scene_state.db") {}

    const std::vector<CharacterSceneState>& States() const { return data_.body; }
    Maybe<CharacterSceneState> GetState(CharacterId character) const;
    using Look = std::optional<Vector3>;
    void SetSpawnState(CharacterId character, int questId, Look lookAt, Look lookToward);
    // A character without a place gets that of the quest completed last.
    void SetLook(CharacterId character, Look lookAt, Look lookToward);

    int LastCompletedQuest() const { return data_.header.LastCompletedQuest; }
    void SetLastCompletedQuest(int questId);
    int QuestToShow() const { return data_.header.QuestToShow; }
    void SetQuestToShow(int questId);
    void Wipe();

private:
    CharacterSceneState& StateOf(CharacterId character);
};

}  // namespace hearth
