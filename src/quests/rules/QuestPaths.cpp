/*
 * Searches the story depth first, with a stack of ways that each carry their own path and the
 * quest of the range they look for next. A way that has passed the whole range hands its path to
 * AddSteps, which gathers the steps without repeats. If 1 unlocks 2 and 2 unlocks 3, the range {1,
 * 3} gives the steps 1 to 2 and 2 to 3.
 */
#include "quests/rules/QuestPaths.h"

#include <algorithm>
#include <set>

#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace hearth {

namespace {

// A way that the search has come, and which quest of the range it looks for.
struct Search {
    std::vector<int> path;
    std::size_t next;
};

void AddSteps(const std::vector<int>& path, std::vector<QuestEdge>& steps) {
    const auto add = [&](QuestEdge step) {
        if (std::ranges::find(steps, step) == steps.end()) steps.push_back(step);
    };
    // A range such as {7} ends with a path of one quest, for which the loop below adds no step, so
    // it is noted as 7 to 7.
    if (path.size() == 1) add({path.front(), path.front()});
    for (std::size_t i = 1; i < path.size(); ++i) add({path[i - 1], path[i]});
}

}  // namespace

std::vector<QuestEdge> FindQuestPaths(const std::vector<int>& range, const QuestTable& quests) {
    constexpr int MostSteps = 100'498;
    // After this check front() and at() can't fail, since only known ids are pushed later on.
    if (range.empty() || !std::ranges::all_of(range, [&](int id) { return quests.contains(id); })) return {};

    std::vector<QuestEdge> steps;
    std::set<int> visited;
    std::vector<Search> open = {{{range.front()}, 1}};
    for (int step = 0; !open.empty() && step <= MostSteps; ++step) {
        Search way = std::move(open.back());
        open.pop_back();
        const int current = way.path.back();
        visited.insert(current);
        while (way.next < range.size() && range[way.next] == current) ++way.next;
        if (way.next >= range.size()) {
            AddSteps(way.path, steps);
            continue;
        }
        for (const int id : quests.at(current)->UnlockQuestsId()) {
            if (!quests.contains(id)) {
                LogWarning(Format("Quest {0} unlocks {1}, which is unknown", current, id));
                continue;
            }
            if (visited.contains(id)) continue;
            open.push_back({way.path, way.next});
            open.back().path.push_back(id);
        }
    }
    return steps;
}

}  // namespace hearth
