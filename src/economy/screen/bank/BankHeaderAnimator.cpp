/*
 * Plays the bank's entrance and exit as routines over the same header, content, background and
 * sections. The constructor takes the background's alpha and the header's place as the resting
 * state, so it has to run before either has been moved. ResetView returns to that state and must
 * come before PlayShow, which only grows the sections and wouldn't undo what PlayHide has faded.
 */
#include "economy/screen/bank/BankHeaderAnimator.h"

#include "engine/scene/TransformTweens.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/GraphicTweens.h"
#include "engine/ui/Image.h"

namespace hearth {

namespace {

constexpr float Bounce = 1.1f, SmallAfterHide = 0.5f;

// There and back: each way has its own time.
void PopScale(Tween first, Tween second, Tracked& target) {
    Sequence steps(target);
    steps.Append(std::move(first));
    steps.Append(std::move(second));
    std::move(steps).Start();
}

}  // namespace

BankHeaderAnimator::BankHeaderAnimator(Ref<RectTransform> header, Ref<CanvasGroup> content, Ref<Image> background,
                                       std::vector<Ref<SceneObject>> sections)
    : header_(header),
      content_(content),
      background_(background),
      sections_(std::move(sections)),
      shownAlpha_(background->Alpha()),
      shownY_(header->AnchoredPosition().y) {}

void BankHeaderAnimator::ResetView() {
    // Tweens still running from an earlier exit would overwrite the values set below.
    for (const Tracked* moved : {static_cast<const Tracked*>(&*background_), static_cast<const Tracked*>(&*header_),
                                 static_cast<const Tracked*>(&*content_)})
        Tweens::Get().Stop(*moved);
    background_->SetAlpha(shownAlpha_);
    content_->SetAlpha(1);
    header_->SetAnchoredPosition({header_->AnchoredPosition().x, shownY_});
    for (const Ref<SceneObject>& section : sections_) {
        Tweens::Get().Stop(section->GetTransform());
        section->GetTransform().SetLocalScale({0, 0, 1});
    }
}

Routine BankHeaderAnimator::PlayShow(Action onShown) {
    for (const Ref<SceneObject>& section : sections_) {
        Transform& transform = section->GetTransform();
        if (!section->IsSelfActive()) {
            transform.SetLocalScale(1);  // it may still open
            continue;
        }
        // Width and height run side by side with times of their own: 0.4 seconds in all for the
        // width, 0.35 for the height.
        PopScale(ScaleXTo(transform, Bounce, 0.3), ScaleXTo(transform, 1, 0.1), transform);
        PopScale(ScaleYTo(transform, Bounce, 0.25), ScaleYTo(transform, 1, 0.1), transform);
        co_await Seconds(0.1);
    }
    // The last section started 0.1 seconds ago and needs 0.4, so it has just finished when onShown
    // is called.
    co_await Seconds(0.3);
    onShown();
}

Routine BankHeaderAnimator::PlayHide(Action onHidden, Ref<SceneObject> window, bool instantly) {
    const double speed = instantly ? 0 : 1;
    FadeTo(*background_, 0, 0.5 * speed).Start();
    // Pulled up by its own height. An instant exit leaves the header where it is.
    if (!instantly) AnchoredMoveYTo(*header_, shownY_ + header_->Height(), 0.5).Start();
    co_await NextFrame();
    onHidden();
    for (const Ref<SceneObject>& section : sections_) {
        Transform& transform = section->GetTransform();
        PopScale(ScaleTo(transform, Bounce, 0.1 * speed), ScaleTo(transform, SmallAfterHide, 0.4 * speed), transform);
    }
    FadeTo(*content_, 0, 0.3 * speed).Start();
    // As long as the slowest tweens: the sections take 0.1 and 0.4 seconds, the background 0.5.
    if (!instantly) co_await Seconds(0.5);
    window->SetActive(false);
}

}  // namespace hearth
