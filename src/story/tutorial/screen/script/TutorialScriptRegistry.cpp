/*
 * Searches a fixed table of board ids and create functions, and builds a new script from the first
 * entry that lists the board. Board 0 gets the main script; other ids give null, so callers must
 * check.
 */
#include "story/tutorial/screen/script/TutorialScriptRegistry.h"

#include <algorithm>
#include <vector>

#include "story/tutorial/screen/script/MainTutorialScript.h"

namespace hearth::TutorialScriptRegistry {

namespace {

struct Entry {
    std::vector<int> boardIds;
    std::unique_ptr<TutorialScript> (*create)(BaseTutorial& tutorial);
};

}  // namespace

std::unique_ptr<TutorialScript> GetScript(int boardId, BaseTutorial& tutorial) {
    static const Entry entries[] = {{{0}, MainTutorialScript::Create}};
    for (const Entry& entry : entries)
        if (std::ranges::count(entry.boardIds, boardId) > 0) return entry.create(tutorial);
    return nullptr;
}

}  // namespace hearth::TutorialScriptRegistry
