#include <algorithm>

#include "tools/content/Rules.h"

namespace hearth {

void CheckShop(Tables& tables) {
    for (const auto& payment : tables.Rows("payments", *tables.configs.payments))
        if (payment->paymentTypeKey == "BUNDLE") tables.NeedText(payment, payment->iconName + "Key");
    const server::Content& content = tables.content;
    const server::Shop& shop = tables.rules.shop;
    for (const auto& product : tables.In("shop").Rows("products", shop.products))
        product.Expect(!content.Awards(product->content).empty(), "it gives nothing");
    for (const auto& [id, chance] : content.WeightedItems(shop.flashSale.items))
        tables.In("shop.flashSale.items")
            .Expect(content.Item(id)->storePrice > 0, "{0} has no storePrice", content.Item(id)->key);
    for (const auto& sector : tables.Rows("fortuneWheelsConfig", *tables.configs.fortuneWheelsConfig)) {
        const std::size_t awards = content.Awards(sector->reward).size();
        sector.Expect(awards == 1 || awards == 3, "a sector can show one award or three, not {0}: it would be empty",
                      awards);
    }
}

}  // namespace hearth
