/*
 * Finds the outermost canvas for scale and fitting, and has the interface forget what it put
 * together when a canvas changes its place in the order.
 */
#include "engine/ui/Canvas.h"

#include <utility>

#include "engine/draw/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Interface.h"

namespace hearth {

bool Canvas::IsRoot() const {
    return !Object().Parent() || !Object().Parent()->GetAbove<Canvas>();
}

float Canvas::Scale() const {
    const Canvas* root = this;
    while (const SceneObject* parent = root->Object().Parent()) {
        const Ref<Canvas> above = parent->GetAbove<Canvas>();
        if (!above) break;
        root = above.Get();
    }
    return root->GetTransform().LocalScale().x;
}

void Canvas::SetOrder(int order) {
    if (hasOwnOrder_ && order_ == order) return;
    order_ = order;
    hasOwnOrder_ = true;
    Interface::Get().Forget();
}

// Only the flag falls, the number in order_ stays; a canvas without its own order leaves the
// interface alone.
void Canvas::FollowTree() {
    if (!std::exchange(hasOwnOrder_, false)) return;
    Interface::Get().Forget();
}

void Canvas::FitScreen() {
    const Screen& screen = Screen::Get();
    RectTransform& rect = Rect();
    rect.SetAnchors({0, 0}, {0, 0});
    rect.SetPivot({0.5f, 0.5f});
    // Size and scale cancel out: a screen of 1200 by 800 pixels at scale 2 gets 600 by 400 units,
    // centred on pixel (600, 400).
    rect.SetLocalScale(screen.CanvasScale());
    rect.SetSizeDelta(screen.Size() / screen.CanvasScale());
    rect.SetPosition(screen.Size() * 0.5f);
}

void Canvas::OnBuilt() {
    Interface::Get().canvases_.emplace_back(this);
    if (IsRoot()) FitScreen();
}

}  // namespace hearth
