#pragma once

#include "engine/base/Callback.h"
#include "engine/draw/Sprites.h"
#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

class CanvasGroup;
class Image;
class NotificationLabel;

// Brings a group of families to the front. Asleep until the player has the level.
class FamilyTab : public Component {
    BOOST_DESCRIBE_CLASS(FamilyTab, (Component), (canvasGroup, back, icon, notify, OnClick), (), ())

public:
    Ref<CanvasGroup> canvasGroup;
    Ref<SceneObject> back;  // shows that it is selected
    Ref<Image> icon;
    Ref<NotificationLabel> notify;

    void Init(int group, const Ref<Sprite>& sprite, bool isUnlocked, Callback<void(int)> onSelect);
    void Update(int selectedGroup);
    void OnClick();

private:
    int group_ = -1;
    Callback<void(int)> onSelect_;
};

}  // namespace hearth
