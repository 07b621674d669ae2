#pragma once

#include "data/resources/ItemResource.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "protocol/record/AwardRecords.h"

namespace hearth {

class Image;
class Text;

// One award in a row of a pass.
class BattlePassReward : public Component {
    BOOST_DESCRIBE_CLASS(BattlePassReward, (Component), (OnClickInfo, icon, count, info, done), (), ())

public:
    Ref<Image> icon;
    Ref<Text> count;
    Ref<Image> info;  // a button that tells more about an item
    Ref<Image> done;  // it was taken

    void Init(const GenericAwardStructure& award);
    void Refresh(bool isTaken);
    // The same, seen to happen.
    void AppearAnim();
    void OnClickInfo();

private:
    Shared<const ItemResource> item_;
};

}  // namespace hearth
