/*
 * Switches between the pages of the diary. The container prepares each button with its page, then
 * brings the remembered one to the front; clicks take the same path through SelectTab, which shows
 * one page and hides the others.
 */
#include "story/diary/screen/TabButton.h"

#include <algorithm>

#include "engine/content/ComponentType.h"
#include "engine/scene/TransformTweens.h"
#include "engine/sound/Sounds.h"

namespace hearth {

HEARTHFOLD_COMPONENT(TabButton);
HEARTHFOLD_COMPONENT(TabsContainer);

void TabButton::Prepare() {
    Tab().Prepare();
    ShowLook();
}

void TabButton::Select(bool isSelected) {
    isSelected_ = isSelected;
    content->SetActive(isSelected);
    ShowLook();
    // An earlier move is brought to its end first, so that two moves don't pull at the same
    // button.
    Tweens::Get().Complete(GetTransform());
    AnchoredMoveYTo(Rect(), isSelected ? 10 : 0, 0.3).Start();
}

void TabButton::ShowLook() {
    const bool isValid = Tab().IsValid();
    active->SetActive(isValid && isSelected_);
    notActive->SetActive(isValid && !isSelected_);
    notAvailable->SetActive(!isValid);
}

void TabsContainer::SetShowedTab(const IDiaryTab& tab) {
    for (std::size_t i = 0; i < tabs.size(); ++i)
        if (&tabs[i]->Tab() == &tab) shownTab_ = i;
}

void TabsContainer::Prepare() {
    for (std::size_t i = 0; i < tabs.size(); ++i) {
        tabs[i]->OnClick = {this, [this, i] { OnTabClicked(i); }};
        tabs[i]->Prepare();
    }
    SelectTab(shownTab_);
}

void TabsContainer::OnTabClicked(std::size_t index) {
    SelectTab(index);
    Sounds::Get().Play("Click");
}

void TabsContainer::SelectTab(std::size_t index) {
    // As long as one page is busy, the choice is dropped and shownTab_ stays. This also holds for
    // the call from Prepare.
    if (std::ranges::any_of(tabs, [](const auto& tab) { return tab->Tab().ContentAnimating(); })) return;
    shownTab_ = index;
    for (std::size_t i = 0; i < tabs.size(); ++i) tabs[i]->Select(i == index);
}

}  // namespace hearth
