/*
 * Fills one cell from an award and keeps the award and its item for later calls. Init can be
 * called again on the same cell, so it also undoes what HideLabel and a flight of the icon have
 * changed.
 */
#include "ui/widgets/RewardCell.h"

#include "core/GameRegister.h"
#include "data/resources/ResourceManager.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/TransformTweens.h"
#include "engine/ui/GraphicTweens.h"
#include "ui/hud/AppMenu.h"
#include "ui/hud/Hud.h"
#include "ui/widgets/RewardPresentation.h"

namespace hearth {

HEARTHFOLD_COMPONENT(RewardCell);

void RewardCell::Init(const GenericAwardStructure& award) {
    award_ = award;
    const AssetKind kind = award.assetKind;
    // Stays null for other kinds and for an unknown id; the info button and OnInfoClick both
    // depend on it.
    itemRes_ = kind == AssetKind::ITEM ? GameRegister::Get<ResourceManager>().GetItem(award.itemId) : nullptr;
    Object().SetActive(kind != AssetKind::FREE);
    // A hidden cell keeps its former texts and icon until the next Init.
    if (kind == AssetKind::FREE) return;

    countLabel_->SetText(RewardPresentation::GetCountText(award));
    countLabel_->SetAlpha(1);
    // Energy and credits keep their own styles. The override counts for items alone and is read
    // here, so it must be set before Init.
    countLabel_->SetStyle(kind == AssetKind::ENERGY                             ? energyCount_
                          : kind == AssetKind::CREDITS                          ? creditsCount_
                          : kind == AssetKind::ITEM && !commonOverride_.empty() ? commonOverride_
                                                                                : commonCount_);
    // HideLabel may have shrunk it to 0.
    if (shine_) shine_->SetLocalScale(0.9f);
    if (infoButton_) infoButton_->SetActive(itemRes_ != nullptr);
    itemIcon_->GetTransform().SetLocalPosition({});  // it may have flown away before
    itemIcon_->SetAlpha(1);
    itemIcon_->Rect().SetSize(IconSize);
    RewardPresentation::ShowIcon(award, *itemIcon_);
}

void RewardCell::HideLabel(double seconds, bool withShine) {
    FadeTo(*countLabel_, 0, seconds).Start();
    if (withShine && shine_) ScaleTo(*shine_, 0, seconds).Start();
    if (infoButton_) infoButton_->SetActive(false);
}

void RewardCell::OnInfoClick() {
    // Without a Hud or an item the click does nothing.
    if (const Ref<Hud>& hud = GameRegister::Get<AppMenu>().Hud; hud && itemRes_) hud->ShowMergeOrRewardsBox(itemRes_);
}

}  // namespace hearth
