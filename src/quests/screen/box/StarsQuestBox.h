#pragma once

#include "quests/screen/box/QuestBoxBase.h"
#include "ui/widgets/TooltipGroup.h"

namespace hearth {

class QuestRewardTooltip;

// A window of a quest around its stars: how many the player has and how many are missing. Each reward that holds other
// things tells what these can be.
class StarsQuestBox : public QuestBoxBase {
    BOOST_DESCRIBE_CLASS(StarsQuestBox, (QuestBoxBase), (leftText, middleText, rightText, exp, rewardItems, tooltips),
                         (), ())

public:
    Ref<Text> leftText, rightText;  // what the player has, and "/35"
    Ref<Text> middleText;           // in place of both when there is enough
    Ref<QuestRequirementListItem> exp;
    std::vector<Ref<QuestRequirementListItem>> rewardItems;  // all but experience
    std::vector<Ref<QuestRewardTooltip>> tooltips;           // one for each of them

protected:
    void Fill(const QuestResource& quest, bool canComplete) override;
    Routine FlyRewards(std::vector<Ref<QuestRequirementListItem>> rows) override;
    void OnPressed() override;

private:
    void SetRewards(const QuestResource& quest);
    Routine FlyItem(Ref<QuestRequirementListItem> row);

    TooltipGroup openTooltip_;
};

}  // namespace hearth
