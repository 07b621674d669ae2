#pragma once

#include "data/resources/CharacterWalkingRange.h"

namespace hearth {

class IScreenplayContext;

// Remembers whom a screenplay has hidden.
class ScreenplayCharactersController {
public:
    // Brings back those that are still away. Whoever had the screenplay played does this when all is over.
    void Restore(IScreenplayContext& context) {}
    void MarkForRestore(CharacterId id) {}
    void UnmarkForRestore(CharacterId id) {}
};

}  // namespace hearth
