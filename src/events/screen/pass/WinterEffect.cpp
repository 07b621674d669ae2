#include "events/screen/pass/WinterEffect.h"

#include "engine/content/ComponentType.h"

namespace hearth {

HEARTHFOLD_COMPONENT(WinterEffect);

}  // namespace hearth
