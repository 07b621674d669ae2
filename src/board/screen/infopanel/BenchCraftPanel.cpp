/*
 * Shows the bench that is selected on the board: its ingredients while idle, the result with a
 * clock while it works, and the result to be taken when done. Rebuild derives the state from the
 * bench and switches the parts by it; Init hooks up the buttons once, and their handlers use the
 * bench that Rebuild stored. OnFrame keeps the clock moving and rebuilds the panel when the work
 * turns out to be done.
 */
#include "board/screen/infopanel/BenchCraftPanel.h"

#include <algorithm>

#include "board/screen/MergeMenu.h"
#include "board/screen/info/RecipeInfoBox.h"
#include "board/screen/infopanel/CraftCell.h"
#include "core/GameRegister.h"
#include "core/LocalizedText.h"
#include "data/model/ServerClock.h"
#include "data/resources/BenchRecipeResource.h"
#include "data/resources/ResourceManager.h"
#include "engine/base/Clock.h"
#include "engine/content/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/helpers/UiUtils.h"
#include "ui/hud/AppMenu.h"
#include "ui/hud/Hud.h"
#include "ui/popups/Windows.h"

namespace hearth {

HEARTHFOLD_COMPONENT(BenchCraftPanel);

void BenchCraftPanel::Init() {
    takeBtn->Clicked.Add(this, &BenchCraftPanel::Take);
    // One cell serves two purposes: a finished result is taken, one still in the making explains
    // its recipe.
    CraftCell->SetListener({this, [this] { bench_->IsBenchCrafted() ? Take() : ShowRecipe(); }});
    CraftCell->infoBtn->Clicked.Add(this, &BenchCraftPanel::ShowRecipe);
    for (const Ref<hearth::CraftCell>& cell : Cells) cell->Init();
}

void BenchCraftPanel::Rebuild(const Shared<GridItem>& bench) {
    bench_ = bench;
    benchIcon->SetSprite(bench->ItemRes->IconSprite());
    state_ = bench->IsBenchCrafting()  ? BenchCraftState::Crafting
             : bench->IsBenchCrafted() ? BenchCraftState::Crafted
                                       : BenchCraftState::Idle;
    // Indexed by the state, so the order must match that of BenchCraftState.
    static constexpr std::string_view texts[] = {"BenchIdleDescription", "BenchCraftingDescription",
                                                 "BenchCraftedDescription"};
    description->SetText(LocalizedText::Localize(texts[static_cast<std::size_t>(state_)]));
    const bool isIdle = state_ == BenchCraftState::Idle;
    CraftCell->Object().SetActive(!isIdle);
    takeBtn->Object().SetActive(state_ == BenchCraftState::Crafted);
    ShowIngredients();
    if (!isIdle) ShowResult();
}

void BenchCraftPanel::ShowIngredients() {
    const ItemResource& kind = *bench_->ItemRes;
    // Outside the idle state the count is 0, which hides and clears all ingredient cells.
    const std::size_t count = state_ == BenchCraftState::Idle ? bench_->containedItems.size() : 0;
    for (std::size_t i = 0; i < Cells.size(); ++i) {
        Cells[i]->Object().SetActive(i < count);
        if (i >= count) {
            Cells[i]->ResetItem();
            continue;
        }
        const Shared<GridItemStructure>& content = bench_->containedItems[i];
        const bool hasFamily = kind.definedCraftSlotsFamilies && i < kind.craftSlotsFamily.size();
        // A slot may be empty; it then shows no item, but still its family if the bench defines
        // one for it.
        Cells[i]->SetItem(content ? GameRegister::Get<ResourceManager>().GetItem(content->itemId) : nullptr,
                          hasFamily ? kind.craftSlotsFamily[i] : "");
        // A hint is given only for an empty slot with a family, as WantedIn looks the item up by
        // that family.
        if (const auto wanted = content || !hasFamily ? nullptr : WantedIn(i)) Cells[i]->ShowWanted(*wanted);
    }
}

// As soon as what lies in the bench leaves only one recipe.
Shared<const ItemResource> BenchCraftPanel::WantedIn(std::size_t slot) const {
    const ItemResource& kind = *bench_->ItemRes;
    const GridItems& contents = bench_->containedItems;
    // Every recipe would fit an empty bench, so nothing is hinted at yet.
    if (std::ranges::none_of(contents, [](const auto& content) { return bool(content); })) return nullptr;
    Shared<const BenchRecipeResource> only;
    for (const Shared<const BenchRecipeResource>& recipe : kind.benchRecipes) {
        const auto fits = [&](const auto& content) { return !content || recipe->Requires(content->itemId); };
        if (!std::ranges::all_of(contents, fits)) continue;
        // A second fitting recipe makes the hint ambiguous. If one recipe needs items 1 and 2 and
        // another 1 and 3, a bench holding 1 gives no hint, but one holding 3 leaves only the
        // second, and the slot for the family of 1 asks for it.
        if (only) return nullptr;
        only = recipe;
    }
    if (!only) return nullptr;
    for (const GenericAwardStructure& required : only->requireItems) {
        const Shared<const ItemResource>& item = GameRegister::Get<ResourceManager>().GetItem(required.itemId);
        if (item && item->family == kind.craftSlotsFamily[slot]) return item;
    }
    return nullptr;
}

// Null if the bench has no recipe or the recipe yields nothing; callers must check. Of several
// results only the first counts.
Shared<const ItemResource> BenchCraftPanel::Result() const {
    const Shared<const BenchRecipeResource> recipe = bench_->RecipeRes();
    if (!recipe || recipe->resultItems.empty()) return nullptr;
    return GameRegister::Get<ResourceManager>().GetItem(recipe->resultItems.front().itemId);
}

void BenchCraftPanel::ShowResult() {
    const Shared<const ItemResource> result = Result();
    // Clears what the cell showed before, so the icon has to be turned on again and set after it.
    CraftCell->ResetItem();
    CraftCell->Icon->Object().SetActive(true);
    CraftCell->Icon->SetSprite(result ? result->IconSprite() : nullptr);
    UpdateTimer();
}

void BenchCraftPanel::UpdateTimer() {
    // The clock goes together with its parent and is seen only while the bench works.
    UiUtils::SetParentActive(timer, bench_->IsBenchCrafting());
    if (!bench_->IsBenchCrafting()) return;
    const float left = static_cast<float>(bench_->onRechargeTill - GameRegister::Get<ServerClock>().Now());
    // Share of the time still left: 30 of 100 seconds gives 0.3. The cap of 0.96 keeps a full
    // duration from filling the clock, and a duration of 0 is taken as 1 to avoid dividing by
    // zero.
    timer->SetFillShare(std::min(left / static_cast<float>(std::max(bench_->CurrentRechargeDuration(), 1)), 0.96f));
}

// Now and then, and at once when the work is done.
void BenchCraftPanel::OnFrame() {
    untilRefresh_ -= Clock::Get().Step();
    // Without a bench the counter isn't set back, so the first frame after one is given refreshes
    // at once if the time has run out.
    if (untilRefresh_ > 0 || !bench_) return;
    untilRefresh_ = 1;
    // The state is the one from the last Rebuild, so this is true just once per finished craft;
    // after that only the clock is updated.
    if (bench_->IsBenchCrafted() && state_ != BenchCraftState::Crafted)
        Rebuild(bench_);
    else
        UpdateTimer();
}

void BenchCraftPanel::Take() {
    // Acts on whatever slot is selected on the board, not on bench_, so the two must be the same.
    MergeMenu::Get().ClickSelectedSlot();
}

void BenchCraftPanel::ShowRecipe() {
    // Without a result there is no name for the title, and the box isn't opened.
    if (const auto result = Result()) Windows::Find<RecipeInfoBox>()->Show(result->nameKey, {bench_->RecipeRes()});
}

}  // namespace hearth
