/*
 * Implements the catalogue record descriptions and the questions that can be put to a product or
 * section. Most answers about a product go through FirstVariant or VariantFor, which give null
 * when nothing fits, and the methods built on them turn that null into a harmless answer.
 */
#include "protocol/record/CatalogRecords.h"

#include "engine/record/ImplementRecord.h"

namespace hearth {

IMPLEMENT_RECORD(PriceStructure)
IMPLEMENT_RECORD(PurchaseVariantStructure)
IMPLEMENT_RECORD(ProductRequirementStructure)
IMPLEMENT_RECORD(ProductStructure)
IMPLEMENT_RECORD(CatalogSectionStructure)
IMPLEMENT_RECORD(AdPlacementStatusStructure)
IMPLEMENT_RECORD(ProductsCatalogStructure)

Shared<PurchaseVariantStructure> ProductStructure::FirstVariant() const {
    // The first entry may itself be null, and the callers' null test covers that too.
    return purchaseMethodVariants.empty() ? nullptr : purchaseMethodVariants.front();
}

bool ProductStructure::IsSoldOut() const {
    const auto variant = FirstVariant();
    return variant && variant->IsSoldOut();
}

int ProductStructure::Remaining() const {
    const auto variant = FirstVariant();
    // With a limit of 5 and 2 bought, 3 remain. The result is not clamped, so it is negative once
    // quantity exceeds limit.
    return variant ? variant->limit - variant->quantity : 0;
}

Shared<PriceStructure> ProductStructure::Price() const {
    const auto variant = FirstVariant();
    return variant ? variant->price : nullptr;
}

std::string ProductStructure::PurchaseKey() const {
    const auto variant = FirstVariant();
    return variant ? variant->purchaseKey : std::string();
}

Shared<PurchaseVariantStructure> ProductStructure::VariantFor(AssetKind kind) const {
    // Passes over null variants and those without a price; of several with the same kind, the
    // first wins.
    for (const auto& variant : purchaseMethodVariants)
        if (variant && variant->price && variant->price->assetKind == kind) return variant;
    return nullptr;
}

Shared<PriceStructure> ProductStructure::PriceFor(AssetKind kind) const {
    const auto variant = VariantFor(kind);
    return variant ? variant->price : nullptr;
}

Maybe<GenericAwardStructure> ProductStructure::FirstAward() const {
    if (content.empty()) return std::nullopt;
    return content.front();
}

Shared<ProductStructure> ProductStructure::Copy(const ProductStructure& product) {
    // Copies the vectors but not what their pointers refer to: a change to a variant's quantity
    // through the copy shows in the original as well.
    auto copy = MakeShared<ProductStructure>(product);
    copy->meta.clear();
    return copy;
}

Shared<ProductStructure> CatalogSectionStructure::ProductOfType(ProductType type) const {
    // Gives the first match and skips null entries.
    for (const auto& product : products)
        if (product && product->productType == type) return product;
    return nullptr;
}

}  // namespace hearth
