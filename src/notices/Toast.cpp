#include "notices/Toast.h"

#include "engine/content/ComponentType.h"
#include "engine/scene/Transform.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"

namespace hearth {

HEARTHFOLD_COMPONENT(Toast);

void Toast::SetText(const std::string& text, Color color) {
    label_->SetText(text);
    label_->SetColor(color);
    const Vector2 words = label_->PreferredSize({widest_, 0});
    Rect().SetSize(words + margin_ * 2);
}

int Toast::LineCount() const {
    return label_->LineCount();
}

}  // namespace hearth
