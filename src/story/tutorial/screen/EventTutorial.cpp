#include "story/tutorial/screen/EventTutorial.h"

#include "engine/content/ComponentType.h"

namespace hearth {

HEARTHFOLD_COMPONENT(EventTutorial);

}  // namespace hearth
