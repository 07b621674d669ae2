#pragma once

#include "engine/base/Callback.h"

namespace hearth {

// The words with which the story opens.
class FirstDialogController {
public:
    // Calls back when all is said; not at all when there is nothing to say.
    void ShowFirstDialog(Action onDone) const;
};

}  // namespace hearth
