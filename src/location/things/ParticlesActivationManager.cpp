#include "location/things/ParticlesActivationManager.h"

#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "ui/popups/Windows.h"
#include "ui/settings/GraphicsPanel.h"
#include "ui/settings/SettingsMenu.h"

namespace hearth {

HEARTHFOLD_COMPONENT(ParticlesActivationManager);

// The home may be there before the interface is.
void ParticlesActivationManager::OnFrame() {
    const Ref<SettingsMenu> menu = Windows::Find<SettingsMenu>();
    if (!menu) return;
    SetEnabled(false);  // it has found what it waited for
    settings_ = menu->Graphics();
    settings_->GraphicsSettingsChanged.Add(this, &ParticlesActivationManager::Apply);
    Apply();
}

void ParticlesActivationManager::Apply() {
    if (dependentParticles_) dependentParticles_->SetActive(!settings_->Low());
}

}  // namespace hearth
