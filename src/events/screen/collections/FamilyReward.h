#pragma once

#include <vector>

#include "engine/base/Callback.h"
#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"
#include "protocol/record/AwardRecords.h"

namespace hearth {

class Animator;
class Image;
class QuestRewardTooltip;
struct FamilyCollectionEntry;

// The chest that a family gives when all of it was discovered, and what is left when it was taken.
class FamilyReward : public Component {
    BOOST_DESCRIBE_CLASS(FamilyReward, (Component), (animator, chest, done, info, tooltip), (), ())

public:
    Ref<Animator> animator;
    Ref<Image> chest, done;
    Ref<SceneObject> info;  // it can only be looked into yet
    Ref<QuestRewardTooltip> tooltip;

    void Show(const FamilyCollectionEntry& family, bool isComplete);
    // The chest opens; then its awards fly to where they go, and the action is called.
    void AnimateCollectReward(const std::vector<GenericAwardStructure>& awards, Action onDone);
};

}  // namespace hearth
