#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/world/IsoObject.h"

namespace hearth {

// For plain pictures that don't lie on the ground: all those below it are as high as a thing that stands there.
class IsoLayerMapping final : public Component {
    BOOST_DESCRIBE_CLASS(IsoLayerMapping, (Component), (sameHeightObject), (), ())

public:
    Ref<IsoObject> sameHeightObject;
};

}  // namespace hearth
