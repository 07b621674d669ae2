/*
 * Checks the small pieces of logic that catalog and configuration records carry: the limits and
 * prices of a product's variants, what a copy shares with its original, and the parsing of texts
 * written by hand for grid cells and unlock triggers.
 */
#include <gtest/gtest.h>

#include "protocol/record/CatalogRecords.h"
#include "protocol/record/InitialGridCell.h"
#include "protocol/record/ShopConfigRecords.h"

namespace hearth {
namespace {

// The price is always 10 of the given kind. Quantity is what has been bought and limit what may
// be, so 1 of 3 leaves 2.
Shared<PurchaseVariantStructure> Variant(std::string key, AssetKind kind, int quantity, int limit) {
    auto variant = MakeShared<PurchaseVariantStructure>();
    variant->purchaseKey = std::move(key);
    variant->price = MakeShared<PriceStructure>(kind, 10);
    variant->quantity = quantity;
    variant->limit = limit;
    return variant;
}

TEST(ProductStructureTest, AnswersFromItsFirstVariant) {
    ProductStructure product;
    // Without variants the product has nothing remaining and still doesn't count as sold out.
    EXPECT_FALSE(product.IsSoldOut() || product.Price() || product.FirstVariant() || product.FirstAward());
    EXPECT_EQ(product.Remaining(), 0);
    product.purchaseMethodVariants = {Variant("a", AssetKind::STARS, 1, 3), Variant("b", AssetKind::CREDITS, 0, 0)};
    EXPECT_EQ(product.Remaining(), 2);
    EXPECT_EQ(product.PurchaseKey(), "a");
    // With a limit of 0 and a quantity of 0 nothing is left, so this variant is sold out.
    EXPECT_TRUE(product.VariantFor(AssetKind::CREDITS)->IsSoldOut());
    EXPECT_FALSE(product.PriceFor(AssetKind::ENERGY));
}

TEST(ProductStructureTest, ACopyHasItsOwnListsOfTheSameVariants) {
    ProductStructure product;
    product.meta = "{}";
    product.purchaseMethodVariants = {Variant("a", AssetKind::STARS, 1, 3)};
    const auto copy = ProductStructure::Copy(product);
    copy->purchaseMethodVariants.push_back(nullptr);
    // Both lists point to the same variant, so raising its quantity to the limit of 3 sells out
    // the original too, while the null added above stays in the copy's list.
    copy->FirstVariant()->quantity = 3;
    EXPECT_TRUE(product.IsSoldOut());
    EXPECT_EQ(product.purchaseMethodVariants.size(), 1u);
    // The copy doesn't take over meta.
    EXPECT_EQ(copy->meta, "");
}

TEST(InitialGridCellTest, ReadsWhatADesignerWrites) {
    const std::pair<const char*, const char*> cases[] = {
        {"MUG_1", "MUG_1"}, {" MUG_1 🎈 🕸", "MUG_1🕸🎈"}, {"📦MUG_1📦🕸", "MUG_1🕸📦"}};
    for (const auto& [text, tidy] : cases) {
        const auto cell = InitialGridCell::Parse(text);
        ASSERT_TRUE(cell);
        EXPECT_EQ(cell->key, "MUG_1");
        EXPECT_EQ(cell->ToText(), tidy);
    }
    EXPECT_FALSE(InitialGridCell::Parse(" \n"));
}

TEST(GiftMarathonConfigRecordTest, ReadsItsTriggers) {
    GiftMarathonConfigRecord record;
    // Blanks and the case of the names don't matter. Entries that are empty, have no number or an
    // unreadable one, or name Attic are passed over without spoiling the rest.
    record.unlockTrigger = " Level:12, quest : 40 ,Room,Attic:3,,Room:x";
    record.ParseTriggers();
    EXPECT_EQ(record.triggers,
              (std::map<UnlockTriggerKind, int>{{UnlockTriggerKind::Level, 12}, {UnlockTriggerKind::Quest, 40}}));
}

}  // namespace
}  // namespace hearth
