#pragma once

#include <string>
#include <vector>

#include "engine/draw/Sprites.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

class ScrollView;

// For the sample of the toolkit: a long list that needs only as many cells as are seen. Those that leave the view on
// one side come back on the other with another row in them.
class PooledList : public Component {
    BOOST_DESCRIBE_CLASS(PooledList, (Component), (), (), (view_, cell_, rows_, count_))

public:
    struct Row {
        Ref<Sprite> picture;
        std::string english, russian;
        int price = 0;
    };

protected:
    void OnFirstActive() override;

private:
    void Show();
    void Fill(SceneObject& cell, int index);

    Ref<ScrollView> view_;
    Ref<SceneObject> cell_;
    std::vector<Row> rows_;  // repeated until there are `count_`
    int count_ = 100;

    std::vector<Ref<SceneObject>> cells_;
    std::vector<int> shown_;  // which row each cell shows
};
BOOST_DESCRIBE_STRUCT(PooledList::Row, (), (picture, english, russian, price))

}  // namespace hearth
