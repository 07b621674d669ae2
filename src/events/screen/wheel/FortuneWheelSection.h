#pragma once

#include <vector>

#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"
#include "events/rules/RewardKey.h"
#include "protocol/record/ShopConfigRecords.h"

namespace hearth {

class Image;
class Sprite;
class Text;

// One sector of the fortune wheel: what it gives.
class FortuneWheelSection : public Component {
    BOOST_DESCRIBE_CLASS(FortuneWheelSection, (Component), (icon, jackpotTitle, count), (), ())

public:
    Ref<Image> icon;
    Ref<SceneObject> jackpotTitle;  // in place of the number where there are three awards
    Ref<Text> count;

    void Init(const FortuneWheelSectorRecord& record);
    int Sector() const { return sector_; }  // what the server calls it
    const std::vector<RewardKey>& Rewards() const { return rewardKeys_; }
    // It was won.
    void SelectSection();

    // Currencies have a picture of their own for the wheel.
    static Ref<Sprite> GetSprite(const RewardKey& key);

private:
    int sector_ = 0;
    std::vector<RewardKey> rewardKeys_;
};

}  // namespace hearth
