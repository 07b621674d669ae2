/*
 * Checks that what the shop's tables promise can be bought, shown and given. CheckShop goes
 * through payments, then products, the instant offer, the flash sale, the daily tasks and the
 * wheel, and hands each row to the helpers above it. A helper compares a row with the server's
 * content, with the texts and pictures of the game, and with the number of cells that a layout
 * has. A failed expectation is told at the place of its row and the checks go on, so one run tells
 * of many mistakes. What tables has told already is remembered there, across all these helpers.
 */
#include <algorithm>

#include "board/rules/daily/DailyQuestTask.h"
#include "board/screen/daily/DailyQuestPopup.h"
#include "data/resources/OfferData.h"
#include "data/resources/PaymentResource.h"
#include "economy/screen/bank/cells/BundleCellBehaviour.h"
#include "economy/screen/offers/OfferCard.h"
#include "engine/base/Error.h"
#include "engine/base/Suggestion.h"
#include "engine/record/Enum.h"
#include "engine/record/EnumNames.h"
#include "engine/record/JsonMembers.h"
#include "events/screen/wheel/FortuneWheel.h"
#include "protocol/record/TableTexts.h"
#include "tools/content/Rules.h"

namespace hearth {

namespace {

using Payment = TableRow<PaymentConfigRecord>;
using Product = TableRow<server::ShopProduct>;

// A price may have several parts, and each is judged by itself. FREE passes because it is another
// way to write it than an amount of 0.
void CheckPrice(const TablePlace& place, const std::string& text, std::string_view cooldown = {}) {
    for (const auto& [kind, amount] : ParsePrice(text, cooldown))
        place.Expect(ParseDouble(amount) > 0., "a price of 0 {0}: what is given away costs FREE", kind);
}

void CheckPayment(Tables& tables, const Payment& payment) {
    payment.Expect(ParseEnum<BankProductType>(payment->paymentTypeKey).has_value(), "there is no paymentTypeKey {0}{1}",
                   payment->paymentTypeKey, Suggestion(payment->paymentTypeKey, EnumNames<BankProductType>()));
    CheckPrice(payment, payment->priceString, payment->cooldown);
    if (!payment->iconName.empty()) tables.NeedPicture(payment, "ui", payment->iconName);
    // A bundle's title is the text called after its icon: the icon "chest" needs the text
    // "chestKey". Its paymentParams are awards, and each needs a cell in the layout.
    if (payment->paymentTypeKey == "BUNDLE") {
        tables.NeedText(payment, payment->iconName + "Key");
        tables.NeedRoom(payment, payment->paymentParams, InLayout<BundleCellBehaviour>("bundle_cell").itemCells.size());
    }
    // Name and code together identify a payment, so two rows may share one of them. The word
    // "payment " before the key keeps it apart from the texts and pictures that IsFirst remembers
    // in the same set.
    const std::string key = payment->namePayment + "." + payment->codePayment;
    payment.Expect(tables.IsFirst("payment " + key), "another payment is called {0} too, and one of them counts", key);
    // Only this name is looked up among the products, by the whole key with its dot. Any other
    // payment passes here without a product.
    payment.Expect(
        payment->namePayment != "hearthfold.offer" || Has(tables.rules.shop.products, key, &server::ShopProduct::name),
        "shop.json has no product {0}, so nobody is offered it", key);
}

// How an offer looks.
void CheckMeta(Tables& tables, const TablePlace& place, const std::string& meta) {
    OfferData offer;
    bool isSpeltRight = true;
    const auto expectField = [&](const std::string& field, const char*, bool isKnown) {
        // The name is what follows the last dot: "a.iconKey" gives "iconKey". Without a dot rfind
        // gives npos, and adding 1 wraps it to 0, so the whole field is taken.
        const std::string name = field.substr(field.rfind('.') + 1);
        // One unknown field makes this false for good, whatever known fields follow it.
        isSpeltRight = isSpeltRight && isKnown;
        place.Expect(isKnown, "meta has no field {0}{1}", name,
                     Suggestion(name, {"showOnLogin", "fresh", "priceDiscount", "iconKey", "nameKey"}));
    };
    try {
        ReadJson(meta, RecordTypeOf<OfferData>(), &offer, expectField);
    } catch (const Error& error) {
        // After an error the offer may be filled only in part, so its keys aren't judged.
        return place.Add("meta can't be read: " + error.Message());
    }
    // Told only when each field was known. A misspelt "iconKye" leaves iconKey empty too, and
    // would otherwise be told twice for one mistake.
    place.Expect(!isSpeltRight || (!offer.iconKey.empty() && !offer.nameKey.empty()),
                 "meta must have iconKey and nameKey");
    if (!offer.nameKey.empty()) tables.NeedText(place, offer.nameKey);
    // The small picture is asked for only when the large one is there, so a wrong iconKey gives
    // one message and not two.
    if (!offer.iconKey.empty() && tables.NeedPicture(place, "ui/shop", offer.iconKey))
        tables.NeedPicture(place, "ui/shop", offer.iconKey + "Mini");
}

void CheckDailyTasks(Tables& tables, const std::vector<Product>& products) {
    std::vector<Product> tasks;
    std::ranges::copy_if(products, std::back_inserter(tasks),
                         [](const Product& each) { return each->section == CatalogSectionId::DailyQuests; });
    // Without daily tasks there is nothing to compare, and front() below needs at least one.
    if (tasks.empty()) return;
    const std::size_t room = InLayout<DailyQuestPopup>("daily_quest_popup").items.size();
    std::set<ProductType> kinds;
    for (const Product& task : tasks) {
        // The set grows only by types that are new, so a repeated type is told here and takes no
        // further room in the count below.
        task.Expect(kinds.insert(task->type).second, "another task counts the same, and takes its place");
        // The main task stands for all the others together. It needs no text, no required and no
        // cell of its own from here on.
        if (task->type == ProductType::DailyQuest_Main) continue;
        task.Expect(IsDailyTask(task->type), "nobody counts type {0}: see DailyTasks.h", static_cast<int>(task->type));
        tables.NeedText(task, std::string(EnumName(task->type)));
        task.Expect(task->required > 0, "without required it is done before it begins");
        // Counts the types so far without the main one, wherever in the table that stands. With
        // room for 3, the main task and three others make 4 - 1 = 3 and fit; a fourth other makes
        // 4 and is told at its own row. The subtraction can't go below 0, since what is taken away
        // is in the set.
        task.Expect(kinds.size() - kinds.count(ProductType::DailyQuest_Main) <= room,
                    "the window of the day has room for {0} tasks", room);
    }
    // A missing row has no place of its own, so the first task bears the message.
    tasks.front().Expect(kinds.contains(ProductType::DailyQuest_Main),
                         "nothing is given for all tasks of the day: type {0}",
                         static_cast<int>(ProductType::DailyQuest_Main));
}

}  // namespace

void CheckShop(Tables& tables) {
    const server::Content& content = tables.content;
    const server::Shop& shop = tables.rules.shop;
    for (const Payment& payment : tables.Rows("payments", *tables.configs.payments)) CheckPayment(tables, payment);

    const auto products = tables.In("shop").Rows("products", shop.products);
    const OfferCard& card = InLayout<OfferCard>("offer_card");
    for (const Product& product : products) {
        product.Expect(!product->content.empty(), "it gives nothing");
        tables.NeedLevel(product, product->fromLevel);
        product.Expect(product->limit > 0, "without a limit it is never for sale");
        CheckPrice(product, product->prices);
        // What follows concerns offers alone: they have a card with a limited number of cells, and
        // a meta that says how it looks.
        if (product->section != CatalogSectionId::Offers) continue;
        // A pause can only follow an end. With days 0 and pauseDays 0 it passes; with days 0 and
        // pauseDays 2 it is told.
        product.Expect(product->days > 0 || product->pauseDays == 0,
                       "it has pauseDays, and without days it stays for ever");
        tables.NeedRoom(product, product->content, card.rewardCells.size());
        CheckMeta(tables, product, product->meta);
    }
    CheckMeta(tables, tables.In("shop.instantOffer.meta"), shop.instantOffer.meta);
    CheckPrice(tables.In("shop.instantOffer.prices"), shop.instantOffer.prices);
    tables.In("shop.flashSale.refreshPrice")
        .Expect(shop.flashSale.refreshPrice > 0, "a price of 0: everybody would look until the best is there");
    CheckDailyTasks(tables, products);
    for (const auto& [id, chance] : content.WeightedItems(shop.flashSale.items))
        tables.In("shop.flashSale.items")
            .Expect(content.Item(id)->storePrice > 0, "{0} has no storePrice", content.Item(id)->key);

    const auto sectors = tables.Rows("fortuneWheelsConfig", *tables.configs.fortuneWheelsConfig);
    const std::size_t room = InLayout<FortuneWheel>("wheel_popup").sections.size();
    // The number must be exactly that of the layout, neither fewer nor more. An empty table
    // passes, and the check for it keeps back() from an empty list.
    if (!sectors.empty())
        sectors.back().Expect(sectors.size() == room, "the wheel has {0} sectors, not {1}", room, sectors.size());
    for (const auto& sector : sectors) {
        const std::size_t awards = content.Awards(sector->reward).size();
        sector.Expect(awards == 1 || awards == 3, "a sector can show one award or three, not {0}: it would be empty",
                      awards);
    }
}

}  // namespace hearth
