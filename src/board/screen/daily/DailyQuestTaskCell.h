#pragma once

#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"

namespace hearth {

class DailyNotificationTooltip;
class Text;

// Among the orders under the board: how much of today is done, and how long today lasts.
class DailyQuestTaskCell : public Component {
    BOOST_DESCRIBE_CLASS(DailyQuestTaskCell, (Component),
                         (OnClick, timerText, progressText, progressRect, progressWidth, tooltip, complete,
                          progressGroup),
                         (), ())

public:
    Ref<Text> timerText, progressText;
    Ref<RectTransform> progressRect;  // filled up to this width
    float progressWidth = 0;
    Ref<DailyNotificationTooltip> tooltip;
    Ref<SceneObject> complete, progressGroup;  // all is done, or not yet

    void Init();
    void Rebuild();
    void OnClick();

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void UpdateTimer();
    void CheckNotifications();
    void ShowNext(bool restart);
    void ShowComplete(bool isComplete);

    bool hasNewProgress_ = false, isShowingNotification_ = false;
};

}  // namespace hearth
