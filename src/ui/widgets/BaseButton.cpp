/*
 * Plays the click sound, then runs the action given through SetClickAction if its owner still
 * lives.
 */
#include "ui/widgets/BaseButton.h"

#include "engine/content/ComponentType.h"
#include "engine/sound/Sounds.h"

namespace hearth {

HEARTHFOLD_COMPONENT(BaseButton);

void BaseButton::OnClick() {
    Sounds::Get().Play("Click");
    onClick_.CallIfAlive();
}

}  // namespace hearth
