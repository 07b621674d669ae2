#pragma once

#include "quests/screen/box/QuestBoxBase.h"

namespace hearth {

class Animator;
class TaskStageBar;

// A window of a quest that shows what it gives in grey until that can be reached.
class QuestBox : public QuestBoxBase {
    BOOST_DESCRIBE_CLASS(QuestBox, (QuestBoxBase), (ownStars, requirements, stageBar, checkMark), (), ())

public:
    Ref<Text> ownStars;             // how many the player has; may be left out
    Ref<SceneObject> requirements;  // the row of what it needs
    Ref<TaskStageBar> stageBar;     // for a quest that is done step by step
    Ref<Animator> checkMark;

protected:
    void Fill(const QuestResource& quest, bool canComplete) override;
    void SetCompact(bool isCompact) override;
    Routine FlyRewards(std::vector<Ref<QuestRequirementListItem>> rows) override;

private:
    float height_ = 0;  // of the panel, as the layout has it
};

}  // namespace hearth
