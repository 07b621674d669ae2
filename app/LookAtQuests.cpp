/*
 * Lets taps play the quest changes of a layout in the order of its object tree. Find gives a
 * QuestObjectTester to each topmost object with an IQuestObjectsReference, and OnFrame works
 * through that list.
 */
#include "app/LookAtQuests.h"

#include "engine/ui/Input.h"
#include "engine/world/WorldCamera.h"
#include "quests/scene/QuestObjectTester.h"

namespace hearth {

namespace {

class QuestsView final : public Component {
public:
    // What is below one belongs to it.
    void Find(SceneObject& parent) {
        if (parent.Get<IQuestObjectsReference>()) return testers_.push_back(&parent.Add<QuestObjectTester>());
        for (const Ref<SceneObject>& child : parent.ChildrenNow()) Find(*child);
    }

private:
    void OnFrame() override {
        const Ref<WorldCamera> camera = Object().GetBelow<WorldCamera>();
        // A layout may come without a camera; then each release counts as a tap.
        if (!Input::Get().WasPointerReleased() || (camera && camera->WasDragged())) return;
        // The states themselves tell how far the play has come, so no counter is kept. With three
        // testers, three taps take each out of Disabled in turn, and the fourth resets them all.
        for (const Ref<QuestObjectTester>& tester : testers_)
            if (tester->Object().Get<IQuestObjectsReference>()->State() == QuestObjectState::Disabled)
                return tester->Test();
        for (const Ref<QuestObjectTester>& tester : testers_) tester->Reset();
    }

    std::vector<Ref<QuestObjectTester>> testers_;
};

}  // namespace

void LookAtQuests(SceneObject& shown) {
    if (shown.GetBelow<IQuestObjectsReference>(true)) shown.Add<QuestsView>().Find(shown);
}

}  // namespace hearth
