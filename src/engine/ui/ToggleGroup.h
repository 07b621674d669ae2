#pragma once

#include <vector>

#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

class Toggle;

// Toggles of which at most one is on: switching one on switches the others off, and each of those tells it.
class ToggleGroup final : public Component {
    BOOST_DESCRIBE_CLASS(ToggleGroup, (Component), (), (), (allowsNone_))

public:
    // Whether a tap on the one that is on switches it off.
    bool AllowsNone() const { return allowsNone_; }

    Ref<Toggle> Selected() const;

private:
    friend class Toggle;

    bool allowsNone_ = false;
    std::vector<Ref<Toggle>> toggles_;
};

}  // namespace hearth
