/*
 * Plays dialogues one after another in a layout that has a TestDialogBox. Begin loads the tables
 * and collects the first line of each dialogue; OnFrame then starts the next dialogue whenever the
 * box is inactive, and otherwise hands a tap to it as a click.
 */
#include "app/LookAtDialogs.h"

#include <set>

#include "app/SampleBoard.h"
#include "engine/ui/Input.h"
#include "story/dialog/screen/TestDialogBox.h"

namespace hearth {

namespace {

class DialogsView final : public Component {
public:
    void Begin(Ref<TestDialogBox> box) {
        box_ = box;
        const server::Content content(ContentFolder() / "server");
        ApplyConfiguration(content.Configs());
        std::set<int> firstLines, laterLines;
        for (const DialogConfigRecord& line : *content.Configs().dialogs) {
            firstLines.insert(line.id);
            laterLines.insert(line.nextId);
        }
        // A line that no line names as its next begins a dialogue. With 1 leading to 2, and 2 and
        // 5 leading to 0, {1, 2, 5} without {0, 2} leaves 1 and 5. The sets are sorted, as
        // set_difference requires.
        std::ranges::set_difference(firstLines, laterLines, std::back_inserter(dialogs_));
    }

private:
    void OnFrame() override {
        if (!box_->IsActiveAndEnabled())
            box_->Show(nullptr, GameRegister::Get<ResourceManager>().GetDialog(dialogs_[next_++ % dialogs_.size()]),
                       nullptr, nullptr);
        else if (Input::Get().WasPointerReleased())
            box_->Click();
    }

    Ref<TestDialogBox> box_;
    std::vector<int> dialogs_;
    std::size_t next_ = 0;
};

}  // namespace

void LookAtDialogs(SceneObject& shown) {
    if (const auto box = shown.GetBelow<TestDialogBox>(true)) shown.Add<DialogsView>().Begin(box);
}

}  // namespace hearth
