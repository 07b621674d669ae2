/*
 * Fades a whole set of graphics to the colour of the button's state. The set is gathered when
 * needed and then kept, so graphics added later stay untinted.
 */
#include "ui/widgets/MultiColorTintButton.h"

#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Graphic.h"

namespace hearth {

HEARTHFOLD_COMPONENT(MultiColorTintButton);

void MultiColorTintButton::ShowState(ControlState state, bool atOnce) {
    if (tinted_.empty())
        tinted_ = m_UseOnlySelectionGraphics ? m_SelectionGraphics : Object().GetAllBelow<Graphic>(true);
    for (const Ref<Graphic>& graphic : tinted_)
        if (graphic) graphic->CrossFade(Colors().For(state), atOnce ? 0 : Colors().fadeSeconds);
}

}  // namespace hearth
