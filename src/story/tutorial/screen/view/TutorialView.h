#pragma once

#include "engine/base/Callback.h"
#include "engine/frame/Routine.h"
#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"

namespace hearth {

class InvertMask;
class Text;
class TutorialAuxiliaryRect;
class TutorialFinger;
class TutorialHelpBox;

// All that a lesson can put on the screen: darkness with a hole, a cloud with words, and a finger. It knows nothing of
// lessons; their commands say what is shown.
class TutorialView : public Component {
    BOOST_DESCRIBE_CLASS(TutorialView, (Component),
                         (invertMask, helpBox, finger, tapObserver, auxiliaryRect, debugObj, debugStage, Click), (), ())

public:
    Ref<InvertMask> invertMask;
    Ref<TutorialHelpBox> helpBox;
    Ref<TutorialFinger> finger;
    Ref<SceneObject> tapObserver;              // a button over everything
    Ref<TutorialAuxiliaryRect> auxiliaryRect;  // where the mask's hole goes
    Ref<SceneObject> debugObj;                 // off, unless somebody who builds lessons switches it on
    Ref<Text> debugStage;

    // With what happens when the player wants to skip a stage, if that is allowed.
    void Init(Callback<void(int)> onSkip);

    // What the finger does, until it is told to stop. Only one of these at a time: a new one takes the place of the
    // last. Rotations are degrees.

    // Taps on a thing, so many pixels beside its middle.
    void StartTap(Ref<SceneObject> target, Vector2 shift, float rotation);
    void StartTapMarker(Vector2 pixel, float rotation);
    void StartMerge(Ref<SceneObject> from, Ref<SceneObject> to, float rotation);
    void StopTap() { Stop(Gesture::Tap); }
    void StopTapMarker() { Stop(Gesture::TapMarker); }
    void StopMerge() { Stop(Gesture::Merge); }

    // The next tap anywhere, once.
    void SubscribeToClick(Action onClick);
    void UnsubscribeToClick();
    void Click();

private:
    enum class Gesture { None, Tap, TapMarker, Merge };
    void Start(Gesture gesture, Routine routine);
    void Stop(Gesture gesture);

    Gesture gesture_ = Gesture::None;
    RoutineHandle gestureRoutine_;
    Action onClick_;
};

}  // namespace hearth
