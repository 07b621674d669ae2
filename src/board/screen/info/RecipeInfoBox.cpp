/*
 * Fills a popup with recipes, one to a panel, and with the bench that makes them, then opens it.
 * The bench is looked up by the first recipe alone, so the recipes passed together should belong
 * to one bench.
 */
#include "board/screen/info/RecipeInfoBox.h"

#include <algorithm>

#include "board/screen/info/RecipePanel.h"
#include "core/GameRegister.h"
#include "core/LocalizedText.h"
#include "data/resources/ResourceManager.h"
#include "engine/content/ComponentType.h"
#include "engine/ui/LayoutController.h"
#include "engine/ui/Text.h"
#include "ui/hud/Hud.h"
#include "ui/widgets/CommonCell.h"

namespace hearth {

HEARTHFOLD_COMPONENT(RecipeInfoBox);

void RecipeInfoBox::Show(const std::string& titleKey, const std::vector<Shared<const BenchRecipeResource>>& recipes) {
    // A call during the opening or closing animation is dropped, not put off.
    if (IsAnimating()) return;
    title->SetText(LocalizedText::Localize(titleKey));
    // Goes by the panels, not the recipes: spare panels are hidden, and recipes beyond the last
    // panel are left out.
    for (std::size_t i = 0; i < recipePanels.size(); ++i) {
        recipePanels[i]->Object().SetActive(i < recipes.size());
        if (i < recipes.size()) recipePanels[i]->SetRecipe(*recipes[i]);
    }
    ShowBench(recipes.empty() ? 0 : recipes.front()->id);
    Open();
    for (const Ref<RectTransform>& rect : layoutOrder) RebuildLayout(rect->Object());
}

void RecipeInfoBox::ShowBench(int recipeId) {
    const auto& items = GameRegister::Get<ResourceManager>().AllItems();
    // The first item that lists the recipe is taken as its bench. If none does, the cell is
    // hidden.
    const auto bench =
        std::ranges::find_if(items, [&](const auto& item) { return item->benchRecipeIds.contains(recipeId); });
    benchCell->Object().SetActive(bench != items.end());
    if (bench == items.end()) return;
    benchCell->Icon->SetSprite((*bench)->IconSprite());
    if (benchCell->Label) benchCell->Label->SetText(LocalizedText::Localize((*bench)->nameKey));
    benchCell->SetListener([item = *bench] { Hud::Get().ShowMergeOrRewardsBox(item); });
}

}  // namespace hearth
