#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/ui/PointerEvents.h"

namespace hearth {

class ScrollView;
class SnapScrollView;

// Around something that slides sideways inside a column that scrolls: gives each drag to the one whose way the finger
// goes. The sliding view must not lie around it, or it would take all drags itself.
class DragSplitter : public Component, public IDragExpected, public IBeginDrag, public IDrag, public IEndDrag {
    BOOST_DESCRIBE_CLASS(DragSplitter, (Component), (sideways), (), ())

public:
    Ref<SnapScrollView> sideways;

    void OnDragExpected(const PointerEvent& event) override;
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;

private:
    Ref<ScrollView> column_;
};

}  // namespace hearth
