#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/ui/PointerEvents.h"

namespace hearth {

// For the sample of the toolkit: a piece that follows the finger and goes into the slot over which it is let go, or
// back to where it was. A slot is an object of that name.
class DraggedPiece : public Component, public IBeginDrag, public IDrag, public IEndDrag {
    BOOST_DESCRIBE_CLASS(DraggedPiece, (Component), (), (), ())

public:
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
};

}  // namespace hearth
