/*
 * Drives the finger, and passes taps on the observer object to one subscriber. One routine at a
 * time moves the finger, and gesture_ remembers which kind it is, so that Stop can tell whether
 * the caller's gesture is the one running. Init must come first: it hides everything until a stage
 * asks for it.
 */
#include "story/tutorial/screen/view/TutorialView.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/content/ComponentType.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Text.h"
#include "story/tutorial/screen/view/TutorialAuxiliaryRect.h"
#include "story/tutorial/screen/view/TutorialFinger.h"
#include "story/tutorial/screen/view/TutorialHelpBox.h"
#include "ui/hud/HudVisibility.h"
#include "ui/widgets/InvertMask.h"

namespace hearth {

HEARTHFOLD_COMPONENT(TutorialView);

namespace {

constexpr float WayBack = 20;    // pixels that the finger goes back after a tap
constexpr float HandRoom = 170;  // canvas units

// Away from where a finger with this turn points.
Vector2 Back(float rotation) {
    // An unturned finger points to 135 degrees. Turned by 310 it points to 85, almost straight up,
    // so the way back is about 20 pixels down.
    const float angle = (rotation + 135) * std::numbers::pi_v<float> / 180;
    return Vector2(std::cos(angle), std::sin(angle)) * -WayBack;
}

std::function<Vector2()> PlaceOf(Ref<SceneObject> object, Vector2 shift = {}) {
    return [object, shift] { return HudVisibility::GetWorldRect(object->Rect()).Center() + shift; };
}

}  // namespace

void TutorialView::Init(Callback<void(int)> onSkip) {
    helpBox->Init(std::move(onSkip));
    helpBox->Object().SetActive(false);
    finger->Hide();
    invertMask->Object().SetActive(false);
    tapObserver->SetActive(false);
    debugObj->SetActive(false);
}

// A hand that points up hangs below its tip, and needs room there.
void TutorialView::StartTap(Ref<SceneObject> target, Vector2 shift, float rotation) {
    // A turn of 310 leads back downwards and keeps the tip at least 170 canvas units above the
    // bottom; a turn of 55 leads slightly up and sets no such limit.
    const float lowest = Back(rotation).y < 0 ? HandRoom * Screen::Get().CanvasScale() : 0;
    const auto from = [=, place = PlaceOf(target, shift)] { return Vector2(place().x, std::max(place().y, lowest)); };
    const auto to = [from, target, rotation] { return from() + Back(rotation + target->GetTransform().Rotation()); };
    // The way back normally takes the shortest time, 0.7 seconds, so the fade starts after 0.45
    // and is over before the round ends.
    const double fadesAfter = std::max(0.0, TutorialFinger::GetMoveDuration(from(), to()) - 0.25);
    Start(Gesture::Tap, finger->Repeat({.from = from, .to = to, .rotation = rotation, .fadesAfter = fadesAfter}));
}

void TutorialView::StartTapMarker(Vector2 pixel, float rotation) {
    Start(Gesture::TapMarker, finger->Repeat({.from = [pixel] { return pixel; },
                                              .to = [pixel] { return pixel - Vector2(0, WayBack); },
                                              .rotation = rotation,
                                              .fadesAfter = 0.15}));
}

void TutorialView::StartMerge(Ref<SceneObject> from, Ref<SceneObject> to, float rotation) {
    Start(Gesture::Merge,
          finger->Repeat(
              {.from = PlaceOf(from), .to = PlaceOf(to), .rotation = rotation, .isDrag = true, .fadesAfter = 0.15}));
}

void TutorialView::Start(Gesture gesture, Routine routine) {
    // The old routine has to end first, or two of them would move the same finger.
    gestureRoutine_.Stop();
    gesture_ = gesture;
    gestureRoutine_ = StartRoutine(std::move(routine));
}

// Whoever ends another gesture than the one that is seen leaves that one alone.
void TutorialView::Stop(Gesture gesture) {
    if (gesture_ != gesture && gesture_ != Gesture::None) return;
    gestureRoutine_.Stop();
    gesture_ = Gesture::None;
    finger->Hide();
}

void TutorialView::SubscribeToClick(Action onClick) {
    onClick_ = std::move(onClick);
    tapObserver->SetActive(true);
}

void TutorialView::UnsubscribeToClick() {
    onClick_ = nullptr;
    tapObserver->SetActive(false);
}

void TutorialView::Click() {
    // Works on a copy, because the action may itself unsubscribe and so clear onClick_ while it
    // runs. A subscription lasts for one tap.
    const Action onClick = onClick_;
    onClick.CallIfAlive();
    UnsubscribeToClick();
}

}  // namespace hearth
