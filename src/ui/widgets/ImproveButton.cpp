/*
 * Writes the given text on the button's counter, which the layout must provide.
 */
#include "ui/widgets/ImproveButton.h"

#include "engine/content/ComponentType.h"
#include "engine/ui/Text.h"

namespace hearth {

HEARTHFOLD_COMPONENT(ImproveButton);

void ImproveButton::SetText(const std::string& text) {
    counter->SetText(text);
}

}  // namespace hearth
