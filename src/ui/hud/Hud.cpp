/*
 * Lends the top bar to windows and takes it back, and passes requests on to the bar and the
 * screener. The list of places works like a stack: the bar stands in the newest one, or in its own
 * container when the list is empty.
 */
#include "ui/hud/Hud.h"

#include "core/GameRegister.h"
#include "engine/scene/SceneObject.h"
#include "ui/hud/AppMenu.h"
#include "ui/hud/TopMenu.h"

namespace hearth {

Hud& Hud::Get() {
    // AppMenu's Hud must be set before the first call.
    return *GameRegister::Get<AppMenu>().Hud;
}

void Hud::LendTopMenu(SceneObject& place) {
    topMenuPlaces_.emplace_back(&place);
    PlaceTopMenu();
}

void Hud::TakeTopMenuBack(const SceneObject& place) {
    // Places that have vanished are dropped too, so the bar never goes back to one of them.
    std::erase_if(topMenuPlaces_, [&](const Ref<SceneObject>& other) { return !other || other.Get() == &place; });
    PlaceTopMenu();
}

void Hud::PlaceTopMenu() {
    const Ref<SceneObject> place = topMenuPlaces_.empty() ? topMenuContainer : topMenuPlaces_.back();
    // A bar that already stands there is left alone, position and scale included.
    if (!topMenu || !place || topMenu->Object().Parent() == place.Get()) return;
    topMenu->Object().SetParent(place.Get());
    topMenu->GetTransform().SetLocalPosition({});
    topMenu->GetTransform().SetLocalScale(1);
}

void Hud::UpdateAllParameters(bool stars, bool credits, bool energy) {
    if (topMenu) topMenu->UpdateAllParameters(stars, credits, energy);
}

Holds::Hold Hud::EnableScreener() {
    if (screener) screener->SetActive(true);
    return untouchable_.Take([screener = screener] {
        if (screener) screener->SetActive(false);
    });
}

}  // namespace hearth
