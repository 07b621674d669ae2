/*
 * Fills a cell from an award and, for items, opens the box with details on a tap. Init may be
 * called again with another award, as it sets the item, button, icon, text and listener anew.
 */
#include "ui/widgets/CommonRewardCell.h"

#include "core/GameRegister.h"
#include "data/resources/ResourceManager.h"
#include "engine/content/ComponentType.h"
#include "engine/sound/Sounds.h"
#include "ui/hud/AppMenu.h"
#include "ui/hud/Hud.h"
#include "ui/widgets/RewardPresentation.h"

namespace hearth {

HEARTHFOLD_COMPONENT(CommonRewardCell);

void CommonRewardCell::Init(const GenericAwardStructure& award, bool setNativeSize) {
    ModifyStructure = award;
    // Null for other kinds of award, which hides the button below and makes OnInfoClick do no more
    // than click.
    ItemRes = award.assetKind == AssetKind::ITEM ? GameRegister::Get<ResourceManager>().GetItem(award.itemId) : nullptr;
    if (Button) Button->Object().SetActive(ItemRes != nullptr);
    RewardPresentation::ShowIcon(award, *Icon);
    // Must follow ShowIcon, since the size comes from the picture just set.
    if (setNativeSize) Icon->SetNativeSize();
    Label->SetText(RewardPresentation::GetCountText(award));
    SetListener({this, &CommonRewardCell::OnInfoClick});
}

void CommonRewardCell::OnInfoClick() {
    Sounds::Get().Play("Click");
    if (const Ref<Hud>& hud = GameRegister::Get<AppMenu>().Hud; hud && ItemRes) hud->ShowMergeOrRewardsBox(ItemRes);
}

}  // namespace hearth
