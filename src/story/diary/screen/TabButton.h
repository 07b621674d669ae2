#pragma once

#include "engine/base/Callback.h"
#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"
#include "story/diary/screen/IDiaryTab.h"

namespace hearth {

// A page of the diary, and the button that brings it to the front.
class TabButton final : public Component {
    BOOST_DESCRIBE_CLASS(TabButton, (Component), (Click, active, notActive, notAvailable, content), (), ())

public:
    Ref<SceneObject> active, notActive, notAvailable;  // its looks
    Ref<SceneObject> content;                          // an IDiaryTab

    IDiaryTab& Tab() const { return *content->Get<IDiaryTab>(); }
    Action OnClick;

    void Prepare();
    void Select(bool isSelected);
    void Click() {
        if (Tab().IsValid()) OnClick();
    }

private:
    void ShowLook();

    bool isSelected_ = false;
};

// The buttons of all pages. The one in front stands a little higher.
class TabsContainer final : public Component {
    BOOST_DESCRIBE_CLASS(TabsContainer, (Component), (tabs), (), ())

public:
    std::vector<Ref<TabButton>> tabs;

    // The page that comes to the front with the next Prepare; from the start the first one, then the last one seen.
    void SetShowedTab(const IDiaryTab& tab);
    void Prepare();

private:
    void OnTabClicked(std::size_t index);
    void SelectTab(std::size_t index);

    std::size_t shownTab_ = 0;
};

}  // namespace hearth
