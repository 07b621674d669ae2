/*
 * Builds a test shell whose shop has payments and two filled catalog sections, on top of the board
 * that BoardShell brings. Construction runs in a fixed order: BoardShell first, then the members
 * Energy, Item and bank, and only then the constructor body, which puts Energy and Item into
 * products. A test gets the filled shop by creating the struct, and can make further catalogs with
 * Section and Product and apply them through player.
 */
#pragma once

#include "data/resources/ResourceManager.h"
#include "economy/screen/bank/BankMenu.h"
#include "engine/system/outside/LocalServices.h"
#include "engine/system/outside/OutsideServices.h"
#include "tests/board/screen/BoardShell.h"

namespace hearth {

// The whole interface over a board, with something in every section of the shop.
struct ShopShell : BoardShell {
    ShopShell() : BoardShell("TOOLS_1") {
        GameSettings::IsVisibleMeta = true;
        // The third payment is the first one at a discount: it has the same codePayment "1" and
        // the same price, but carries 1620 credits, which is 1080 and 50 percent more. A lookup by
        // codePayment alone matches both of them, so only the id tells them apart.
        GameRegister::Get<ResourceManager>().RegisterPayments({{.id = 1,
                                                                .namePayment = "hearthfold.currency.credits",
                                                                .codePayment = "1",
                                                                .paymentTypeKey = "CREDITS",
                                                                .iconName = "crystals_1",
                                                                .priceString = "CASH:0.99",
                                                                .paymentParams = "CREDITS:1080",
                                                                .isActive = true},
                                                               {.id = 2,
                                                                .namePayment = "hearthfold.currency.credits",
                                                                .codePayment = "2",
                                                                .paymentTypeKey = "CREDITS",
                                                                .iconName = "crystals_2",
                                                                .priceString = "CASH:4.99",
                                                                .paymentParams = "CREDITS:450",
                                                                .isActive = true},
                                                               {.id = 3,
                                                                .namePayment = "hearthfold.discount.currency.credits",
                                                                .codePayment = "1",
                                                                .paymentTypeKey = "CREDITS",
                                                                .iconName = "crystals_2",
                                                                .priceString = "CASH:0.99",
                                                                .paymentParams = "CREDITS:1620",
                                                                .isActive = true,
                                                                .discount = "50"}});
        // The products cost credits and leave out the last argument of Product, so they start with
        // nothing bought out of a limit of 3.
        player.ApplyProductsCatalog(
            {.catalogSections = {
                 Section(CatalogSectionId::Offers, {Product("offer.one", AssetKind::CREDITS, 10, Item),
                                                    Product("offer.two", AssetKind::CREDITS, 4, Energy)}),
                 Section(CatalogSectionId::Energy, {Product("energy", AssetKind::CREDITS, 15, Energy)})}});
    }

    // The list is taken by value and moved into the structure, so a braced list can be passed
    // directly. The section itself does not expire; the only expiry times are those of the
    // variants inside it.
    static Shared<CatalogSectionStructure> Section(CatalogSectionId id,
                                                   std::vector<Shared<ProductStructure>> products) {
        return MakeShared(CatalogSectionStructure{
            .sectionId = id, .expiryTime = CatalogSectionStructure::never, .products = std::move(products)});
    }
    // Makes a product with a single variant, whose purchaseKey and productName are both the key.
    // The limit is fixed at 3, so passing 3 for bought gives a variant that has reached it.
    Shared<ProductStructure> Product(const std::string& key, AssetKind kind, int price,
                                     const GenericAwardStructure& content, int bought = 0) const {
        const auto variant = MakeShared(PurchaseVariantStructure{.purchaseKey = key,
                                                                 .price = MakeShared(PriceStructure{kind, price}),
                                                                 .quantity = bought,
                                                                 .limit = 3,
                                                                 .expiryTime = 2000000000,
                                                                 .productName = key});
        return MakeShared(ProductStructure{.content = {content}, .purchaseMethodVariants = {variant}});
    }
    // For "offer.one" this gives "offer.one_offer.one". It fits products made by Product, where
    // the purchase key and the product name are the same text.
    std::string OfferKey(const std::string& key) const { return key + "_" + key; }

    const GenericAwardStructure Energy{.assetKind = AssetKind::ENERGY, .count = 60};
    // Read while the members are being built, so the first grid slot must hold an item by the time
    // the constructor of BoardShell returns.
    const GenericAwardStructure Item{
        .assetKind = AssetKind::ITEM, .count = 1, .itemId = player.mergeGrid[0]->ItemRes->id};
    // Looked up before the constructor body runs and dereferenced at once, so the window must
    // exist as soon as BoardShell is built.
    BankMenu& bank = *Windows::Find<BankMenu>();
};

}  // namespace hearth
