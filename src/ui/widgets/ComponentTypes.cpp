#include "engine/content/ComponentType.h"
#include "ui/widgets/BlockerBankSection.h"
#include "ui/widgets/InfoButton.h"
#include "ui/widgets/LevelUpStateObserver.h"
#include "ui/widgets/RaycastPaddingHelper.h"

// What layouts and animators may use of the smallest widgets. Together, because each file that describes components
// takes long to compile.
namespace hearth {

HEARTHFOLD_COMPONENT(BlockerBankSection);
HEARTHFOLD_COMPONENT(InfoButton);
HEARTHFOLD_COMPONENT(LevelUpStateObserver);
HEARTHFOLD_COMPONENT(RaycastPaddingHelper);

}  // namespace hearth
