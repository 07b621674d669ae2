#pragma once

#include <vector>

#include "story/dialog/screen/DialogBox.h"

namespace hearth {

// The same dialogue in all languages beside each other, for those who write it: ./play --look dialogs.
class TestDialogBox final : public Component {
    BOOST_DESCRIBE_CLASS(TestDialogBox, (Component), (Click, Hide, dialogs), (), ())

public:
    std::vector<Ref<DialogBox>> dialogs;  // one for each language; what is more speaks the player's

    void Show(const DialogBox::Quest& quest, const DialogBox::Line& firstLine, const DialogBox::OnClosed& onClosed,
              const DialogBox::IsLast& isLast);
    void Click();  // the next line in each
    void Hide() { Object().SetActive(false); }

protected:
    void OnFrame() override;
};

}  // namespace hearth
