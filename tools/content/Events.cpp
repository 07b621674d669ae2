/*
 * Checks the album, the events and their reward tracks against the layouts that show them.
 * CheckEvents begins with the tabs of the album, then takes the events row by row, and ends with
 * the levels of all game boards. An event with a board needs pictures, colours and, through
 * CheckBoard, a way from its first items to points; one without a board needs only its title and
 * level. Mistakes are told at the row they belong to, so they point to the table to be changed.
 */
#include <algorithm>
#include <map>

#include "engine/base/Suggestion.h"
#include "events/screen/collections/FamilyCollectionArea.h"
#include "events/screen/pass/BattlePassPopup.h"
#include "events/screen/pass/BattlePassSide.h"
#include "tools/content/Rules.h"

namespace hearth {

namespace {

using Event = TableRow<server::EventBoard>;

// From what lies there at the beginning, taps and merges must lead to points.
void CheckBoard(const Tables& tables, const Event& event) {
    const server::Content& content = tables.content;
    // A cell names an item by family and level: "TOOL_BOX_1" belongs to TOOL_BOX, as only the last
    // underscore counts. Without one the whole cell is the family.
    std::set<std::string> families;
    for (const std::vector<std::string>& row : event->board)
        for (const std::string& cell : row)
            if (!cell.empty()) families.insert(cell.substr(0, cell.find_last_of('_')));
    // One family may give items and another the points, so both are gathered over all families of
    // the board before anything is told.
    bool hasGenerator = false, hasPoints = false;
    for (const ItemConfigRecord& item : *tables.configs.items) {
        // All levels of a family count, not just the one lying there, since merging leads to the
        // higher ones.
        if (!families.contains(item.family)) continue;
        hasGenerator = hasGenerator || !item.generatedItemsStr.empty();
        // Points come in two steps: merging drops an item, and that item's guaranteed awards must
        // hold the experience of the pass.
        for (const int ticket : content.ItemIds(item.dropOnMergedStr))
            hasPoints = hasPoints || Has(content.Awards(content.Item(ticket)->guaranteedItemsStr),
                                         AssetKind::GameBoardEvent_BpExperience, &GenericAwardStructure::assetKind);
    }
    event.Expect(Has(content.Board(event->boardId)->levels, -1, &BoardLevelConfigRecord::level),
                 "its track in gameBoardConfigs.json lacks level -1, which stands for all beyond the last");
    event.Expect(hasGenerator, "nothing on its board gives items");
    event.Expect(hasPoints, "nothing on its board gives points: dropOnMergedStr names what does");
}

// Each page's tab has the picture of one of its families.
void CheckAlbum(Tables& tables) {
    const auto pages = tables.Rows("familyCollections", *tables.configs.familyCollections);
    // The map sorts the groups by number, and the tabs follow that order: groups 1, 3 and 7 belong
    // to sprites 0, 1 and 2. A new group in between moves all tabs after it.
    std::map<int, std::set<std::string>> families;
    for (const auto& page : pages) families[page->group].insert(page->family + "_family_icon");
    const std::vector<Ref<Sprite>>& tabs = InLayout<FamilyCollectionArea>("family_collection_popup").sprites;
    std::size_t tab = 0;
    for (const auto& [group, icons] : families) {
        // There may be fewer sprites than groups, or an empty place among them; both count as a
        // wrong picture and must be ruled out before the name is read.
        const bool isRight = tab < tabs.size() && tabs[tab] && icons.contains(tabs[tab]->Name());
        // Counted up before the message, which numbers the pictures from 1.
        ++tab;
        // Told at the first page of the group, which is there because the groups were made from
        // these pages. Any family's icon would do; the message names the first by alphabet.
        std::ranges::find(pages, group, [](const auto& page) { return page->group; })
            ->Expect(isRight, "picture {0} among the sprites of family_collection_popup.xml must be {1}", tab,
                     *icons.begin());
    }
}

}  // namespace

void CheckEvents(Tables& tables) {
    CheckAlbum(tables);
    const std::vector<BattlePassSkin>& skins = InLayout<BattlePassPopup>("pass_popup").skins;
    // These are views, so the names they point to must live until the last event is checked.
    std::vector<std::string_view> skinNames;
    for (const BattlePassSkin& skin : skins) skinNames.push_back(skin.of);
    for (const Event& event : tables.Rows("events", tables.rules.events)) {
        // Races need a title and a level too, so this comes before they are passed over.
        tables.NeedText(event, event->titleKey);
        tables.NeedLevel(event, event->fromLevel);
        if (event->board.empty()) continue;  // a race has no pictures of its own
        tables.NeedPicture(event, "ui", event->skinName + "_points");
        tables.NeedPicture(event, "ui", event->skinName + "_banner");
        event.Expect(Has(skins, event->skinName, &BattlePassSkin::of), "pass_popup.xml has no colours for {0}{1}",
                     event->skinName, Suggestion(event->skinName, skinNames));
        CheckBoard(tables, event);
    }
    const std::size_t room = InLayout<BattlePassSide>("pass_side").rewards.size();
    for (const auto& board : tables.Rows("gameBoardConfigs", *tables.configs.gameBoardConfigs)) {
        for (const auto& level : board.Rows("levels", board->levels)) {
            level.Expect(level->experience > 0, "without experience it is reached at once");
            level.Expect(!level->rewards.empty(), "it gives nothing");
            // The two kinds of rewards are measured apart: each may fill the whole room, but
            // neither may go beyond it.
            tables.NeedRoom(level, level->rewards, room);
            tables.NeedRoom(level, level->expensiveRewards, room);
        }
    }
}

}  // namespace hearth
