/*
 * Both setters go through Show, which sets the text, switches the object and plays cycledAnim if
 * there is one. A negative count hides the bubble too; a message always shows it.
 */
#include "ui/widgets/NotificationLabel.h"

#include "engine/content/ComponentType.h"
#include "engine/ui/Text.h"
#include "engine/ui/TweenPlayer.h"

namespace hearth {

HEARTHFOLD_COMPONENT(NotificationLabel);

void NotificationLabel::SetCountOnRedBubble(int count) {
    Show(std::to_string(count), count > 0);
}

void NotificationLabel::SetMessageOnRedBubble(const std::string& text) {
    Show(text, true);
}

void NotificationLabel::Show(const std::string& text, bool isSeen) {
    labelText->SetText(text);
    SetActive(isSeen);
    if (cycledAnim) cycledAnim->Play();
}

}  // namespace hearth
