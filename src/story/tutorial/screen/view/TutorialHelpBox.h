#pragma once

#include "engine/base/Callback.h"
#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"

namespace hearth {

class Text;

// The cloud that says in a few words what to do, and below it the way out for those who know already.
class TutorialHelpBox : public Component {
    BOOST_DESCRIBE_CLASS(TutorialHelpBox, (Component),
                         (text, cloud, containerWithSkip, containerWithoutSkip, skipButton, OnClickSkip), (), ())

public:
    Ref<Text> text;
    Ref<RectTransform> cloud;                                  // grows and shrinks
    Ref<SceneObject> containerWithSkip, containerWithoutSkip;  // where the cloud hangs; the first leaves room
    Ref<SceneObject> skipButton;

    // Without an action there is no way out. It gets the stage whose words were seen.
    void Init(Callback<void(int)> onSkip);
    // What belongs to this stage.
    void ShowText(int stageId, double delay);
    void HideText();
    // Asks first.
    void OnClickSkip();

private:
    Callback<void(int)> onSkip_;
    int stageId_ = 0;
};

}  // namespace hearth
