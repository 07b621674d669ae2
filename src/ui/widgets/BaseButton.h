#pragma once

#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

// A button that clicks. Bind OnClick in the layout: <Image.Button.BaseButton onClick="OnClick"/>.
class BaseButton : public Component {
    BOOST_DESCRIBE_CLASS(BaseButton, (Component), (OnClick, visibleOwner), (), ())

public:
    Ref<SceneObject> visibleOwner;  // what is shown and hidden with it; else the button itself

    bool IsActive() const { return Object().IsActive(); }
    void SetClickAction(Action onClick) { onClick_ = std::move(onClick); }  // in place of any earlier one
    void SetVisible(bool visible) { (visibleOwner ? *visibleOwner : Object()).SetActive(visible); }
    void OnClick();

private:
    Action onClick_;
};

}  // namespace hearth
