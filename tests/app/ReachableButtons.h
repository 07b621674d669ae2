/*
 * Lists the active, interactable buttons that the pointer code would let a tap through to, going
 * through the scene's roots in order; the list is empty when nothing can be pressed.
 */
#pragma once

#include <vector>

#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Pointers.h"

namespace hearth {

// Those that a finger can press now.
inline std::vector<Ref<Button>> ReachableButtons() {
    std::vector<Ref<Button>> all;
    for (const auto& root : Scene::Get().Roots()) {
        if (!root->IsActive()) continue;
        for (const Ref<Button>& button : root->GetAllBelow<Button>())
            if (button->IsInteractable() && Pointers::Get().CanTap(button->Object())) all.push_back(button);
    }
    return all;
}

}  // namespace hearth
