/*
 * Works out how wide the filling of a bar is after a number of stages, and sets it to that width
 * or lets it grow there. SetStages comes first, as the widths are fractions of its count.
 */
#include "board/screen/tasks/TaskStageBar.h"

#include "engine/content/ComponentType.h"
#include "engine/scene/TransformTweens.h"
#include "engine/ui/Image.h"
#include "ui/helpers/UiUtils.h"

namespace hearth {

HEARTHFOLD_COMPONENT(TaskStageBar);

void TaskStageBar::SetStages(int count) {
    count_ = count;
    if (count < 2) return;
    const float width = rt->Width(), stage = width / static_cast<float>(count);
    for (int i = 0; i < static_cast<int>(dividers.size()); ++i) {
        SceneObject& divider = *dividers[static_cast<std::size_t>(i)];
        divider.SetActive(i < count - 1);
        // The x counts from the bar's middle: 300 wide with 3 stages, the dividers stand at -50
        // and 50.
        UiUtils::SetLocalX(divider, static_cast<float>(i + 1) * stage - width * 0.5f);
    }
}

float TaskStageBar::GetMaxWidth() const {
    return rt->Width() - 2 * progress->Rect().AnchoredPosition().x;
}

float TaskStageBar::GetProgressWidth(int stage) {
    // With a count of 0 every stage from 0 up is full, so the division below isn't reached.
    const bool isFull = stage >= count_;
    progress->SetSprite(isFull ? fullSprite : commonSprite);
    if (isFull) return GetMaxWidth();
    // The filling begins a margin inside the bar, so that is taken off: stage 1 of 3, 300 wide
    // with a margin of 10, gives 90 and ends at the divider. A full bar gives 280, with a margin
    // at both ends.
    return rt->Width() * static_cast<float>(stage) / static_cast<float>(count_) - progress->Rect().AnchoredPosition().x;
}

void TaskStageBar::SetProgress(int stage) {
    UiUtils::SetWidth(progress, GetProgressWidth(stage));
}

void TaskStageBar::AnimateStageGrowth(int stage, Action onComplete) {
    RectTransform& filling = progress->Rect();
    SizeTo(filling, {GetProgressWidth(stage), filling.SizeDelta().y}, 0.5)
        .With(EaseKind::OutBack)
        .OnComplete(std::move(onComplete))
        .Start();
}

}  // namespace hearth
