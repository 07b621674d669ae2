#pragma once

#include "board/screen/BoardGuest.h"
#include "data/resources/QuestResource.h"

namespace hearth {

class BaseTooltip;
class Image;
class Sprite;
class Text;

// In the place of the orders when there is none: leads to a repair, or else to the next level.
class NoTasksCell : public BoardGuest {
    BOOST_DESCRIBE_CLASS(NoTasksCell, (BoardGuest), (OnClick, icon, text, tooltip, expSprite), (), ())

public:
    Ref<Image> icon;
    Ref<Text> text;
    Ref<BaseTooltip> tooltip;
    Ref<Sprite> expSprite;  // when there is no repair either

    void Rebuild() override;
    void OnClick();

protected:
    void OnEnabled() override;

private:
    Shared<QuestResource> targetQuest_;
};

}  // namespace hearth
