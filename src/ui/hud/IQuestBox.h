#pragma once

#include "data/resources/QuestResource.h"
#include "engine/base/Callback.h"

namespace hearth {

class Button;

// The window of one quest, as the rest of the game sees it: what the quest needs, what it gives, and the button that
// completes it.
class IQuestBox {
public:
    virtual bool IsAnimating() const = 0;
    virtual bool IsShow() const = 0;
    virtual Ref<Button> CompleteButton() const = 0;
    // `hideHud` clears the edges of the screen meanwhile.
    virtual void Show(const Shared<QuestResource>& quest, bool hideHud, Action onShown, bool isCompact) = 0;
    // What the button does.
    virtual void HandleComplete() = 0;

protected:
    ~IQuestBox() = default;
};

}  // namespace hearth
