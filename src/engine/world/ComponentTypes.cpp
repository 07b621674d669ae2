#include "engine/content/ComponentType.h"
#include "engine/world/IsoBox.h"
#include "engine/world/IsoObject.h"
#include "engine/world/IsoWorld.h"
#include "engine/world/Tiles.h"
#include "engine/world/WorldCamera.h"

// What layouts may use of a world.
namespace hearth {

HEARTHFOLD_COMPONENT(IsoBox);
HEARTHFOLD_COMPONENT(IsoObject);
HEARTHFOLD_COMPONENT(IsoWorld);
HEARTHFOLD_COMPONENT(Tiles);
HEARTHFOLD_COMPONENT(WorldCamera);

}  // namespace hearth
