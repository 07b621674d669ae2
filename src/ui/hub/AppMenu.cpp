/*
 * Reaches the home and the interface through references that may be empty.
 */
#include "ui/hub/AppMenu.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "location/scene/SceneObjectsContainer.h"
#include "ui/hub/MainMenu.h"

namespace hearth {

void AppMenu::ShowHome(bool isShown) const {
    if (SceneObjects) SceneObjects->RootSceneObject()->SetActive(isShown);
}

float AppMenu::GetCanvasScaleFactor() const {
    // Only the object directly above the menu is searched for a canvas; if any link is missing the
    // factor is 1.
    const SceneObject* parent = MainMenu ? MainMenu->Object().Parent() : nullptr;
    const Ref<Canvas> canvas = parent ? parent->Get<Canvas>() : nullptr;
    return canvas ? canvas->Scale() : 1;
}

}  // namespace hearth
