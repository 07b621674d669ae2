/*
 * Registers the LevelUpStateObserver component type; its code is inline in the header.
 */
#include "ui/widgets/LevelUpStateObserver.h"

#include "engine/content/ComponentType.h"

namespace hearth {

HEARTHFOLD_COMPONENT(LevelUpStateObserver);

}  // namespace hearth
