#include "ui/hud/LiftedTopBar.h"

#include <utility>

#include "board/screen/MergeMenu.h"
#include "core/GameRegister.h"
#include "engine/scene/SceneObject.h"
#include "ui/hub/AppMenu.h"
#include "ui/hub/MainMenu.h"
#include "ui/hud/TopMenu.h"
#include "ui/popups/Windows.h"

namespace hearth {

namespace {

MainMenu& Menu() {
    return *GameRegister::Get<AppMenu>().MainMenu;
}

}  // namespace

void LiftedTopBar::Lift(RectTransform& place) {
    if (!Menu().topMenu || std::exchange(isLifted_, true)) return;
    parent_ = Menu().topMenu->Object().Parent();
    place_ = Menu().topMenu->GetTransform().LocalPosition();
    place.SetPosition(Menu().topMenuContainer->GetTransform().Position());
    Menu().SetTopMenuParent(&place.Object());
}

void LiftedTopBar::Return() {
    if (!std::exchange(isLifted_, false)) return;
    // The screen may be another one by now.
    const auto board = Windows::Find<MergeMenu>();
    if (!parent_ || !parent_->IsActive())
        parent_ = Windows::IsOpen(board) ? &board->TopMenuContainer->Object() : nullptr;
    Menu().SetTopMenuParent(parent_);
    Menu().topMenu->GetTransform().SetLocalPosition(place_);
}

}  // namespace hearth
