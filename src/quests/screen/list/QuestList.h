#pragma once

#include "data/resources/QuestResource.h"
#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

// The quests that are open, those first that can be completed, and the next ones, each in a row below this object. It
// follows the story while it is seen.
class QuestList : public Component {
    BOOST_DESCRIBE_CLASS(QuestList, (Component), (completedRow, openRow, upcomingRow, lockedRow), (), ())

public:
    // The originals of rows.
    Ref<SceneObject> completedRow;  // can be completed now
    Ref<SceneObject> openRow, upcomingRow, lockedRow;

    // Closes the window that the list is in. A row's button leads into the home.
    Callback<void(Action onClosed)> CloseWindow;
    void Rebuild();

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void OnQuestCompleted(const Shared<QuestResource>&) { Rebuild(); }
    void Add(const Shared<QuestResource>& quest, bool isUpcoming);
    void OnShow(const Shared<QuestResource>& quest);
};

}  // namespace hearth
