#include "ui/hud/Hud.h"

#include "engine/scene/SceneObject.h"
#include "ui/hud/TopMenu.h"

namespace hearth {

void Hud::SetTopMenuParent(Ref<SceneObject> parent) {
    if (!parent) parent = topMenuContainer;
    if (!topMenu || !parent) return;
    topMenu->Object().SetParent(parent.Get());
    topMenu->GetTransform().SetLocalPosition({});
    topMenu->GetTransform().SetLocalScale(1);
}

void Hud::UpdateAllParameters(bool stars, bool credits, bool energy) {
    if (topMenu) topMenu->UpdateAllParameters(stars, credits, energy);
}

void Hud::EnableScreener(bool isOn) {
    if (screener) screener->SetActive(isOn);
}

}  // namespace hearth
