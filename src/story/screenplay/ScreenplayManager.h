#pragma once

#include <map>
#include <memory>
#include <vector>

#include "data/resources/QuestResource.h"
#include "engine/base/Event.h"
#include "story/screenplay/ScreenplayAct.h"

namespace hearth {

class IScreenplayContext;
class SceneObjectsContainer;
class ScreenplayContext;

// A scene that is played in the home, act by act.
struct Screenplay {
    int Id = 0;
    bool IsPlayed = false;  // since its last start it has come to an end
    std::vector<std::unique_ptr<ScreenplayAct>> Acts;
};

// Knows all screenplays of the configuration, and plays one at a time.
class ScreenplayManager {
public:
    using Quest = Shared<QuestResource>;

    ScreenplayManager();
    // Where they are played, and on whom their routines run. Before, none can be played.
    void Init(Component& host, Ref<SceneObjectsContainer> home);

    Shared<Screenplay> Get(int id) const;
    bool Contains(int id) const { return screenplays_.contains(id); }

    // False when there is none of that number, or no home to play it in. One that is being played is stopped.
    // `callback` is called at its end, but not when it is stopped.
    bool Run(int id, const Quest& quest, Action callback = nullptr);
    void StopCurrent();

    // One without any wait is over before Run returns, and stays the current one until the next.
    Shared<Screenplay> CurrentScreenplay() const { return current_.screenplay; }
    // Outlives the screenplay if it is kept: whoever was hidden for it comes back only by the caller's word.
    std::shared_ptr<IScreenplayContext> CurrentContext() const;

    Event<const Screenplay&, const Quest&> ScreenplayStarted;
    Event<const Screenplay&, const Quest&, bool /* to its end */> ScreenplayFinished;
    Event<int /* screenplay */, ActType, int /* number of the act */> ActStarted;

private:
    using Context = std::shared_ptr<ScreenplayContext>;
    struct Current {
        Shared<Screenplay> screenplay;
        Context context;
        RoutineHandle routine;
    };

    using Rows = std::multimap<int, ScreenplayActResource>;  // by the numbers of the acts

    void ParseAll();
    void Parse(int id, const Rows& rows);
    Routine Play(Shared<Screenplay> screenplay, Context context, Action callback);
    Routine PlayActs(Shared<Screenplay> screenplay, Context context);
    Routine PlayAct(Shared<Screenplay> screenplay, Context context, ScreenplayAct& act);
    void OnFinished(const Screenplay& screenplay, const Context& context, bool isWhole);

    // A new configuration doesn't take away the one that is being played.
    std::map<int, Shared<Screenplay>> screenplays_;
    Ref<Component> host_;
    Ref<SceneObjectsContainer> home_;
    Current current_;
    std::vector<RoutineHandle> unawaited_;  // acts of the last one; some may still be under way
};

}  // namespace hearth
