#include "server/core/TableRules.h"

#include <algorithm>

#include "engine/base/Suggestion.h"
#include "engine/record/Enum.h"
#include "protocol/record/ProfilePartRecords.h"

// A list for each subject: a new rule is a new line there. What only looks wrong, or has no picture or text, is no
// reason to keep players out: tools/content/ has the rules for that.
namespace hearth::server {

namespace {

using Board = std::vector<std::vector<std::string>>;

template <class Rows, class Field>
std::vector<std::string_view> Names(const Rows& rows, Field field) {
    std::vector<std::string_view> names;
    for (const auto& row : rows) names.push_back(std::invoke(field, row));
    return names;
}

void CheckBoard(const TablePlace& place, const Board& board) {
    place.Expect(board.size() == 9, "a board has 9 rows, not {0}", board.size());
    for (std::size_t i = 0; i < board.size(); ++i)
        place.Expect(board[i].size() == 7, "row {0} has {1} cells, and a board has 7", i + 1, board[i].size());
}

// Packs of crystals may cost videos, too.
bool IsSoldForMoneyAlone(const PaymentConfigRecord& payment) {
    const std::string& type = payment.paymentTypeKey;
    return (type == "CREDITS" && !payment.priceString.starts_with("ADS_VIEWS:")) || type == "BUNDLE" ||
           type == "DISCOUNT_OFFER" || payment.namePayment == "hearthfold.battle.pass.activate.expensive.rewards";
}

// Another price isn't shown there, and the purchase is refused.
void ExpectMoney(const TablePlace& place, const PaymentConfigRecord& payment) {
    place.Expect(payment.priceString.starts_with("CASH:"), "{0}.{1} is sold for money alone, such as CASH:4.99",
                 payment.namePayment, payment.codePayment);
}

void CheckPayment(const Content& content, const TablePlace& place, const std::string& key, bool isForMoney = true) {
    if (const PaymentConfigRecord* const payment = content.Payment(key)) {
        if (isForMoney) ExpectMoney(place, *payment);
        return;
    }
    std::vector<std::string> keys;
    for (const PaymentConfigRecord& each : *content.Configs().payments)
        keys.push_back(each.namePayment + "." + each.codePayment);
    place.Add("payments.json has no \"" + key + "\"" + Suggestion(key, {keys.begin(), keys.end()}));
}

// 1, 2, 3 and so on. An event's last one may be -1, for all beyond it.
template <class Record>
void CheckLevels(const std::vector<TableRow<Record>>& levels) {
    for (std::size_t i = 0; i < levels.size(); ++i) {
        const int level = levels[i]->level, expected = static_cast<int>(i) + 1;
        if (level == expected || (level == -1 && i + 1 == levels.size())) continue;
        return levels[i].Add("this should be level " + std::to_string(expected) + ": nobody gets further");
    }
}

void CheckPlayer(const Content& content, const TablePlace& tables) {
    const NewPlayer& player = content.Rules().newPlayer;
    const TablePlace place = tables.In("newPlayer");
    place.In("level").Expect(content.Level(player.level), "there is no such level in levels.json");
    CheckBoard(place.In("board"), player.board);

    CheckLevels(tables.Rows("levels", *content.Configs().levels));
}

void CheckItems(const Content& content, const TablePlace& tables) {
    const ConfigsPush& configs = content.Configs();
    const auto items = tables.Rows("items", *configs.items);
    ExpectOnce(items, &ItemConfigRecord::id);
    ExpectOnce(items, &ItemConfigRecord::key);
    for (const auto& item : items)
        for (const int id : item->benchRecipes) {
            const BenchRecipeConfigRecord* const recipe = content.Recipe(id);
            item.Expect(recipe, "benchRecipes.json has no {0}", id);
            if (!recipe) continue;
            const std::size_t needed = content.ItemIds(recipe->requireItemsStr).size();
            item.Expect(std::cmp_equal(needed, item->benchCapacity),
                        "recipe {0} needs {1} items, and the bench has {2} places", id, needed, item->benchCapacity);
        }
    ExpectOnce(tables.Rows("benchRecipes", *configs.benchRecipes), &BenchRecipeConfigRecord::id);
    ExpectOnce(tables.Rows("bubles", *configs.bubles), &BubbleConfigRecord::id);
    for (const auto& buff : tables.Rows("buffs", *configs.buffs))
        buff.Expect(EnumName(static_cast<BuffKind>(buff->id)) == buff->name, "the buff {0} is called {1}", buff->id,
                    EnumName(static_cast<BuffKind>(buff->id)));

    const auto pages = tables.Rows("familyCollections", *configs.familyCollections);
    ExpectOnce(pages, &FamilyCollectionConfigRecord::family);
    for (const auto& page : pages)
        page.Expect(content.ItemOf(page->family, 1), "there is no family \"{0}\"{1}", page->family,
                    Suggestion(page->family, Names(*configs.items, &ItemConfigRecord::family)));
}

void CheckQuests(const TablePlace& place, const std::vector<QuestConfigRecord>& quests) {
    const auto rows = place.Rows("quests", quests);
    ExpectOnce(rows, &QuestConfigRecord::id);
    for (const auto& quest : rows)
        for (const std::string_view text : Split(quest->unlockQuests, ','))
            if (const auto id = ParseInt(text))
                quest.Expect(Has(quests, *id, &QuestConfigRecord::id), "there is no quest {0}", *id);
}

void CheckStory(const Content& content, const TablePlace& tables) {
    CheckQuests(tables, *content.Configs().quests);
    const std::vector<DialogConfigRecord>& dialogs = *content.Configs().dialogs;
    const auto lines = tables.Rows("dialogs", dialogs);
    ExpectOnce(lines, &DialogConfigRecord::id);
    for (const auto& line : lines)
        line.Expect(line->nextId == 0 || Has(dialogs, line->nextId, &DialogConfigRecord::id), "there is no line {0}",
                    line->nextId);
}

void CheckEvents(const Content& content, const TablePlace& tables) {
    for (const auto& event : tables.Rows("events", content.Rules().events)) {
        event.Expect(content.Board(event->boardId), "gameBoardConfigs.json has no board {0}", event->boardId);
        event.Expect(event->type == (event->board.empty() ? GameBoardType::BoardLess : GameBoardType::Generic),
                     "an event with a board has type 1, one without has type 2");
        if (!event->board.empty()) CheckBoard(event.In("board"), event->board);
    }
    const auto boards = tables.Rows("gameBoardConfigs", *content.Configs().gameBoardConfigs);
    ExpectOnce(boards, &GameBoardConfigRecord::boardId);
    for (const auto& board : boards) {
        CheckQuests(board, board->quests);
        CheckLevels(board.Rows("levels", board->levels));
    }
}

void CheckShop(const Content& content, const TablePlace& tables) {
    const auto payments = tables.Rows("payments", *content.Configs().payments);
    ExpectOnce(payments, &PaymentConfigRecord::id);
    for (const auto& payment : payments)
        if (payment->isActive && IsSoldForMoneyAlone(*payment)) ExpectMoney(payment.In("priceString"), *payment);
    const auto products = tables.In("shop").Rows("products", content.Rules().shop.products);
    ExpectOnce(products, &ShopProduct::name);
    for (const auto& product : products)
        if (product->section == CatalogSectionId::Offers)
            CheckPayment(content, product, product->name, product->prices.starts_with("CASH"));
    CheckPayment(content, tables.In("piggyBank.paymentId"), content.Rules().piggyBank.paymentId);
}

void CheckMarathons(const Content& content, const TablePlace& tables) {
    const std::vector<Marathon>& marathons = content.Rules().marathons;
    const std::vector<GiftMarathonConfigRecord>& configs = *content.Configs().giftMarathons;
    for (const auto& marathon : tables.Rows("marathons", marathons)) {
        marathon.Expect(Has(configs, marathon->id, &GiftMarathonConfigRecord::id), "giftMarathons.json has no {0}",
                        marathon->id);
        for (const auto& step : marathon.Rows("steps", marathon->steps))
            if (!step->paymentId.empty()) CheckPayment(content, step, step->paymentId);
    }
    for (const auto& config : tables.Rows("giftMarathons", configs)) {
        config.Expect(Has(marathons, config->id, &Marathon::id), "marathons.json has no {0}", config->id);
        const std::string& next = config->nextMarathonName;
        config.Expect(next.empty() || Has(marathons, next, &Marathon::name), "marathons.json has no \"{0}\"{1}", next,
                      Suggestion(next, Names(marathons, &Marathon::name)));
    }
    const int first = content.Parameter(NamedParameters::FirstGiftMarathonId);
    tables.In("parameters.GiftMarathon.firstMarathonId")
        .Expect(first == NamedParameters::FirstGiftMarathonId.otherwise || Has(marathons, first, &Marathon::id),
                "marathons.json has no {0}", first);
}

}  // namespace

void CheckRules(const Content& content, const TablePlace& tables) {
    for (const auto check : {CheckPlayer, CheckItems, CheckStory, CheckEvents, CheckShop, CheckMarathons})
        check(content, tables);
}

}  // namespace hearth::server
