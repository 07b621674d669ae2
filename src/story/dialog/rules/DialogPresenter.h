#pragma once

#include "data/resources/DialogResource.h"
#include "data/resources/QuestResource.h"
#include "engine/base/Callback.h"

namespace hearth {

// Lets people talk. The dialogue's box takes this part by putting itself into the service register; as long as nobody
// has, each dialogue closes at once.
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
};

}  // namespace hearth
