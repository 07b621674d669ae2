#pragma once

#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

// Covers a section of the shop that is not open yet, until the shop has looked.
class BlockerBankSection : public Component {
    BOOST_DESCRIBE_CLASS(BlockerBankSection, (Component), (blocker), (), ())

public:
    Ref<SceneObject> blocker;

    void UpdateBlocker() {
        if (blocker) blocker->SetActive(false);
    }
};

}  // namespace hearth
