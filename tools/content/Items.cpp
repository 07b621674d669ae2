/*
 * Checks items, the recipes of benches and the rewards of levels. CheckItems first gathers two
 * sets of families, those that events lead to and those that some table names, since both need a
 * look at whole tables before a single item can be judged. Then each item goes through its
 * pictures, texts and levels, and on to CheckNumber, CheckGenerator and CheckSale, which don't
 * depend on each other. Recipes and levels come last, with one loop each.
 */
#include <algorithm>
#include <cctype>

#include "board/screen/level/LevelUpBox.h"
#include "data/resources/BoosterItemResource.h"
#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "tools/content/Rules.h"

namespace hearth {

namespace {

using Item = TableRow<ItemConfigRecord>;

// The families that lie on the boards of events, and all that comes of them.
std::set<std::string> EventFamilies(const Tables& tables) {
    std::set<std::string> families;
    for (const server::EventBoard& event : tables.rules.events)
        for (const std::vector<std::string>& row : event.board)
            for (const std::string& cell : row)
                if (!cell.empty()) families.insert(cell.substr(0, cell.find_last_of('_')));
    // Goes through all items again until a round adds no family, because what a family gives may
    // stand above it in the table. If A lies on a board and gives B, the first round grows the set
    // from 1 to 2; if B gives nothing new, the second leaves it at 2 and is the last. Families are
    // only added, so it comes to an end.
    for (std::size_t known = 0; known != families.size();) {
        known = families.size();
        for (const ItemConfigRecord& item : *tables.configs.items) {
            if (!families.contains(item.family)) continue;
            // The chance doesn't matter: what comes rarely belongs to the event as well.
            for (const auto& [id, chance] : tables.content.WeightedItems(item.generatedItemsStr))
                families.insert(tables.content.Item(id)->family);
            for (const int id : tables.content.ItemIds(item.dropOnMergedStr + "," + item.dropOnDisposedStr))
                families.insert(tables.content.Item(id)->family);
        }
    }
    return families;
}

// Those of which some table names an item, in whatever field: "TOOL_BOX_1" is none of BOX.
std::set<std::string> NamedFamilies() {
    std::set<std::string> families;
    for (const auto& table : std::filesystem::recursive_directory_iterator(ContentFolder() / "server")) {
        if (table.path().extension() != ".json") continue;
        std::string text = ReadFile(table.path()).value_or("");
        // Whatever can't be part of a name becomes a space, so lists inside a string come apart
        // too: "TOOL_BOX_1:5,ROPE_2" leaves TOOL_BOX_1, 5 and ROPE_2.
        std::ranges::replace_if(
            text, [](char c) { return c != '_' && !std::isalnum(static_cast<unsigned char>(c)); }, ' ');
        // Only what ends in a number after its last underscore is an item. Without an underscore
        // the whole word is tried, so a bare 5 is kept as "5", which matters only if a family is
        // called that.
        for (const std::string_view name : Split(text, ' '))
            if (ParseInt(name.substr(name.rfind('_') + 1))) families.emplace(name.substr(0, name.rfind('_')));
    }
    return families;
}

// The number alone tells the game what an item is.
void CheckNumber(const Tables& tables, const Item& item, const std::set<std::string>& ofEvents) {
    // SPEED_BOOSTER becomes SPEED, which must be one of the actions, in whatever case. The ending
    // is checked apart, as a family called just SPEED would pass otherwise.
    const std::string booster = Replace(Replace(item->family, "BOOSTER", ""), "_", "");
    const bool isBooster = ParseEnum<BoosterAction>(booster, Letters::AnyCase) && item->family.ends_with("_BOOSTER");
    // The ranges follow each other from below, so each branch needs only its upper end: 4500 fails
    // here and is caught by the next. A new range must be put in at its place.
    if (item->id < 4000) {
        item.Expect(item->disposable && !item->guaranteedItemsStr.empty(),
                    "numbers below 4000 are for gifts; what is merged begins at 10000");
    } else if (item->id < 5000) {
        item.Expect(item->disposable && !item->generatedItemsStr.empty(),
                    "numbers from 4000 are for choice boxes; what is merged begins at 10000");
    } else if (item->id < 7000) {
        const std::vector<GenericAwardStructure> awards = tables.content.Awards(item->guaranteedItemsStr);
        // The count is asked first, so that awards[0] is read only if there is one.
        item.Expect(awards.size() == 1 && awards[0].assetKind != AssetKind::ITEM,
                    "numbers from 5000 are for currencies, which give one balance; what is merged begins at 10000");
    } else if (item->id < 10000) {
        item.Expect(isBooster, "numbers from 7000 are for boosters, and there is no booster \"{0}\"", item->family);
    } else {
        item.Expect(!isBooster, "boosters have numbers from 7000 to 9999");
        // Only the first level is held to this, so a family without an event isn't told of again
        // at each level.
        item.Expect(item->id < 13000 || item->level > 1 || ofEvents.contains(item->family),
                    "numbers from 13000 are for what events have, and no event has this");
    }
}

void CheckGenerator(const Item& item) {
    // What gives nothing needs neither drops nor a time to fill.
    if (item->generatedItemsStr.empty() && item->guaranteedItemsStr.empty()) return;
    item.Expect(item->dropsPerRecharge > 0, "without dropsPerRecharge it gives nothing");
    item.Expect(item->maxStoredItems > 0, "without maxStoredItems it gives nothing");
    const bool isRecharged = item->rechargeTimeMin > 0 || !item->rechargeTimeArray.empty();
    // Something that is used up needs no time to fill again, unless it must be unlocked: then the
    // time is what one waits for. So a disposable chest with needUnlock still needs one of the two
    // fields.
    item.Expect(isRecharged || (item->disposable && !item->needUnlock),
                item->needUnlock ? "without rechargeTimeMin it opens at once"
                                 : "without rechargeTimeArray it never fills again");
}

// Two of the highest never merge, nor do benches and chests that are open. If nothing else could be done with them,
// they would fill the board for good. But a bench that orders need must never be gone.
void CheckSale(const Tables& tables, const Item& item) {
    const server::Content& content = tables.content;
    // Compares families, not items: if an order wants level 5 of a family, a recipe for its level
    // 1 is needed too, since the rest is merged from it.
    const auto isOrdered = [&](int id) {
        return std::ranges::any_of(tables.rules.orders.later, [&](const server::OrderTemplate& order) {
            return std::ranges::any_of(content.ItemIds(order.items), [&](int wanted) {
                return content.Item(wanted)->family == content.Item(id)->family;
            });
        });
    };
    const auto makesOrdered = [&](int recipe) {
        return std::ranges::any_of(content.ItemIds(content.Recipe(recipe)->resultItemsStr), isOrdered);
    };
    // One such recipe is enough to keep the bench. The return matters: the rule at the end asks
    // for a price above 0 for whatever has recipes, the opposite of what is asked here.
    if (std::ranges::any_of(item->benchRecipes, makesOrdered))
        return item.Expect(item->sellPrice == 0, "orders need it, so it must not be sold");
    // These are the currencies of CheckNumber. A tap turns them into a balance, so they leave the
    // board without being sold.
    const bool isTapped = item->id >= 5000 && item->id < 7000;
    // Any of the three is enough: no next level in the family, a bench with recipes, or a chest to
    // be unlocked.
    const bool neverMerges =
        !content.ItemOf(item->family, item->level + 1) || !item->benchRecipes.empty() || item->needUnlock;
    item.Expect(isTapped || !neverMerges || item->sellPrice > 0,
                "it never merges, and without a sellPrice nobody gets rid of it");
}

}  // namespace

void CheckItems(Tables& tables) {
    const std::set<std::string> ofEvents = EventFamilies(tables), named = NamedFamilies();
    for (const Item& item : tables.Rows("items", *tables.configs.items)) {
        tables.NeedPicture(item, "items", item->iconKey);
        // A choice box is drawn in two states, so it needs a second picture: "box" and
        // "box_opened".
        if (item->Class() == ItemClass::ChoiceBox) tables.NeedPicture(item, "items", item->iconKey + "_opened");
        tables.NeedText(item, item->nameKey);
        tables.NeedText(item, item->descriptionKey);
        tables.NeedText(item, "itemfamily." + item->family + ".name");
        // Each level looks only at the one below: level 3 needs level 2. With levels 1, 2 and 4,
        // only 4 is told of, not the gap itself.
        item.Expect(item->level <= 1 || tables.content.ItemOf(item->family, item->level - 1),
                    "{0} has no level {1}, so nothing merges into this", item->family, item->level - 1);
        // Higher levels come from merging, so only the first must be given by something. It is
        // enough if a table names any level of the family.
        item.Expect(item->level > 1 || named.contains(item->family), "nothing gives {0} or what it merges into",
                    item->key);
        CheckNumber(tables, item, ofEvents);
        CheckGenerator(item);
        CheckSale(tables, item);
    }
    for (const auto& recipe : tables.Rows("benchRecipes", *tables.configs.benchRecipes)) {
        const std::vector<int> items = tables.content.ItemIds(recipe->requireItemsStr);
        // A set keeps equal numbers once: three ids with two alike leave 2 against 3.
        recipe.Expect(std::set(items.begin(), items.end()).size() == items.size(),
                      "it needs the same twice, and would begin with one of them");
    }
    // One award is shown per element of the layout, so their count is the limit.
    const std::size_t room = InLayout<LevelUpBox>("level_up_box").elements.size();
    for (const auto& level : tables.Rows("levels", *tables.configs.levels)) {
        tables.NeedRoom(level, level->rewards, room);
        for (const GenericAwardStructure& award : tables.content.Awards(level->rewards))
            level.Expect(award.assetKind == AssetKind::ITEM, "the window of a level shows nothing but items");
    }
}

}  // namespace hearth
