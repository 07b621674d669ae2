#pragma once

#include <vector>

#include "engine/base/Vector.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

// For the sample of a world: somebody who goes from one station to the next, for ever.
class Stroller : public Component {
    BOOST_DESCRIBE_CLASS(Stroller, (Component), (), (), (stations_))

protected:
    void OnFrame() override;

private:
    std::vector<Vector2> stations_;
    std::size_t next_ = 0;
};

}  // namespace hearth
