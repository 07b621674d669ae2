/*
 * Keeps one row per character, found by a linear search, and a header with two quest numbers.
 * StateOf makes a missing row, so the setters work for a character that has none, while GetState
 * never adds one. Each setter ends in Save.
 */
#include "data/store/SceneStateTable.h"

#include <algorithm>

#include "engine/record/Enum.h"
#include "engine/record/ImplementRecord.h"

namespace hearth {

IMPLEMENT_RECORD(LastCompletedQuestRecord)
IMPLEMENT_RECORD(CharacterSceneState)
IMPLEMENT_RECORD(SceneStateTable::Data)

namespace {

// A look that isn't given becomes an empty Maybe, so setting it also erases the one stored before.
Maybe<std::vector<float>> ToNumbers(const SceneStateTable::Look& point) {
    if (!point) return {};
    return std::vector{point->x, point->y, point->z};
}

}  // namespace

Maybe<CharacterSceneState> SceneStateTable::GetState(CharacterId character) const {
    const auto found = std::ranges::find(data_.body, character, &CharacterSceneState::Character);
    if (found == data_.body.end()) return {};
    return *found;
}

// The reference holds only until the next row is added, since the vector may then move its rows.
// If quest 12 was completed last, a new row starts with QuestIdForSpawn 12.
CharacterSceneState& SceneStateTable::StateOf(CharacterId character) {
    const auto found = std::ranges::find(data_.body, character, &CharacterSceneState::Character);
    if (found != data_.body.end()) return *found;
    return data_.body.emplace_back(CharacterSceneState{.Character = character,
                                                       .QuestIdForSpawn = data_.header.LastCompletedQuest,
                                                       .Name = std::string(EnumName(character))});
}

void SceneStateTable::SetSpawnState(CharacterId character, int questId, Look lookAt, Look lookToward) {
    StateOf(character).QuestIdForSpawn = questId;
    // Finds the row that the line above found or made, and saves both changes.
    SetLook(character, lookAt, lookToward);
}

void SceneStateTable::SetLook(CharacterId character, Look lookAt, Look lookToward) {
    CharacterSceneState& state = StateOf(character);
    state.LookAt = ToNumbers(lookAt);
    state.LookToward = ToNumbers(lookToward);
    Save();
}

void SceneStateTable::SetLastCompletedQuest(int questId) {
    data_.header.LastCompletedQuest = questId;
    Save();
}

void SceneStateTable::SetQuestToShow(int questId) {
    data_.header.QuestToShow = questId;
    Save();
}

void SceneStateTable::Wipe() {
    data_ = {};
    Save();
}

}  // namespace hearth
