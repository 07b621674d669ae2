#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

// For a picture behind everything: it grows in its own shape until it covers its parent, whatever shape that has. What
// doesn't fit is cut off evenly, unless its pivot says where it grows from.
class Cover : public Component {
    BOOST_DESCRIBE_CLASS(Cover, (Component), (), (), ())

protected:
    void OnFirstActive() override;

private:
    void Fill();
};

}  // namespace hearth
