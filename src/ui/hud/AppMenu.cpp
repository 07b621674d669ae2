/*
 * Switches the home on or off and finds the scale of the canvas on the Hud's parent.
 */
#include "ui/hud/AppMenu.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "ui/hud/Hud.h"

namespace hearth {

void AppMenu::ShowHome(bool isShown) const {
    if (Home) Home->SetActive(isShown);
}

float AppMenu::GetCanvasScaleFactor() const {
    // If any link is missing, the factor is 1.
    const SceneObject* parent = Hud ? Hud->Object().Parent() : nullptr;
    const Ref<Canvas> canvas = parent ? parent->Get<Canvas>() : nullptr;
    return canvas ? canvas->Scale() : 1;
}

}  // namespace hearth
