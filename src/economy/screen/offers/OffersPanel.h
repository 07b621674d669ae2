#pragma once

#include <string>
#include <vector>

#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

class Button;
class CommonCell;
class ObjectPool;
class ScrollView;

// Beside the home: a button for each offer, that which ends first above, with the time that it still has. It opens the
// bank there. When there are more than fit, arrows lead to the others.
class OffersPanel : public Component {
    BOOST_DESCRIBE_CLASS(OffersPanel, (Component), (pool, container, scroll, btnUp, btnDown, ScrollUp, ScrollDown), (),
                         ())

public:
    Ref<ObjectPool> pool;
    Ref<SceneObject> container;
    Ref<ScrollView> scroll;
    Ref<Button> btnUp, btnDown;

    void ScrollUp() { ScrollBy(1); }
    void ScrollDown() { ScrollBy(-1); }

protected:
    void OnFirstActive() override;
    void OnFrame() override;

private:
    void Refresh();
    void AddButton(const std::string& key, const std::string& icon);
    void UpdateScrollButtons();
    void ScrollBy(int direction);

    std::vector<std::string> keys_;  // of the offers that have a button, from above
    std::vector<Ref<CommonCell>> buttons_;
    double untilRefresh_ = 0;
};

}  // namespace hearth
