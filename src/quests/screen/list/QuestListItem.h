#pragma once

#include "data/resources/QuestResource.h"
#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

class Image;
class NotificationLabel;
class TaskStageBar;
class Text;

// A quest in a list, with a button that leads there. All but its text may be left out.
class QuestListItem : public Component {
    BOOST_DESCRIBE_CLASS(QuestListItem, (Component),
                         (HandleShowClick, icon, titleText, questIdDebug, unlockLvl, requirements, stageBar,
                          notificationLabel),
                         (), ())

public:
    using Quest = Shared<QuestResource>;

    Ref<Image> icon;  // what it is about
    Ref<Text> titleText, questIdDebug;
    Ref<Text> unlockLvl;            // the level that it needs
    Ref<SceneObject> requirements;  // the row of what it needs
    Ref<TaskStageBar> stageBar;
    Ref<NotificationLabel> notificationLabel;  // it can be completed now

    // What comes later isn't `known` yet.
    void SetQuest(const Quest& quest, bool isLockedByLevel, bool isKnown, Callback<void(const Quest&)> onShow);
    void HandleShowClick() { onShow_(quest_); }
    int QuestId() const { return quest_->id; }
    bool CanComplete() const;

private:
    Quest quest_;
    Callback<void(const Quest&)> onShow_;
};

}  // namespace hearth
