/*
 * Shows a cost as a text with an optional icon, and colours the plate to match whether it can be
 * had. Show chooses the words and the picture for a kind of asset and leaves the drawing to
 * ShowText.
 */
#include "ui/prices/PriceTag.h"

#include "core/LocalizedText.h"
#include "engine/content/ComponentType.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/widgets/RewardPresentation.h"

namespace hearth {

HEARTHFOLD_COMPONENT(PriceTag);

void PriceTag::Show(AssetKind kind, int count) {
    // The count matters only in the last branch; free things and videos show a fixed word whatever
    // it is.
    if (kind == AssetKind::FREE || kind == AssetKind::FREE_FOR_DONATER)
        ShowText(LocalizedText::Localize("PriceFree"));
    else if (kind == AssetKind::ADVERTISING)
        ShowText(LocalizedText::Localize("PriceVideo"),
                 RewardPresentation::GetIcon({.assetKind = AssetKind::ADS_VIEWS}));
    else
        ShowText(std::to_string(count), RewardPresentation::GetIcon({.assetKind = kind}));
}

void PriceTag::ShowText(const std::string& text, const Ref<Sprite>& icon) {
    // A tag can be filled again and again, so a text without a picture has to switch off the icon
    // of the one before.
    icon_->Object().SetActive(bool(icon));
    icon_->SetSprite(icon);
    label_->SetText(text);
}

void PriceTag::SetAwake(bool isAwake) {
    plate_->SetSprite(isAwake ? "button_green" : "button_grey");
    label_->SetStyle(isAwake ? "OnGreen" : "OnGrey");
}

}  // namespace hearth
