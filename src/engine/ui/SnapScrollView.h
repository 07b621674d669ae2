#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "engine/content/Handler.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"
#include "engine/ui/PointerEvents.h"

namespace hearth {

// A row of elements of which one always comes to rest in the middle: the selected one. The elements are the active
// children of the content. Other components may hand on the events that they got themselves.
class SnapScrollView : public Component, public IDragExpected, public IBeginDrag, public IDrag, public IEndDrag {
    BOOST_DESCRIBE_CLASS(SnapScrollView, (Component), (), (),
                         (content_, spacing_, isEndless_, arrangesItself_, onSelect_))

public:
    // Another element is in the middle now; with its index. Listeners added by code.
    Event<int> Selected;

    void SetContent(Ref<RectTransform> content) { content_ = content; }
    // In their order from the left.
    std::vector<Ref<RectTransform>> Elements() const;
    // 0 also when there is none.
    int SelectedIndex() const { return selected_; }
    // None when there is none.
    Ref<SceneObject> SelectedObject() const;

    // An index beyond the ends means the nearest element.
    void ScrollTo(int index, bool atOnce = false);

    // Puts the elements side by side again, after some came, went or changed their sizes. Either the selected one jumps
    // to the middle, or all come to rest as after a drag.
    void Arrange(bool atOnce);
    // Whether that happens in every frame.
    void StartArranging() { arrangesItself_ = true; }
    void StopArranging() { arrangesItself_ = false; }

    // The first element follows the last. For more than one element only.
    bool IsEndless() const { return isEndless_; }
    void SetEndless(bool endless) { isEndless_ = endless; }

    void OnDragExpected(const PointerEvent& event) override { heldBy_ = event.finger; }
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;

protected:
    // A derived class that has its own calls these too.
    void OnFirstActive() override;
    void OnDisabled() override;
    void OnLateFrame() override;

private:
    // Where an element's middle lies in the row.
    struct Place {
        Ref<RectTransform> element;
        float middle;
    };
    void Measure();
    void Show();
    void Select(int index);
    void MeasureSpeed();
    int Nearest(float place) const;
    float WayTo(int index) const;
    bool IsDragged() const { return finger_ != PointerEvent::NoFinger; }

    Ref<RectTransform> content_;
    float spacing_ = 0;
    bool isEndless_ = false;
    bool arrangesItself_ = true;
    Handler<int> onSelect_;

    std::vector<Place> row_;
    float length_ = 0;  // of the whole row
    float place_ = 0;   // of the row, in the middle of the view
    int selected_ = 0, target_ = 0;
    int finger_ = PointerEvent::NoFinger;  // that drags it: the one that began last
    int heldBy_ = PointerEvent::NoFinger;  // that rests on it
    float speed_ = 0, lastPlace_ = 0, dragStart_ = 0;
};

}  // namespace hearth
