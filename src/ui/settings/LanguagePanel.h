#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

class ObjectPool;
class ScrollView;
class ToggleGroup;
class ToggleItem;

// The list of languages. At the first start the game speaks the device's, if it knows it; later the one that the player
// chose.
class LanguagePanel : public Component {
    BOOST_DESCRIBE_CLASS(LanguagePanel, (Component), (), (), (scrollRect_, toggleGroup_, pool_))

public:
    // Also for whoever has to speak before there is a panel.
    static void ApplyStoredOrDevice();

    // Another one was chosen and is spoken from now on.
    Event<> Chosen;

    // May be called again at any time.
    void Init();
    // The current one on top, the others in their usual order.
    void SortRows();

private:
    void MatchRows();
    void Choose(std::size_t index);

    Ref<ScrollView> scrollRect_;
    Ref<ToggleGroup> toggleGroup_;
    Ref<ObjectPool> pool_;
    std::vector<Ref<ToggleItem>> rows_;  // in the order of the languages
};

}  // namespace hearth
