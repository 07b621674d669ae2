#include "location/people/FadeController.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

HEARTHFOLD_COMPONENT(FadeController);

void FadeController::OnBuilt() {
    group_ = Object().GetOrAdd<CanvasGroup>();
}

void FadeController::SetAlpha(float alpha) {
    group_->SetAlpha(alpha);
    for (const Ref<FadeController>& item : additionalItems_)
        if (item) item->SetAlpha(alpha);
}

void FadeController::Run(Routine change, Action onComplete) {
    change_.Stop();
    const int number = ++changes_;
    const RoutineHandle started =
        Routines::Get().Start(*this, Follow(std::move(change), std::move(onComplete)), {.outlivesSwitchOff = true});
    if (number == changes_) change_ = started;  // else it has ended already, and called for another one
}

// Whatever is called last may begin the next change, which ends this one.
Routine FadeController::Follow(Routine change, Action onComplete) {
    co_await std::move(change);
    onComplete();
}

Routine FadeController::Fade(float alpha, double seconds) {
    while (Alpha() != alpha) {
        co_await NextFrame();
        const float step = seconds > 0 ? static_cast<float>(Clock::Get().Step() / seconds) : 1;
        SetAlpha(alpha > Alpha() ? std::min(alpha, Alpha() + step) : std::max(alpha, Alpha() - step));
    }
}

}  // namespace hearth
