#pragma once

#include <vector>

#include "engine/base/Callback.h"
#include "engine/draw/Sprites.h"
#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"

namespace hearth {

class Image;

// A bar in equal stages, for what is done step by step. The last step fills it to its end.
class TaskStageBar : public Component {
    BOOST_DESCRIBE_CLASS(TaskStageBar, (Component), (rt, dividers, progress, fullSprite, commonSprite), (), ())

public:
    Ref<RectTransform> rt;                   // the whole bar
    std::vector<Ref<SceneObject>> dividers;  // between the stages; one less than there may be stages
    Ref<Image> progress;
    Ref<Sprite> fullSprite, commonSprite;  // of the filling, when all is done and before

    void SetStages(int count);
    // Before any SetStages the bar is full.
    void SetProgress(int stage);
    void AnimateStageGrowth(int stage, Action onComplete);

    float GetProgressWidth(int stage);  // also chooses the filling's picture
    float GetMaxWidth() const;

private:
    int count_ = 0;
};

}  // namespace hearth
