#pragma once

#include <vector>

#include "engine/base/Ref.h"

namespace hearth {

class BaseTooltip;

// The tooltips of one screen, of which only one is open. Whoever has them keeps this.
class TooltipGroup {
public:
    TooltipGroup() = default;
    TooltipGroup(const TooltipGroup&) = delete;
    TooltipGroup& operator=(const TooltipGroup&) = delete;
    ~TooltipGroup() { Clear(); }

    void Add(BaseTooltip& tooltip);
    void Remove(BaseTooltip& tooltip);
    void Clear();
    // With a sound; the others close.
    void OnTooltipShown(BaseTooltip& tooltip);

private:
    std::vector<Ref<BaseTooltip>> tooltips_;
};

}  // namespace hearth
