#pragma once

#include "data/resources/ItemResource.h"
#include "engine/base/Color.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"
#include "events/rules/EventTrack.h"
#include "events/screen/pass/IBattlePassLockable.h"

namespace hearth {

class Button;
class Image;
class Text;

// Behind the last level of a pass: what there is for all further ones.
class BattlePassChest : public Component, public IBattlePassLockable {
    BOOST_DESCRIBE_CLASS(BattlePassChest, (Component),
                         (ShowChestInfo, chestButton, infoButton, lockBg, lockLine, title, countText, chestImage,
                          openedColor, closedColor),
                         (), ())

public:
    Ref<Button> chestButton, infoButton;
    Ref<RectTransform> lockBg, lockLine;
    Ref<Text> title, countText;
    Ref<Image> chestImage;
    Color openedColor, closedColor;

    void Init(const EventTrack::Level& level, Action onClick);
    void Refresh(int count, bool isOpened, bool showsLockLine);
    void RefreshCount(int count);
    void Open();
    void ShowChestInfo();

    Ref<RectTransform> LockLine() const override { return lockLine; }
    Ref<RectTransform> LockBg() const override { return lockBg; }
    void AnimateBackgroundDownEffect(double seconds) override;

private:
    void SetOpened(bool isOpened);

    Shared<const ItemResource> item_;  // that one finds in it; none in one of currencies alone
};

}  // namespace hearth
