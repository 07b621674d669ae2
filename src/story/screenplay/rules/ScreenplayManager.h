#pragma once

#include <memory>
#include <vector>

#include "data/resources/QuestResource.h"
#include "engine/base/Callback.h"
#include "story/screenplay/rules/ScreenplayAct.h"

namespace hearth {

class IScreenplayContext;

// A scene that is played in the home, act by act.
struct Screenplay {
    int Id = 0;
    bool IsPlayed = false;  // since its last start it has come to an end
    std::vector<std::unique_ptr<ScreenplayAct>> Acts;
};

// Knows all screenplays, and plays one at a time.
class ScreenplayManager {
public:
    Shared<Screenplay> Get(int id) const { return nullptr; }
    bool Contains(int id) const { return Get(id) != nullptr; }

    // False when there is none of that number, or no home to play it in. `callback` is called at its end, but not when
    // it is stopped.
    bool Run(int id, const Shared<QuestResource>& quest, Action callback = nullptr) { return false; }
    void StopCurrent() {}

    Shared<Screenplay> CurrentScreenplay() const { return nullptr; }
    // Outlives the screenplay if it is kept: who was hidden for it comes back only by the caller's word.
    std::shared_ptr<IScreenplayContext> CurrentContext() const { return nullptr; }
};

}  // namespace hearth
