#pragma once

#include "engine/base/Ref.h"

namespace hearth {

class RectTransform;

// A row of a pass, which stays covered until its level is reached.
class IBattlePassLockable {
public:
    // Between the last row that is reached and the first that isn't.
    virtual Ref<RectTransform> LockLine() const = 0;
    virtual Ref<RectTransform> LockBg() const = 0;
    // The cover slides down, out of the row.
    virtual void AnimateBackgroundDownEffect(double seconds) = 0;

protected:
    ~IBattlePassLockable() = default;
};

}  // namespace hearth
