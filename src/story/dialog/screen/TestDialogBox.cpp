/*
 * Runs one dialogue in several boxes side by side, with languages handed out by position. Click
 * moves them on together, and OnFrame hides the whole when the last box has closed.
 */
#include "story/dialog/screen/TestDialogBox.h"

#include <algorithm>

#include "engine/content/ComponentType.h"
#include "engine/system/Localization.h"

namespace hearth {

HEARTHFOLD_COMPONENT(TestDialogBox);

void TestDialogBox::Show(const DialogBox::Quest& quest, const DialogBox::Line& firstLine,
                         const DialogBox::OnClosed& onClosed, const DialogBox::IsLast& isLast) {
    Object().SetActive(true);
    const std::vector<std::string>& languages = Localization::Get().Languages();
    // With three languages and four boxes the fourth gets an empty language.
    for (std::size_t i = 0; i < dialogs.size(); ++i)
        dialogs[i]->Show(quest, firstLine, onClosed, isLast, i < languages.size() ? languages[i] : "");
}

void TestDialogBox::Click() {
    for (const Ref<DialogBox>& dialog : dialogs) dialog->OnNextClick();
}

void TestDialogBox::OnFrame() {
    const auto isOpen = [](const Ref<DialogBox>& dialog) { return dialog->IsActiveAndEnabled(); };
    // none_of is true for an empty list, which would hide it in the first frame.
    if (!dialogs.empty() && std::ranges::none_of(dialogs, isOpen)) Hide();
}

}  // namespace hearth
