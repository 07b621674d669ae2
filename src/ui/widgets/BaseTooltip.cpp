#include "ui/widgets/BaseTooltip.h"

#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/TransformTweens.h"
#include "engine/ui/GraphicTweens.h"

namespace hearth {

HEARTHFOLD_COMPONENT(BaseTooltip);

void BaseTooltip::StopTweens() {
    Tweens::Get().Stop(*canvasGroup);
    Tweens::Get().Stop(GetTransform());
}

void BaseTooltip::Show() {
    IsShowing = true;
    OnShow.Raise(*this);  // the others of its group close
    Object().SetActive(true);
    StopTweens();
    IsHiding = false;
    GetTransform().SetLocalScale(0);
    ScaleTo(GetTransform(), 1, 0.4).With(EaseKind::OutBack).OnComplete({this, [this] { IsShowing = false; }}).Start();
    canvasGroup->SetAlpha(0);
    FadeTo(*canvasGroup, 1, 0.2).Start();
}

void BaseTooltip::OnHideClick() {
    IsHiding = true;
    StopTweens();
    IsShowing = false;
    ScaleTo(GetTransform(), 0, 0.4).With(EaseKind::InBack).OnComplete({this, [this] { IsHiding = false; }}).Start();
    FadeTo(*canvasGroup, 0, 0.2)
        .Wait(0.2)
        .OnComplete({this,
                     [this] {
                         Object().SetActive(false);
                         onHidden_.CallIfAlive();
                     }})
        .Start();
}

void BaseTooltip::StopAnimating() {
    StopTweens();
    GetTransform().SetLocalScale(1);
    canvasGroup->SetAlpha(1);
    IsShowing = IsHiding = false;
}

}  // namespace hearth
