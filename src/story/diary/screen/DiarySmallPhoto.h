#pragma once

#include "engine/base/Callback.h"
#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"

namespace hearth {

// A photo in the strip of the diary, or the place where one is still missing.
class DiarySmallPhoto final : public Component {
    BOOST_DESCRIBE_CLASS(DiarySmallPhoto, (Component),
                         (Click, source, select, unselect, undefined, rewardPlate, reward), (), ())

public:
    Ref<Image> source;
    Ref<Image> select, unselect;   // around it, when it is the chosen one and when it isn't
    Ref<Image> undefined;          // while it is missing
    Ref<CanvasGroup> rewardPlate;  // until the player has looked at it
    Ref<Image> reward;

    Action OnClick;

    void SetMissing();
    void Set(bool isRead, const Ref<Sprite>& photo, const Ref<Sprite>& award);
    void Select(bool isSelected);
    void Click() {
        if (source->Object().IsSelfActive()) OnClick();
    }
};

}  // namespace hearth
