#pragma once

#include <vector>

#include "data/resources/ScreenplayActResource.h"
#include "location/people/FadeController.h"

namespace hearth {

// Something that is there as long as any of several quests is open: rubbish that vanishes with the last of them.
// Without such a list it is there until an act of one quest's scene begins: a cat that runs away when the door bursts.
//
//     <CompletedQuestSubscriber completedQuestIds="1003 1008" dependentObject="#Rubbish"/>
//     <CompletedQuestSubscriber questId="1005" screenplayId="10050" actType="Sound" index="3" dependentObject="#Cat"/>
class CompletedQuestSubscriber final : public Component {
    BOOST_DESCRIBE_CLASS(CompletedQuestSubscriber, (Component), (), (),
                         (completedQuestIds_, dependentObject_, questId_, screenplayId_, actType_, index_, delay_,
                          fadeController_, fadeTime_))

protected:
    void OnFrame() override;

private:
    void Refresh();
    void OnActStarted(int screenplayId, ActType type, int number);
    void Hide();

    std::vector<int> completedQuestIds_;
    Ref<SceneObject> dependentObject_;

    int questId_ = 0, screenplayId_ = 0;
    ActType actType_ = ActType::None;
    int index_ = 0;  // the act's number
    float delay_ = 0;
    Ref<FadeController> fadeController_;  // none: it vanishes at once
    float fadeTime_ = 2;
    bool hasBegun_ = false;
};

}  // namespace hearth
