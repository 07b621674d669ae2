#pragma once

#include <vector>

#include "data/resources/CharacterWalkingRange.h"
#include "data/resources/QuestResource.h"

namespace hearth {

struct DialogResource;

// The scenes and words that belong to a quest.
struct QuestStory {
    using Line = Shared<const DialogResource>;

    // The number of the scene that completes it; there may be none of that number.
    static int GetCompleteScreenplayId(const QuestResource& quest);
    // None when nobody says anything.
    static Line GetCompleteDialog(const QuestResource& quest);
    static Line GetAppearDialog(const QuestResource& quest);

    // From this line on, up to the one with the id `last` or to the end of the chain; never more than fifty.
    static std::vector<Line> DialogChain(const Line& first, int last = 0);
    // Who takes part in it, each once.
    static std::vector<CharacterId> CharactersOfDialogs(const Line& first, int last = 0);
};

}  // namespace hearth
