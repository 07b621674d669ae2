#pragma once

#include <vector>

#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

// Something that is there as long as any of several quests is open: rubbish that vanishes with the last of them.
class CompletedQuestSubscriber final : public Component {
    BOOST_DESCRIBE_CLASS(CompletedQuestSubscriber, (Component), (), (), (completedQuestIds_, dependentObject_))

protected:
    void OnFrame() override;

private:
    void Refresh();

    std::vector<int> completedQuestIds_;
    Ref<SceneObject> dependentObject_;
};

}  // namespace hearth
