#pragma once

#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"
#include "events/rules/RewardKey.h"

namespace hearth {

class Image;
class Text;

// What the wheel gave, and the copy of its picture that flies away.
class FortuneWheelReward : public Component {
    BOOST_DESCRIBE_CLASS(FortuneWheelReward, (Component),
                         (rewardImage, rewardCount, rewardTween, particle, infoButton, OnInfoClick), (), ())

public:
    Ref<Image> rewardImage;
    Ref<Text> rewardCount;
    Ref<Image> rewardTween;  // lies beside this one: it flies on when this is gone
    Ref<SceneObject> particle;
    Ref<SceneObject> infoButton;  // for an item

    // It was won so many times.
    void Init(const RewardKey& key, int times);
    void Clear();
    const RewardKey& Award() const { return award_; }
    bool IsUsed() const { return isUsed_; }
    void OnInfoClick();

    // All but what flies.
    void SetBack(bool isShown);

private:
    RewardKey award_;
    bool isUsed_ = false;
};

}  // namespace hearth
