#pragma once

#include <boost/describe/enum.hpp>
#include <cstdint>
#include <vector>

#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

// A quest switches a dynamic one. The others do their work whenever they are switched on.
enum class ShadowZoneType : std::int32_t { Dynamic, StaticEnable, StaticDisable };
BOOST_DESCRIBE_ENUM(ShadowZoneType, Dynamic, StaticEnable, StaticDisable)

// A corner of the home in which it is dark: some of its things are drawn in grey.
class ShadowZone final : public Component {
    BOOST_DESCRIBE_CLASS(ShadowZone, (Component), (), (), (type_, objectsForShading_))

public:
    void SetShadow(bool isOn);

protected:
    void OnEnabled() override;

private:
    void Apply(bool isOn) const;

    ShadowZoneType type_{};
    std::vector<Ref<SceneObject>> objectsForShading_;
};

}  // namespace hearth
