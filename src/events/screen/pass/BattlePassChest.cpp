/*
 * Shows the chest behind the last level of a pass: how many there are, whether it is locked, and
 * what item it holds. Init sets the item and the click; Refresh then sets the whole state, and
 * RefreshCount the number alone. Open switches to the opened look at once, while
 * AnimateBackgroundDownEffect slides the cover away.
 */
#include "events/screen/pass/BattlePassChest.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "core/LocalizedText.h"
#include "data/resources/ResourceManager.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/TransformTweens.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/hud/Hud.h"
#include "ui/widgets/RewardPresentation.h"

namespace hearth {

HEARTHFOLD_COMPONENT(BattlePassChest);

void BattlePassChest::Init(const EventTrack::Level& level, Action onClick) {
    const auto awards = RewardPresentation::ParseRewards(level.rewards);
    const auto item = std::ranges::find(awards, AssetKind::ITEM, &GenericAwardStructure::assetKind);
    // Only the first item among the awards counts. Without one this is null, which hides the info
    // button and makes ShowChestInfo show nothing.
    item_ = item == awards.end() ? nullptr : GameRegister::Get<ResourceManager>().GetItem(item->itemId);
    infoButton->Object().SetActive(bool(item_));
    title->SetText(LocalizedText::Localize("BattlePassValentineBoxTitle", std::to_string(level.experience)));
    // Without this a second Init would add another handler, and one tap would run both.
    chestButton->Clicked.Clear();
    chestButton->Clicked.Add(std::move(onClick));
}

void BattlePassChest::Refresh(int count, bool isOpened, bool showsLockLine) {
    SetOpened(isOpened);
    lockLine->Object().SetActive(showsLockLine);
    RefreshCount(count);
}

void BattlePassChest::RefreshCount(int count) {
    // None hides the chest, one shows it without a number, and three show "x3".
    chestButton->Object().SetActive(count > 0);
    countText->SetEnabled(count > 1);
    countText->SetText("x" + std::to_string(count));
}

void BattlePassChest::Open() {
    SetOpened(true);
    lockLine->Object().SetActive(false);
}

void BattlePassChest::SetOpened(bool isOpened) {
    // The slide leaves the cover a full height lower, so it is put back for the next time the
    // chest is locked.
    lockBg->SetAnchoredPosition({});
    lockBg->Object().SetActive(!isOpened);
    chestImage->SetColor(isOpened ? openedColor : closedColor);
    countText->SetColor(isOpened ? openedColor : closedColor);
}

void BattlePassChest::ShowChestInfo() {
    Sounds::Get().Play("Click");
    if (item_) Hud::Get().ShowMergeOrRewardsBox(item_);
}

void BattlePassChest::AnimateBackgroundDownEffect(double seconds) {
    AnchoredMoveYTo(*lockBg, -Rect().Height(), seconds)
        .With(EaseKind::Linear)
        .OnComplete({this,
                     [this] {
                         // Hidden first, so that its jump back to the start isn't seen.
                         lockLine->Object().SetActive(false);
                         lockLine->SetAnchoredPosition({});
                     }})
        .Start();
}

}  // namespace hearth
