#pragma once

#include "board/rules/daily/DailyQuestTask.h"
#include "engine/draw/Sprites.h"
#include "engine/frame/Routine.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "protocol/record/AwardRecords.h"

namespace hearth {

class Animator;
class CanvasGroup;
class Image;
class QuestRewardTooltip;
class RectTransform;
class SceneObject;
class Text;
class TooltipGroup;

// One of today's tasks: how far it is, and what it gives.
class DailyQuestItem : public Component {
    BOOST_DESCRIBE_CLASS(DailyQuestItem, (Component),
                         (taskTitle, progressQuestText, rewardCount, taskIcon, progressQuestRect, maxWidth, reward,
                          rewardIcon, questDone, tooltip, animator, card, openCard, doneCard),
                         (), ())

public:
    Ref<Text> taskTitle, progressQuestText, rewardCount;
    Ref<SceneObject> taskIcon;  // a crystal beside the title
    Ref<RectTransform> progressQuestRect;
    float maxWidth = 0;
    Ref<CanvasGroup> reward, questDone;  // one takes the place of the other
    Ref<Image> rewardIcon;
    Ref<QuestRewardTooltip> tooltip;  // what is in a chest
    Ref<Animator> animator;
    Ref<Image> card;
    Ref<Sprite> openCard, doneCard;

    void Init(const DailyQuestTask& task, TooltipGroup& tooltips);
    void EnableTooltip(bool isOn);
    // Lets the reward fly to the player. `onDone` is called when it has arrived.
    Routine StartAnimation();

    hearth::ProductType ProductType() const { return type_; }

    // A thing lands where the main board's rewards wait.
    static void FlyToBoard(Image& icon, Action onArrived);

private:
    void ShowDone(bool isDone);

    hearth::ProductType type_{};
    AssetKind kind_{};  // of all it gives; ITEM for a mixture
    int amount_ = 0;
    bool hasTooltip_ = false;
};

}  // namespace hearth
