#pragma once

#include <vector>

#include "data/model/GridItem.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

class Button;
class CraftCell;
class Image;
class Text;

enum class BenchCraftState { Idle, Crafting, Crafted };

// The part of the info panel that shows a bench: what lies in it or is still missing, how long it works, and what has
// become of it.
class BenchCraftPanel : public Component {
    BOOST_DESCRIBE_CLASS(BenchCraftPanel, (Component), (Cells, CraftCell, description, benchIcon, timer, takeBtn), (),
                         ())

public:
    std::vector<Ref<hearth::CraftCell>> Cells;
    Ref<hearth::CraftCell> CraftCell;  // the result
    Ref<Text> description;
    Ref<Image> benchIcon, timer;
    Ref<Button> takeBtn;

    // Once, by the info panel.
    void Init();
    void Rebuild(const Shared<GridItem>& bench);

protected:
    void OnFrame() override;

private:
    void ShowIngredients();
    Shared<const ItemResource> WantedIn(std::size_t slot) const;
    Shared<const ItemResource> Result() const;  // of what it makes or has made
    void ShowResult();
    void UpdateTimer();
    void Take();
    void ShowRecipe();

    Shared<GridItem> bench_;
    BenchCraftState state_ = BenchCraftState::Idle;
    double untilRefresh_ = 0;
};

}  // namespace hearth
