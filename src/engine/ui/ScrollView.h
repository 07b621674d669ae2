#pragma once

#include <optional>

#include "engine/base/Event.h"
#include "engine/content/Handler.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"
#include "engine/ui/PointerEvents.h"

namespace hearth {

// What happens at the ends of the content: it stops, gives way and comes back, or goes on.
enum class ScrollMovement { Elastic, Clamped, Free };
BOOST_DESCRIBE_ENUM(ScrollMovement, Elastic, Clamped, Free)

// Moves a content that is larger than the view. Put a RectMask on the object that shows it. Other components may hand
// on the events that they got themselves.
class ScrollView : public Component,
                   public IDragExpected,
                   public IBeginDrag,
                   public IDrag,
                   public IEndDrag,
                   public IScroll {
    BOOST_DESCRIBE_CLASS(ScrollView, (Component), (), (),
                         (content_, viewport_, isHorizontal_, isVertical_, movement_, hasInertia_, readableSpeed_,
                          onScroll_))

public:
    // Once a frame when the place has changed, whoever changed it, with the new one. Listeners added by code.
    Event<Vector2> Scrolled;

    // From 0 to 1: x is 1 at the right end, y is 1 at the top. Setting it does nothing in a direction in which the
    // content is not larger than the view.
    Vector2 Place() const;
    void SetPlace(Vector2 place);
    void SetHorizontalPlace(float x) { SetPlace({x, Place().y}); }
    void SetVerticalPlace(float y) { SetPlace({Place().x, y}); }
    void StopMoving() { velocity_ = {}; }
    void SetMovement(ScrollMovement movement) { movement_ = movement; }

    Ref<RectTransform> Content() const { return content_; }
    void SetContent(Ref<RectTransform> content) { content_ = content; }
    const RectTransform& Viewport() const { return viewport_ ? *viewport_ : Rect(); }

    void OnDragExpected(const PointerEvent& event) override;
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnScroll(const PointerEvent& event) override;

protected:
    // A derived class that has its own calls these too.
    void OnDisabled() override;
    void OnLateFrame() override;

private:
    Box ContentBox() const;  // in the viewport's own units
    Vector2 Overshoot(const Box& content) const;
    void Move(Vector2 by);
    bool IsDragged() const { return finger_ != PointerEvent::NoFinger; }

    Ref<RectTransform> content_, viewport_;
    bool isHorizontal_ = true, isVertical_ = true;
    ScrollMovement movement_ = ScrollMovement::Elastic;
    bool hasInertia_ = true;
    float readableSpeed_ = 200;  // units a second at which somebody still hits what they chose
    Handler<Vector2> onScroll_;

    int finger_ = PointerEvent::NoFinger;  // that drags it: the one that began last
    Vector2 grabbedAt_, grabbedContent_;
    std::optional<float> swiftShare_;  // of the way that began the drag, until it was measured
    Vector2 velocity_, lastCorner_;
    std::optional<Vector2> lastPlace_;
};

}  // namespace hearth
