#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

// On whatever takes all taps, such as people who talk: while it is switched on, the back key doesn't reach what lies
// below either. A window that opens over it hears the key as usual.
class BackKeyBlocker : public Component {
    BOOST_DESCRIBE_CLASS(BackKeyBlocker, (Component), (), (), ())

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Ignore() {}
};

}  // namespace hearth
