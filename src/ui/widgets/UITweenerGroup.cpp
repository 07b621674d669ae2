/*
 * Holds tweeners from several places and passes stop and restart on to those that still exist.
 */
#include "ui/widgets/UITweenerGroup.h"

#include <algorithm>

#include "ui/widgets/UITweener.h"

namespace hearth {

void UITweenerGroup::Add(UITweener& tweener) {
    tweeners_.emplace_back(&tweener);
}

bool UITweenerGroup::Remove(UITweener& tweener) {
    // Happens even if the tweener isn't in the list; after that only one entry goes.
    tweener.Stop();
    const auto found = std::ranges::find(tweeners_, Ref(&tweener));
    if (found == tweeners_.end()) return false;
    tweeners_.erase(found);
    return true;
}

void UITweenerGroup::StopAll() {
    for (const Ref<UITweener>& tweener : tweeners_)
        if (tweener) tweener->Stop();
}

void UITweenerGroup::RestartAll() {
    for (const Ref<UITweener>& tweener : tweeners_) {
        if (!tweener) continue;
        // Needed first, as DoTweenLast does nothing while a hop runs.
        tweener->Stop();
        tweener->DoTweenLast();
    }
}

}  // namespace hearth
