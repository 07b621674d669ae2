/*
 * Plays one gesture in an endless loop, as a routine that the caller must stop. Each round resets
 * the finger, presses it, moves it and fades it out. A drag lets go after the move, a tap during
 * it.
 */
#include "story/tutorial/screen/view/TutorialFinger.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/TransformTweens.h"
#include "engine/ui/GraphicTweens.h"
#include "ui/hud/AppMenu.h"

namespace hearth {

HEARTHFOLD_COMPONENT(TutorialFinger);

double TutorialFinger::GetMoveDuration(Vector2 from, Vector2 to) {
    // That is about 857 units a second: 300 units still take 0.7 seconds, 1200 take 1.4.
    constexpr double Seconds = 0.7, UnitsPerSecond = 600 / Seconds;
    const float units = (to - from).Length() / GameRegister::Get<AppMenu>().GetCanvasScaleFactor();
    return std::max(Seconds, units / UnitsPerSecond);
}

void TutorialFinger::PlaceAt(Vector2 place) {
    GetTransform().SetPosition({place.x, place.y, GetTransform().Position().z});
}

void TutorialFinger::Hide() {
    Tweens::Get().Stop(GetTransform());
    Tweens::Get().Stop(*image);
    Object().SetActive(false);
}

Routine TutorialFinger::Repeat(Gesture gesture) {
    constexpr Vector3 Pressed{0.7f, 0.7f, 1};
    constexpr double PressSeconds = 0.5, ReleaseSeconds = 0.3, FadeSeconds = 0.15;
    const double moveSeconds = GetMoveDuration(gesture.from(), gesture.to());
    Transform& finger = GetTransform();
    for (;;) {
        // Stops tweens left from the last round, which would otherwise work against the reset
        // below.
        Hide();
        PlaceAt(gesture.from());
        finger.SetLocalScale(1);
        finger.SetRotation(gesture.rotation + (gesture.isDrag ? 15 : 0));
        image->SetAlpha(1);
        Object().SetActive(true);
        ScaleTo(finger, Pressed, PressSeconds).Start();
        // Starts 0.05 seconds before the press ends and lasts 0.05 longer than the move, so turn
        // and move end together.
        if (gesture.isDrag) RotateTo(finger, gesture.rotation, moveSeconds + 0.05).Wait(PressSeconds - 0.05).Start();
        co_await Seconds(PressSeconds);

        PlaceAt(gesture.from());
        MoveTo(finger, Vector3(gesture.to(), finger.Position().z), moveSeconds).Start();
        if (gesture.isDrag) co_await Seconds(moveSeconds);
        ScaleTo(finger, 1, ReleaseSeconds).Start();
        FadeTo(*image, 0, FadeSeconds).Wait(gesture.fadesAfter).Start();
        // After a drag only the release is left to wait for; after a tap the move is still
        // running.
        co_await Seconds(gesture.isDrag ? ReleaseSeconds : moveSeconds);

        Object().SetActive(false);
        if (!gesture.isDrag) co_await Seconds(0.1);
    }
}

}  // namespace hearth
