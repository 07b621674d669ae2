#pragma once

#include "data/resources/DialogResource.h"
#include "data/resources/QuestResource.h"
#include "engine/base/Callback.h"

namespace hearth {

// Lets people talk. In a game with a screen the dialogue's box takes this part; without one each dialogue closes at
// once.
class DialogPresenter {
public:
    virtual ~DialogPresenter() = default;

    // Shows the lines from this one on, up to that of which `isLast` says so, or to the end of the chain. `onClosed`
    // gets the quest, once.
    virtual void Show(const Shared<QuestResource>& quest, const Shared<const DialogResource>& firstLine,
                      Callback<void(const Shared<QuestResource>&)> onClosed,
                      Callback<bool(const DialogResource&)> isLast = nullptr) {
        onClosed(quest);
    }
    // Breaks off what is being said. Nobody is called back.
    virtual void Close() {}
};

}  // namespace hearth
