#pragma once

#include <map>
#include <memory>
#include <vector>

#include "data/resources/CharacterWalkingRange.h"

namespace hearth {

class IScreenplayContext;
class ScreenplayAct;

// Clears the stage for a screenplay, and remembers whom it has sent away.
class ScreenplayCharactersController {
public:
    // Everybody in the home goes whom no act brings onto the stage.
    void Prepare(const std::vector<std::unique_ptr<ScreenplayAct>>& acts, const IScreenplayContext& context);
    // Brings them back. Whoever had the screenplay played does this when all is over.
    void Restore(const IScreenplayContext& context);
    // Whom the screenplay itself has led away doesn't come back.
    void UnmarkForRestore(CharacterId id);

private:
    std::map<CharacterId, bool> sentAway_;  // and whether they come back
};

}  // namespace hearth
