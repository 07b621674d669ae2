#pragma once

#include "core/pools/ObjectPool.h"

namespace hearth {

// The layer on which the messages of PopupMessage rise, and the pool that their labels come from.
class PopupMessageBehaviour : public Component {
    BOOST_DESCRIBE_CLASS(PopupMessageBehaviour, (Component), (parent, pool), (), ())

public:
    Ref<SceneObject> parent;
    Ref<ObjectPool> pool;
};

}  // namespace hearth
