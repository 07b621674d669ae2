#pragma once

#include <string>

#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

class Text;
class TweenPlayer;

// The red bubble on a button that says how much waits behind it.
class NotificationLabel : public Component {
    BOOST_DESCRIBE_CLASS(NotificationLabel, (Component), (labelText, cycledAnim), (), ())

public:
    Ref<Text> labelText;
    Ref<TweenPlayer> cycledAnim;

    // Hidden at 0.
    void SetCountOnRedBubble(int count);
    void SetMessageOnRedBubble(const std::string& text);
    void SetActive(bool on) { Object().SetActive(on); }

private:
    void Show(const std::string& text, bool isSeen);
};

}  // namespace hearth
