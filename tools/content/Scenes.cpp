#include <algorithm>

#include "story/screenplay/rules/ScreenplayCheck.h"
#include "tools/content/Rules.h"

namespace hearth {

void CheckScenes(Tables& tables) {
    const std::vector<ScreenplayActRecord>& acts = *tables.configs.screenplayActs;
    const auto rows = tables.Rows("screenplayActs", acts);
    ExpectOnce(rows, [](const ScreenplayActRecord& act) { return std::pair(act.screenplayId, act.actNumber); });
    for (const ActMistake& mistake : FindActMistakes(acts, *Templates::Get().Find("home"))) {
        const auto act = std::ranges::find_if(rows, [&](const auto& row) {
            return row->screenplayId == mistake.screenplayId && row->actNumber == mistake.actNumber;
        });
        act->Add(mistake.what);
    }
}

}  // namespace hearth
