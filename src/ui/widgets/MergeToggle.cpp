/*
 * Shows one picture of the pair and hides the other, and likewise the words. Both pictures are
 * required; either text may be missing.
 */
#include "ui/widgets/MergeToggle.h"

#include "engine/content/ComponentType.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/ToggleGroup.h"

namespace hearth {

HEARTHFOLD_COMPONENT(MergeToggle);

void MergeToggle::SetValue(bool on) {
    onImage->Object().SetActive(on);
    offImage->Object().SetActive(!on);
    if (onTmp) onTmp->Object().SetActive(on);
    if (offTmp) offTmp->Object().SetActive(!on);
}

}  // namespace hearth
