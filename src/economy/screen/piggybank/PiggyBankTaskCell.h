#pragma once

#include "board/screen/BoardGuest.h"
#include "engine/draw/Sprites.h"
#include "engine/frame/Tween.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"

namespace hearth {

class Image;
class ObjectPool;
class Text;

// The piggy bank among the orders. What an order gives flies into it; when it lies out of sight, it comes to the edge
// for that.
class PiggyBankTaskCell : public BoardGuest {
    BOOST_DESCRIBE_CLASS(PiggyBankTaskCell, (BoardGuest),
                         (backDefaultSprite, backCompleteSprite, backIcon, progressIcon, fullWidth, rewardIcon,
                          completeButton, progressTmp, progressContainer, movementContainer, pool, OnClick),
                         (), ())

public:
    Ref<Sprite> backDefaultSprite, backCompleteSprite;
    Ref<Image> backIcon;
    Ref<RectTransform> progressIcon;  // the bar
    float fullWidth = 0;
    Ref<Image> rewardIcon;  // the piggy bank itself
    Ref<SceneObject> completeButton;
    Ref<Text> progressTmp;
    Ref<SceneObject> progressContainer;
    Ref<RectTransform> movementContainer;  // what moves
    Ref<ObjectPool> pool;                  // of labels that tell how much came

    // Shows what the player has now, if there is a piggy bank at all.
    void Rebuild() override;
    Routine FlyIn(Vector3 from, RectTransform& strip) override;
    void OnClick();

protected:
    void OnDisabled() override;

private:
    void RefreshView();
    void AnimateProgress(int amount, const RectTransform& strip);
    bool TryMoveToBorder(RectTransform& strip);
    void MoveToCell();

    int shown_ = 0;
};

}  // namespace hearth
