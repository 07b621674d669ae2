#pragma once

#include <vector>

#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

class CommonCell;
struct BenchRecipeResource;

// What goes into a bench, and what comes out. A tap on an ingredient tells about that.
class RecipePanel : public Component {
    BOOST_DESCRIBE_CLASS(RecipePanel, (Component), (ingredientCells, resultCell), (), ())

public:
    std::vector<Ref<CommonCell>> ingredientCells;
    Ref<CommonCell> resultCell;

    void SetRecipe(const BenchRecipeResource& recipe);
};

}  // namespace hearth
