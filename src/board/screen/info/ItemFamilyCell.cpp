/*
 * Shows one tier of a family as known or unknown and, if wanted, an award on top. SetItem hides
 * the award, so SetAward has to come after it. Taking the award goes in two steps: the tap raises
 * an event with the item's id and an action, and GiveAward runs only when a listener calls that
 * action.
 */
#include "board/screen/info/ItemFamilyCell.h"

#include <algorithm>

#include "data/resources/CurrencyItemResource.h"
#include "engine/content/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "ui/helpers/GuiConfigsInfo.h"
#include "ui/hud/TopMenu.h"
#include "ui/widgets/RewardPresentation.h"

namespace hearth {

HEARTHFOLD_COMPONENT(ItemFamilyCell);
IMPLEMENT_RECORD(AwardSprite)

void ItemFamilyCell::SetItem(const ItemResource& item, bool isKnown, bool isSelected) {
    for (const Ref<SceneObject>& part : {unknownIcon, unknownBackground}) part->SetActive(!isKnown);
    itemBackground->SetActive(isKnown);
    itemIcon->Object().SetActive(isKnown);
    if (isKnown) GuiConfigsInfo::Instance().GridIconSettingsConfig.Show(item.iconKey, *itemIcon);
    selectedBackground->SetActive(isSelected);
    // Currency items may count as generators too, but don't get the mark.
    generator->SetActive(isKnown && item.IsGenerator() && !item.Is<CurrencyItemResource>());
    awardImage->Object().SetActive(false);
    awardButton->Object().SetActive(false);
}

void ItemFamilyCell::SetAward(const GenericAwardStructure& award, int itemId) {
    // A sprite set for this kind of asset comes first; without one the usual reward icon is used.
    const auto own = std::ranges::find(awardSprites, award.assetKind, &AwardSprite::kind);
    awardImage->SetSprite(own != awardSprites.end() ? own->sprite
                                                    : SpriteStore::GetSprite(RewardPresentation::GetIconKey(award)));
    awardImage->Object().SetActive(true);
    awardButton->Object().SetActive(true);
    // Without this, a cell given a second award would raise the event once for each listener added
    // so far.
    awardButton->Clicked.Clear();
    awardButton->Clicked.Add(
        {this, [=, this] { OnAwardClickEvent.Raise(itemId, {this, [=, this] { GiveAward(award); }}); }});
}

void ItemFamilyCell::GiveAward(const GenericAwardStructure& award) {
    awardButton->Object().SetActive(false);
    // For an award that is an item only the button goes; the picture stays and no currency flies
    // to the top menu.
    if (award.itemId > 0) return;
    awardImage->Object().SetActive(false);
    TopMenu::Get().DropCurrency(award.assetKind, awardImage->GetTransform().Position(), award.count);
}

}  // namespace hearth
