#pragma once

#include <string>

#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

class CanvasGroup;
class Image;
class Text;

// The curtain that covers the screen from the first frame until the game is ready: its title, and a bar that fills. It
// is held and let go by IntroScreenLock.
class IntroBehaviour : public Component {
    BOOST_DESCRIBE_CLASS(IntroBehaviour, (Component), (), (),
                         (introScreen_, progress_, progressBar_, blackScreen_, id_, pleaseWaitTitle_,
                          pleaseWaitDescription_))

public:
    // The bar is full after so many seconds. Whoever waits long is told that nothing is wrong.
    void Show(double duration);
    // A question lies over it. Nobody is told of a long wait until it is answered.
    void SetAwaitsPlayer(bool isAwaited);
    // Shows who the player is, and remembers it for the next start.
    void InitId(const std::string& id);
    // A line for those who look into a start that doesn't end.
    void AddMessage(const std::string& text);
    // Fades away and is destroyed.
    void Hide();

protected:
    void OnBuilt() override;

private:
    void ShowId(const std::string& id);
    void AskForPatienceLater();
    void Vanish();

    Ref<CanvasGroup> introScreen_;
    Ref<Image> progress_, progressBar_, blackScreen_;
    Ref<Text> id_, pleaseWaitTitle_, pleaseWaitDescription_;
};

}  // namespace hearth
