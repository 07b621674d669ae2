/*
 * Shows a stage's words by growing the cloud and hides them by shrinking it. Init hangs the cloud
 * in one of two containers, depending on whether skipping is possible.
 */
#include "story/tutorial/screen/view/TutorialHelpBox.h"

#include <algorithm>

#include "core/LocalizedText.h"
#include "engine/base/Text.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/TransformTweens.h"
#include "engine/ui/Text.h"
#include "ui/popups/ConfirmationPopup.h"
#include "ui/popups/Windows.h"

namespace hearth {

HEARTHFOLD_COMPONENT(TutorialHelpBox);

namespace {

constexpr double GrowSeconds = 0.2;

}  // namespace

void TutorialHelpBox::Init(Callback<void(int)> onSkip) {
    onSkip_ = std::move(onSkip);
    skipButton->SetActive(bool(onSkip_));
    cloud->Object().SetParent(onSkip_ ? containerWithSkip.Get() : containerWithoutSkip.Get());
    cloud->SetLocalPosition({0, 0, cloud->LocalPosition().z});
}

void TutorialHelpBox::ShowText(int stageId, double delay) {
    // Ends a shrinking that still runs, so that it cannot pull the new words back to nothing.
    Tweens::Get().Complete(*cloud);
    cloud->SetLocalScale(0);
    stageId_ = stageId;
    text->SetText(LocalizedText::Localize(Format("HF_TutorialStage_{0}", stageId)));
    ScaleTo(*cloud, 1, GrowSeconds).Wait(delay).Start();
}

void TutorialHelpBox::HideText() {
    Tweens::Get().Complete(*cloud);
    // A cloud only half grown shrinks in half the time, 0.1 seconds.
    ScaleTo(*cloud, 0, std::clamp<double>(cloud->LocalScale().x, 0, 1) * GrowSeconds).Start();
}

void TutorialHelpBox::OnClickSkip() {
    const auto question = Windows::Find<ConfirmationPopup>();
    if (!question) return onSkip_.CallIfAlive(stageId_);
    // Keeps the stage seen at the click, even if other words appear before the answer.
    const auto answer = [this, question, stageId = stageId_] {
        if (!question->IsCancel()) onSkip_.CallIfAlive(stageId);
    };
    question->Show("TutorialSkipTitle", "cancel", "TutorialSkipButton", {this, answer});
}

}  // namespace hearth
