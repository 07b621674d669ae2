#include <algorithm>

#include "events/screen/pass/BattlePassSide.h"
#include "tools/content/Rules.h"

namespace hearth {

namespace {

using Event = TableRow<server::EventBoard>;

// From what lies there at the beginning, taps and merges must lead to points.
void CheckBoard(const Tables& tables, const Event& event) {
    const server::Content& content = tables.content;
    std::set<std::string> families;
    for (const std::vector<std::string>& row : event->board)
        for (const std::string& cell : row)
            if (!cell.empty()) families.insert(cell.substr(0, cell.find_last_of('_')));
    bool hasGenerator = false, hasPoints = false;
    for (const ItemConfigRecord& item : *tables.configs.items) {
        if (!families.contains(item.family)) continue;
        hasGenerator = hasGenerator || !item.generatedItemsStr.empty();
        for (const int ticket : content.ItemIds(item.dropOnMergedStr))
            hasPoints = hasPoints || Has(content.Awards(content.Item(ticket)->guaranteedItemsStr),
                                         AssetKind::GameBoardEvent_BpExperience, &GenericAwardStructure::assetKind);
    }
    event.Expect(Has(content.Board(event->boardId)->levels, -1, &BoardLevelConfigRecord::level),
                 "its track in gameBoardConfigs.json lacks level -1, which stands for all beyond the last");
    event.Expect(hasGenerator, "nothing on its board gives items");
    event.Expect(hasPoints, "nothing on its board gives points: dropOnMergedStr names what does");
}

}  // namespace

void CheckEvents(Tables& tables) {
    for (const Event& event : tables.Rows("events", tables.rules.events)) {
        tables.NeedText(event, event->titleKey);
        if (event->board.empty()) continue;  // a race has no pictures of its own
        tables.NeedPicture(event, "ui", event->skinName + "_points");
        tables.NeedPicture(event, "ui", event->skinName + "_banner");
        CheckBoard(tables, event);
    }
    const std::size_t room = InLayout<BattlePassSide>("pass_side").rewards.size();
    for (const auto& board : tables.Rows("gameBoardConfigs", *tables.configs.gameBoardConfigs)) {
        for (const auto& level : board.Rows("levels", board->levels)) {
            level.Expect(level->experience > 0, "without experience it is reached at once");
            level.Expect(!level->rewards.empty(), "it gives nothing");
            tables.NeedRoom(level, level->rewards, room);
            tables.NeedRoom(level, level->expensiveRewards, room);
        }
    }
}

}  // namespace hearth
