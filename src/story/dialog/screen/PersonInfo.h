#pragma once

#include "engine/frame/Routine.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "story/dialog/screen/DialogVoicePlayer.h"

namespace hearth {

// One side of a dialogue: a portrait, a name and a voice. Its object is on while somebody stands there.
class PersonInfo final : public Component {
    BOOST_DESCRIBE_CLASS(PersonInfo, (Component), (image, imageFadeOut, ribbon, nameLabel, entersFrom), (), ())

public:
    static constexpr Color InactiveColor{0.5f, 0.5f, 0.5f};  // of whoever listens

    Ref<Image> image, imageFadeOut;  // the second one lies above while one look gives way to another
    Ref<CanvasGroup> ribbon;         // behind the name of whoever speaks
    Ref<Text> nameLabel;             // its parent is the plate that comes and goes with it
    float entersFrom = -500;         // so far to the right

    // Who stands here; nobody from the moment on at which they leave.
    const std::string& PersonId() const { return personId_; }

    void Clear();
    Routine Enter(std::string personId, std::string emotion, bool speaks);
    Routine Leave();
    void BeginToLeave();
    // Of whoever stays.
    void Change(const std::string& emotion, bool speaks);
    void PlayVoice() { voice_.Play(); }

    // An empty name takes the plate away.
    void SetName(const std::string& name, float fontSize);

protected:
    void OnBuilt() override;

private:
    static Ref<Sprite> GetPortrait(const std::string& personId, DialogEmotion emotion);
    void SetSprite(Ref<Sprite> sprite);
    void CrossFadeSprite(Ref<Sprite> sprite, Color color);
    void TweenColor(Color color, double seconds);
    void KillTweens();

    Vector2 place_;
    std::string personId_;
    DialogEmotion emotion_{};
    DialogVoicePlayer voice_;
};

}  // namespace hearth
