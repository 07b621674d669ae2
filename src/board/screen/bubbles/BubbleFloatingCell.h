#pragma once

#include <string>

#include "data/model/GridItem.h"
#include "engine/physics/PhysicsBody.h"
#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "engine/ui/PointerEvents.h"

namespace hearth {

class Animator;
class Image;

// A bubble that floats over the board until it is opened or bursts. A tap pushes it away, a finger drags it, others
// that come too near are shoved aside, and at rest it bobs. It comes back where the player left it.
class BubbleFloatingCell : public Component,
                           public ITouchListener,
                           public IPointerDown,
                           public IPointerUp,
                           public IPointerClick,
                           public IBeginDrag,
                           public IDrag,
                           public IEndDrag {
    BOOST_DESCRIBE_CLASS(BubbleFloatingCell, (Component),
                         (icon, glow, skin, timer, adsIcon, container, offerSprite, animator), (), ())

public:
    static constexpr float MaxForce = 20;

    Ref<Image> icon, glow, skin, timer;
    Ref<SceneObject> adsIcon;
    Ref<RectTransform> container;  // what bobs
    Ref<Sprite> offerSprite;       // in bubbles with an offer
    Ref<hearth::Animator> animator;

    int Uid() const { return uid_; }
    bool IsDisposed() const { return isDisposed_; }

    void SetItem(int uid, Callback<void(int)> onSelect);
    void UpdateView();
    void SavePosition() const;
    bool LoadPosition();  // false when none is known
    void Dispose(bool success);

    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnPointerClick(const PointerEvent& event) override;
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnTouchBegun(PhysicsBody& self, PhysicsBody& other) override;

protected:
    void OnFrame() override;

private:
    Shared<GridItem> Item() const;
    void ShowContent(const GridItem& item);
    void ShowTimer(const GridItem& item);
    void Bob();
    void StopBobbing();
    PhysicsBody& Body() const { return *Object().Get<PhysicsBody>(); }
    std::string PositionKey() const;

    int uid_ = -1;
    Callback<void(int)> onSelect_;
    bool isDragging_ = false, isDisposed_ = false, isFloating_ = false;
    bool hasMoved_ = false;  // since its place was saved
    double tapUntil_ = 0, untilSave_ = 0;
    Vector2 lastPosition_;
    float speed_ = 0;  // pixels in the last frame
};

}  // namespace hearth
