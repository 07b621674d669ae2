#include "engine/sound/SoundSwitch.h"

#include "engine/content/ComponentType.h"
#include "engine/sound/Sounds.h"

namespace hearth {

HEARTHFOLD_COMPONENT(SoundSwitch);

// Below an object that was never active it has to mean "off" from the start.
void SoundSwitch::OnBuilt() {
    Sounds::Get().SetOn(false);
}
void SoundSwitch::OnEnabled() {
    Sounds::Get().SetOn(true);
}
void SoundSwitch::OnDisabled() {
    Sounds::Get().SetOn(false);
}

}  // namespace hearth
