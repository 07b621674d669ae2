#include "ui/widgets/CommonRewardCell.h"

#include "core/GameRegister.h"
#include "data/resources/ResourceManager.h"
#include "engine/base/Log.h"
#include "engine/content/ComponentType.h"
#include "engine/sound/Sounds.h"
#include "ui/widgets/RewardPresentation.h"

namespace hearth {

HEARTHFOLD_COMPONENT(CommonRewardCell);

void CommonRewardCell::Init(const GenericAwardStructure& award, bool setNativeSize) {
    ModifyStructure = award;
    ItemRes = award.assetKind == AssetKind::ITEM ? GameRegister::Get<ResourceManager>().GetItem(award.itemId) : nullptr;
    if (Button) Button->Object().SetActive(ItemRes != nullptr);
    Icon->SetSprite(RewardPresentation::GetIcon(award));
    if (setNativeSize) Icon->SetNativeSize();
    Label->SetText(RewardPresentation::GetCountText(award));
    SetListener({this, &CommonRewardCell::OnInfoClick});
}

void CommonRewardCell::OnInfoClick() {
    Sounds::Get().Play("Click");
    NotYet("the main menu's box about an item");
}

}  // namespace hearth
