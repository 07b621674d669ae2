#pragma once

#include "data/resources/QuestResource.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "quests/rules/IQuestObjectsReference.h"

namespace hearth {

// Stands beside what a quest changes and shows it, whatever the player has done: for those who build the home. A tap on
// a quest in ./play --look uses it.
class QuestObjectTester final : public Component {
    BOOST_DESCRIBE_CLASS(QuestObjectTester, (Component),
                         (Reset, Disable, Enable, Test, TestCompleteScreenplay, TestAppearScreenplay), (), ())

public:
    // Before the quest, also what other parts of the home switch.
    void Reset() { Change(QuestObjectState::Disabled, false); }
    void Disable() { Change(QuestObjectState::Disabled, true); }
    void Enable() { Change(QuestObjectState::Enabled, true); }
    // Plays the change. One that is still being played is cut short.
    void Test();
    void TestCompleteScreenplay();
    void TestAppearScreenplay();

private:
    void Change(QuestObjectState state, bool keepUncontrolled);
    void Play(int (*find)(const QuestResource&));
    Ref<IQuestObjectsReference> Find() const;

    RoutineHandle test_;
};

}  // namespace hearth
