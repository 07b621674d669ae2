#include "ui/hud/TopBarPlace.h"

#include "core/GameRegister.h"
#include "engine/content/ComponentType.h"
#include "ui/hub/AppMenu.h"
#include "ui/hub/MainMenu.h"

namespace hearth {

HEARTHFOLD_COMPONENT(TopBarPlace);

void TopBarPlace::OnEnabled() {
    if (const auto menu = GameRegister::Get<AppMenu>().MainMenu) menu->LendTopMenu(Object());
}

void TopBarPlace::OnDisabled() {
    if (const auto menu = GameRegister::Get<AppMenu>().MainMenu) menu->TakeTopMenuBack(Object());
}

}  // namespace hearth
