#pragma once

#include "data/resources/QuestResource.h"

namespace hearth {

struct DialogResource;
struct Screenplay;

// The scenes and words that belong to a quest. None when there are none.
struct ScreenplayParams {
    static Shared<Screenplay> GetCompleteScreenplay(const QuestResource& quest);
    static Shared<Screenplay> GetAppearScreenplay(const QuestResource& quest);
    static Shared<const DialogResource> GetCompleteDialog(const QuestResource& quest);
    static Shared<const DialogResource> GetAppearDialog(const QuestResource& quest);
};

}  // namespace hearth
