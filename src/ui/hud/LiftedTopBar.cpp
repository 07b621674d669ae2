/*
 * Moves the top bar under another parent and later back, keeping the old parent and local position
 * between the two calls.
 */
#include "ui/hud/LiftedTopBar.h"

#include <utility>

#include "board/screen/MergeMenu.h"
#include "engine/scene/SceneObject.h"
#include "ui/hub/MainMenu.h"
#include "ui/hud/TopMenu.h"
#include "ui/popups/Windows.h"

namespace hearth {

void LiftedTopBar::Lift(RectTransform& place) {
    // A second Lift before Return is ignored; it would otherwise save the lifted place as the one
    // to go back to.
    if (std::exchange(isLifted_, true)) return;
    parent_ = TopMenu::Get().Object().Parent();
    place_ = TopMenu::Get().GetTransform().LocalPosition();
    place.SetPosition(MainMenu::Get().topMenuContainer->GetTransform().Position());
    MainMenu::Get().SetTopMenuParent(&place.Object());
}

void LiftedTopBar::Return() {
    if (!std::exchange(isLifted_, false)) return;
    // The screen may be another one by now.
    const auto board = Windows::Find<MergeMenu>();
    // A parent that is gone or inactive is replaced by the open board's container, or by null.
    if (!parent_ || !parent_->IsActive())
        parent_ = Windows::IsOpen(board) ? &board->TopMenuContainer->Object() : nullptr;
    MainMenu::Get().SetTopMenuParent(parent_);
    TopMenu::Get().GetTransform().SetLocalPosition(place_);
}

}  // namespace hearth
