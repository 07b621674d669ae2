/*
 * Borrows the top bar from the HUD while this object is enabled; without a HUD both calls do
 * nothing.
 */
#include "ui/hud/TopBarPlace.h"

#include "core/GameRegister.h"
#include "engine/content/ComponentType.h"
#include "ui/hud/AppMenu.h"
#include "ui/hud/Hud.h"

namespace hearth {

HEARTHFOLD_COMPONENT(TopBarPlace);

void TopBarPlace::OnEnabled() {
    if (const auto hud = GameRegister::Get<AppMenu>().Hud) hud->LendTopMenu(Object());
}

// Hands over the same object as OnEnabled, which tells the HUD whose loan ends.
void TopBarPlace::OnDisabled() {
    if (const auto hud = GameRegister::Get<AppMenu>().Hud) hud->TakeTopMenuBack(Object());
}

}  // namespace hearth
