#pragma once

#include <string>

#include "engine/base/Color.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

class Text;
class Toggle;

// One row of a list of which one is chosen. It shows its key as the player's language calls it.
class ToggleItem : public Component {
    BOOST_DESCRIBE_CLASS(ToggleItem, (Component), (), (), (toggle_, caption_, onColor_, offColor_))

public:
    const std::string& Key() const { return key_; }
    void SetKey(std::string key);
    hearth::Toggle& Toggle() const { return *toggle_; }
    // Shows the key and the state as they are now.
    void UpdateValue();

private:
    Ref<hearth::Toggle> toggle_;
    Ref<Text> caption_;
    Color onColor_, offColor_;
    std::string key_;
};

}  // namespace hearth
