#pragma once

#include <string>
#include <vector>

#include "engine/record/Shared.h"
#include "ui/popups/PopupWindow.h"

namespace hearth {

class CommonCell;
class RecipePanel;
class Text;
struct BenchRecipeResource;

// Explains what a bench makes, or how an item is made: the recipes, and the bench for them.
class RecipeInfoBox : public PopupWindow {
    BOOST_DESCRIBE_CLASS(RecipeInfoBox, (PopupWindow), (title, recipePanels, benchCell, layoutOrder, HandleCancelClick),
                         (), ())

public:
    static constexpr std::size_t BenchMaxRecipeRequirement = 5;  // a bench with more shows its family instead

    Ref<Text> title;
    std::vector<Ref<RecipePanel>> recipePanels;  // there are no more recipes shown than these
    Ref<CommonCell> benchCell;
    std::vector<Ref<RectTransform>> layoutOrder;  // from the inside out

    void Show(const std::string& titleKey, const std::vector<Shared<const BenchRecipeResource>>& recipes);
    void HandleCancelClick() { Close(); }

protected:
    void OnBack() override { HandleCancelClick(); }

private:
    void ShowBench(int recipeId);
};

}  // namespace hearth
