/*
 * Shows one recipe as a row of ingredient cells and a result cell, and lets a tap on an ingredient
 * open the box about that item.
 */
#include "board/screen/info/RecipePanel.h"

#include "core/GameRegister.h"
#include "data/resources/ResourceManager.h"
#include "engine/content/ComponentType.h"
#include "ui/hud/Hud.h"
#include "ui/widgets/CommonCell.h"

namespace hearth {

HEARTHFOLD_COMPONENT(RecipePanel);

void RecipePanel::SetRecipe(const BenchRecipeResource& recipe) {
    const ResourceManager& resources = GameRegister::Get<ResourceManager>();
    for (std::size_t i = 0; i < ingredientCells.size(); ++i) {
        CommonCell& cell = *ingredientCells[i];
        cell.Object().SetActive(i < recipe.requireItems.size());
        // Spare cells are only hidden; ingredients beyond the last cell aren't shown.
        if (i >= recipe.requireItems.size()) continue;
        const Shared<const ItemResource>& item = resources.GetItem(recipe.requireItems[i].itemId);
        cell.Icon->SetSprite(item->IconSprite());
        if (cell.Label) cell.Label->SetText(std::to_string(item->level));
        // The listener keeps its own share of the item, as the tap comes long after this loop.
        cell.SetListener([item] { Hud::Get().ShowMergeOrRewardsBox(item); });
    }
    // Only the first result is shown. A recipe without results leaves the former picture in place.
    if (!recipe.resultItems.empty())
        resultCell->Icon->SetSprite(resources.GetItem(recipe.resultItems.front().itemId)->IconSprite());
}

}  // namespace hearth
