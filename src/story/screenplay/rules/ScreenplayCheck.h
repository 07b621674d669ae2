#pragma once

#include <string>
#include <vector>

#include "protocol/record/StoryConfigRecords.h"

namespace hearth {

class SceneObject;

// What is wrong with a row of the screenplays' table.
struct ActMistake {
    int screenplayId, actNumber;
    std::string what;
};

// Whatever can't be read, and names of people, points, reactions and sounds that the game doesn't have. `home` is its
// layout. Quests and dialogues have to be registered.
std::vector<ActMistake> FindActMistakes(const std::vector<ScreenplayActRecord>& rows, const SceneObject& home);

}  // namespace hearth
