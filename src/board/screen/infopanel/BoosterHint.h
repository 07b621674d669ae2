#pragma once

#include "data/resources/ItemResource.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

class Image;

// What a booster does, or what is in a box, as a little picture under the words that explain it.
class BoosterHint : public Component {
    BOOST_DESCRIBE_CLASS(BoosterHint, (Component),
                         (boosterContainer, icon, commonTarget, splitTarget, cloneTarget, choiceBoxContainer,
                          choiceBoxIcon),
                         (), ())

public:
    Ref<SceneObject> boosterContainer, choiceBoxContainer;
    Ref<Image> icon, choiceBoxIcon;
    Ref<SceneObject> commonTarget, splitTarget, cloneTarget;  // what it is dropped on

    void SetBooster(const Shared<const ItemResource>& item);
};

}  // namespace hearth
