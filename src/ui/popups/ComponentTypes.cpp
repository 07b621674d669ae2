#include "engine/content/ComponentType.h"
#include "notices/PopupMessageBehaviour.h"
#include "ui/popups/GuiCloseByClickingOutside.h"

// What layouts may use of the windows' small helpers. Together, because each file that describes components takes long
// to compile.
namespace hearth {

HEARTHFOLD_COMPONENT(GuiCloseByClickingOutside);
HEARTHFOLD_COMPONENT(PopupMessageBehaviour);

}  // namespace hearth
