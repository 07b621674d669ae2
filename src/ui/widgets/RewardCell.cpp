#include "ui/widgets/RewardCell.h"

#include "core/GameRegister.h"
#include "data/resources/ResourceManager.h"
#include "engine/base/Text.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/TransformTweens.h"
#include "engine/ui/GraphicTweens.h"
#include "ui/helpers/SpriteStore.h"
#include "ui/hub/AppMenu.h"
#include "ui/hub/MainMenu.h"
#include "ui/widgets/RewardPresentation.h"

namespace hearth {

HEARTHFOLD_COMPONENT(RewardCell);

void RewardCell::Init(const GenericAwardStructure& award) {
    const Shared<const ItemResource>& item = GameRegister::Get<ResourceManager>().GetItem(award.itemId);
    Init(award.assetKind, award.count, award.assetKind == AssetKind::ITEM && item ? item->Key() : "");
}

void RewardCell::Init(AssetKind kind, int count, std::string_view itemKey) {
    kind_ = kind;
    count_ = count;
    itemRes_ = nullptr;
    Object().SetActive(kind != AssetKind::FREE);
    if (kind == AssetKind::FREE) return;

    countLabel_->SetText(Format("x{0}", count));
    countLabel_->SetAlpha(1);
    if (shine_) shine_->SetLocalScale(0.9f);
    itemIcon_->GetTransform().SetLocalPosition({});  // it may have flown away before
    itemIcon_->SetAlpha(1);
    itemIcon_->Rect().SetSize(IconSize);
    if (kind == AssetKind::ITEM) {
        itemRes_ = GameRegister::Get<ResourceManager>().GetItemByKey(itemKey);
        countLabel_->SetStyle(commonOverride_.empty() ? commonCount_ : commonOverride_);
        itemIcon_->SetSprite(itemRes_ ? SpriteStore::GetSprite(itemRes_->iconKey) : nullptr);
    } else {
        countLabel_->SetStyle(kind == AssetKind::ENERGY    ? energyCount_
                              : kind == AssetKind::CREDITS ? creditsCount_
                                                           : commonCount_);
        itemIcon_->SetSprite(RewardPresentation::GetIcon({.assetKind = kind}));
    }
}

void RewardCell::HideLabel(double seconds, bool withShine) {
    FadeTo(*countLabel_, 0, seconds).Start();
    if (withShine && shine_) ScaleTo(*shine_, 0, seconds).Start();
}

void RewardCell::OnInfoClick() {
    if (const Ref<MainMenu>& menu = GameRegister::Get<AppMenu>().MainMenu; menu && itemRes_)
        menu->ShowMergeOrRewardsBox(itemRes_);
}

}  // namespace hearth
