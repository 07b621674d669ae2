#pragma once

#include <vector>

#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/ui/ScrollView.h"

namespace hearth {

// Lets other scroll views follow the one on its object: grounds that move with a list.
class MergeScrollGroup : public Component {
    BOOST_DESCRIBE_CLASS(MergeScrollGroup, (Component), (backScrolls), (), ())

public:
    std::vector<Ref<ScrollView>> backScrolls;

    void OnScrolled(Vector2 place) {
        for (const Ref<ScrollView>& scroll : backScrolls) scroll->SetPlace(place);
    }

protected:
    void OnFirstActive() override;
};

}  // namespace hearth
