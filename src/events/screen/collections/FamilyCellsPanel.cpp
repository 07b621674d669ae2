/*
 * Shows one family of the album: its name, its chain of items, a bar with the number discovered,
 * and its chest. Build stores the entry that the other methods read, so it has to come first;
 * Update then draws the progress anew from that same entry. A click on the chest toggles its
 * tooltip while there is no award, and otherwise locks the window and asks the service for it. One
 * release action, handed to both the request and the chest's animation, lifts that lock.
 */
#include "events/screen/collections/FamilyCellsPanel.h"

#include <algorithm>

#include "board/screen/info/FamilyBoxChainCell.h"
#include "board/screen/info/FamilyChainLayout.h"
#include "core/GameRegister.h"
#include "core/LocalizedText.h"
#include "data/resources/ResourceManager.h"
#include "engine/base/Text.h"
#include "engine/content/ComponentType.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "events/rules/FamilyCollectionService.h"
#include "events/screen/collections/FamilyCollectionPopup.h"
#include "events/screen/collections/FamilyReward.h"
#include "ui/helpers/UiUtils.h"
#include "ui/popups/Windows.h"
#include "ui/widgets/QuestRewardTooltip.h"
#include "ui/widgets/TooltipGroup.h"

namespace hearth {

HEARTHFOLD_COMPONENT(FamilyCellsPanel);

void FamilyCellsPanel::Build(const Shared<const FamilyCollectionEntry>& family, TooltipGroup& tooltips) {
    family_ = family;
    // Panels come from a pool, so a flag left over from the former family must not block this one.
    isBusy_ = false;
    title->SetText(LocalizedText::Localize("itemfamily." + family->family + ".name"));
    if (const auto& first = GameRegister::Get<ResourceManager>().GetItemOfFamily(family->family, 1))
        itemsChain->LayoutCollection(*first);
    ShowProgress();
    tooltips.Add(*familyReward->tooltip);
}

void FamilyCellsPanel::ShowProgress() {
    const auto total = static_cast<int>(family_->Items.size());
    const auto found =
        static_cast<int>(std::ranges::count_if(family_->Items, [](const auto& item) { return item->IsDiscovered; }));
    progressBarTmp->SetText(Format("{0}/{1}", found, total));
    // An empty family gets no width, which also avoids dividing by zero. Otherwise the width is a
    // share of the full bar: 3 of 8 found with a width of 632 gives 632 * 3 / 8 = 237.
    UiUtils::SetWidth(progressBar, total == 0 ? 0 : maxWidth * found / total);
    familyReward->Show(*family_, found == total);
}

void FamilyCellsPanel::Update() {
    // ShowProgress resets the chest and stops its tweens, which would cut off the animation of an
    // award that is just being taken.
    if (isBusy_) return;
    for (const Ref<FamilyBoxChainCell>& cell : itemsChain->Cells) cell->UpdateCollection();
    ShowProgress();
}

bool FamilyCellsPanel::CanGetAnyAward() const {
    return GameRegister::Get<FamilyCollectionService>().Model().HasAnyFamilyAward(family_->family);
}

void FamilyCellsPanel::SetBusy(bool isBusy) {
    isBusy_ = isBusy;
    // The flag guards only this panel; the window's lock also keeps the other panels, the tabs and
    // the back key from acting meanwhile.
    Windows::Find<FamilyCollectionPopup>()->LockScreen(isBusy);
}

void FamilyCellsPanel::Click() {
    if (isBusy_) return;
    if (!family_->HasAward) return familyReward->tooltip->Toggle();
    SetBusy(true);
    const Action release = {this, [this] { SetBusy(false); }};
    const auto open = [this, release](const std::vector<GenericAwardStructure>& awards) {
        familyReward->AnimateCollectReward(awards, release);
    };
    GameRegister::Get<FamilyCollectionService>().RequestCollectionAward(family_->family, {this, open}, release);
}

void FamilyCellsPanel::AnimateReward() {
    for (const Ref<FamilyBoxChainCell>& cell : itemsChain->Cells) cell->AnimateReward();
    // A chest that is being taken has its own animation, so only the cells go on moving then.
    if (!isBusy_) FamilyBoxChainCell::Bounce(*familyReward->chest);
}

}  // namespace hearth
