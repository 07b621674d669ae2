#pragma once

#include "quests/screen/QuestPopup.h"

namespace hearth {

class Text;

// The window of a quest that waits for a level.
class QuestNoLevelBox : public QuestPopup {
    BOOST_DESCRIBE_CLASS(QuestNoLevelBox, (QuestPopup), (title, level), (), ())

public:
    Ref<Text> title, level;

    void Show(const Shared<QuestResource>& quest, bool hideHud);
};

}  // namespace hearth
