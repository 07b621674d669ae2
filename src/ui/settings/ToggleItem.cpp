/*
 * Shows a row's localized key in the colour of its toggle's state. SetKey refreshes by itself;
 * after a change of toggle or language, UpdateValue must be called.
 */
#include "ui/settings/ToggleItem.h"

#include "core/LocalizedText.h"
#include "engine/content/ComponentType.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"

namespace hearth {

HEARTHFOLD_COMPONENT(ToggleItem);

void ToggleItem::SetKey(std::string key) {
    key_ = std::move(key);
    UpdateValue();
}

void ToggleItem::UpdateValue() {
    caption_->SetText(LocalizedText::Localize(key_));
    caption_->SetColor(toggle_->IsOn() ? onColor_ : offColor_);
}

}  // namespace hearth
