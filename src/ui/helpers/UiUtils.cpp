/*
 * Holds the helpers that need more than a setter: label text, tweens of the scale, drawing sprites
 * ahead and keeping a rectangle on the screen. Punch and PunchText share one tween and differ in
 * how they end the movement before it.
 */
#include "ui/helpers/UiUtils.h"

#include <utility>

#include "core/LocalizedText.h"
#include "engine/draw/Screen.h"
#include "engine/scene/TransformTweens.h"
#include "engine/ui/Text.h"

namespace hearth {

namespace {

Tween PunchTween(Transform& target) {
    return PunchScale(target, {0.15f, 0.15f, 0.15f}, 0.1, 5, 0.5f);
}

// The left and the lower edge win when something is larger than the screen.
float Clamp(float middle, float half, float screen) {
    // On a screen of 1000 with half 100, a middle of 50 becomes 100 and one of 980 becomes 900.
    if (middle - half < 0) return half;
    return middle + half > screen ? screen - half : middle;
}

}  // namespace

void UiUtils::SetLabelText(const Ref<Text>& text, std::string_view value, bool localise) {
    if (text) text->SetText(localise ? LocalizedText::Localize(value) : std::string(value));
}

void UiUtils::SetParentActive(const Ref<Component>& component, bool active) {
    if (component && component->Object().Parent()) component->Object().Parent()->SetActive(active);
}

void UiUtils::DrawAhead(const std::vector<Ref<Image>>& images) {
    Sprites& sprites = Sprites::Get();
    // The meshes are thrown away: building them only makes the images ask for their sprites, which
    // AskedFor gathers for Prepare. The list must hold no empty references.
    sprites.Prepare(sprites.AskedFor([&images] {
        Mesh unused;
        for (const Ref<Image>& image : images) image->BuildMesh(unused, Screen::Get().CanvasScale());
    }));
}

void UiUtils::Punch(Transform& target) {
    Tweens::Get().Stop(target);
    // Stopping may leave the target in mid-swing, and without this reset quick repeats would start
    // from a swollen size.
    target.SetLocalScale(1);
    PunchTween(target).Start();
}

void UiUtils::PunchText(Text& text, std::string value, double delay) {
    Tweens::Get().Complete(text.GetTransform());
    PunchTween(text.GetTransform())
        .Wait(delay)
        .OnStart({&text, [&text, value = std::move(value)] { text.SetText(value); }})
        .Start();
}

void UiUtils::PopIn(Transform& target, Action onDone) {
    target.SetLocalScale({0, 0.5f, 0});
    // They overlap, and the younger one counts: that makes the wobble.
    ScaleTo(target, {1.4f, 1.2f, 1}, 0.25).With(EaseKind::OutSine).Start();
    ScaleTo(target, {1.1f, 1.4f, 1}, 0.25).With(EaseKind::OutSine).Wait(0.13).Start();
    ScaleTo(target, {0.85f, 0.9f, 1}, 0.2).With(EaseKind::OutQuad).Wait(0.2).Start();
    // The last to start and the last to finish, at 0.35 + 0.1 = 0.45 seconds, so onDone runs when
    // the scale has settled at 1.
    ScaleTo(target, {1, 1, 1}, 0.1).With(EaseKind::OutQuad).Wait(0.35).OnComplete(std::move(onDone)).Start();
}

Vector3 UiUtils::ClampToScreen(const RectTransform& rect, Vector3 position, float scale) {
    // Half the scaled size: a width of 200 at scale 1.5 gives 150, so the middle stays at least
    // 150 from the left edge.
    const Vector2 half = rect.Size() * (scale * 0.5f), screen = Screen::Get().Size();
    return {Clamp(position.x, half.x, screen.x), Clamp(position.y, half.y, screen.y), position.z};
}

}  // namespace hearth
