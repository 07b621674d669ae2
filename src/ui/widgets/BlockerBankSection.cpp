/*
 * Registers the component for layouts; its behaviour is in the header.
 */
#include "ui/widgets/BlockerBankSection.h"

#include "engine/content/ComponentType.h"

namespace hearth {

HEARTHFOLD_COMPONENT(BlockerBankSection);

}  // namespace hearth
