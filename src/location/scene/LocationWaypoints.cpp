/*
 * Makes LocationWaypoints, a component of plain data, known as component type.
 */
#include "location/scene/LocationWaypoints.h"

#include "engine/content/ComponentType.h"

namespace hearth {

HEARTHFOLD_COMPONENT(LocationWaypoints);

}  // namespace hearth
