/*
 * Registers the InfoButton component type; its code is inline in the header.
 */
#include "ui/widgets/InfoButton.h"

#include "engine/content/ComponentType.h"

namespace hearth {

HEARTHFOLD_COMPONENT(InfoButton);

}  // namespace hearth
