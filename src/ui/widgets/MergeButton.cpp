/*
 * Swaps the button's usual picture and letters for the overlapping ones when it can't be used, and
 * drops its shadow and outline. Each part may be missing.
 */
#include "ui/widgets/MergeButton.h"

#include "engine/content/ComponentType.h"
#include "engine/ui/Image.h"
#include "engine/ui/Outline.h"
#include "engine/ui/Shadow.h"
#include "engine/ui/Text.h"

namespace hearth {

HEARTHFOLD_COMPONENT(MergeButton);

void MergeButton::SetInteractable(bool on) {
    if (overlapImage) {
        overlapImage->SetEnabled(!on);
        if (const Ref<Image> own = Object().Get<Image>()) own->SetEnabled(on);
    }
    if (overlapText && text) {
        text->SetEnabled(on);
        overlapText->SetEnabled(!on);
        // Copied at each call, so words changed in between show up here only with the next one.
        overlapText->SetText(text->GetText());
    }
    if (shadow) shadow->SetEnabled(on);
    if (outline) outline->SetEnabled(on);
    Button::SetInteractable(on);
}

}  // namespace hearth
