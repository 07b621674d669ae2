#pragma once

#include "data/resources/QuestResource.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

class BaseTooltip;
class Image;
class Sprite;
class Text;

// In the place of the orders when there is none: leads to a repair, or else to the next level.
class NoTasksCell : public Component {
    BOOST_DESCRIBE_CLASS(NoTasksCell, (Component), (OnClick, icon, text, tooltip, expSprite), (), ())

public:
    Ref<Image> icon;
    Ref<Text> text;
    Ref<BaseTooltip> tooltip;
    Ref<Sprite> expSprite;  // when there is no repair either

    void UpdateState();
    void OnClick();

protected:
    void OnEnabled() override;

private:
    Shared<QuestResource> targetQuest_;
};

}  // namespace hearth
