#pragma once

#include <vector>

#include "data/resources/CharacterWalkingRange.h"
#include "data/resources/QuestResource.h"

namespace hearth {

struct DialogResource;
struct Screenplay;

// The scenes and words that belong to a quest. None when there are none.
struct ScreenplayParams {
    using Line = Shared<const DialogResource>;

    static Shared<Screenplay> GetCompleteScreenplay(const QuestResource& quest);
    static Shared<Screenplay> GetAppearScreenplay(const QuestResource& quest);
    static Line GetCompleteDialog(const QuestResource& quest);
    static Line GetAppearDialog(const QuestResource& quest);

    // From this line on, up to the one with the id `last` or to the end of the chain; never more than fifty.
    static std::vector<Line> DialogChain(const Line& first, int last = 0);
    // Who takes part in it, each once.
    static std::vector<CharacterId> CharactersOfDialogs(const Line& first, int last = 0);
};

}  // namespace hearth
