/*
 * Plays the part of an ad provider's own screen for the local ad service. The service decides when
 * an ad opens and how long it lasts; this component picks a poster, and each frame copies the
 * remaining time and the banner's state into the scene. Clicks and closing are passed back to the
 * service.
 */
#include "services/screen/AdScreen.h"

#include <cmath>

#include "core/GameRegister.h"
#include "engine/content/ComponentType.h"
#include "engine/record/ImplementRecord.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/Sounds.h"
#include "engine/system/Localization.h"
#include "engine/system/outside/LocalAdMediation.h"
#include "engine/system/outside/OutsideServices.h"
#include "engine/ui/Term.h"
#include "engine/ui/Text.h"
#include "ui/popups/BackActionRegistry.h"

namespace hearth {

IMPLEMENT_RECORD(AdPoster)
HEARTHFOLD_COMPONENT(AdScreen);

void AdScreen::OnFirstActive() {
    if (auto* const ads = dynamic_cast<LocalAdMediation*>(OutsideServices::Get().ads.get()))
        ads->Opened.Add({this, [this](const LocalAdMediation::ShownAd&) { Open(); }});
    else
        Object().SetActive(false);
}

LocalAdMediation& AdScreen::Ads() const {
    return OutsideServices::Local<LocalAdMediation>();
}

void AdScreen::Open() {
    const LocalAdMediation::ShownAd& shown = *Ads().Shown();
    // Goes round the posters in order: with three of them the picks are 0, 1, 2, 0.
    const AdPoster& poster = posters_.at(next_++ % posters_.size());
    background_->SetColor(poster.color);
    goods_->SetSprite(poster.goods);
    portrait_->SetSprite(poster.portrait);
    title_->SetTerm(poster.title);
    text_->SetTerm(poster.text);
    const std::string reason = "AdFor." + shown.report.placement;
    // A placement without a translated reason shows an empty line instead of a bare key.
    placement_->SetText(Localization::Get().Has(reason) ? Localization::Get().Translate(reason) : "");
    promise_->Object().SetActive(shown.kind == AdKind::Rewarded);
    promise_->SetTerm("AdRewardAtTheEnd");
    ad_->SetActive(true);
    // The windows below must not hear the back key.
    GameRegister::Get<BackActionRegistry>().Register({this, &AdScreen::OnCloseClick});
}

void AdScreen::OnFrame() {
    const LocalAdMediation& ads = Ads();
    // Stands before the early return because the banner can show while no ad is open.
    if (banner_->IsActive() != ads.isBannerShown) banner_->SetActive(ads.isBannerShown);
    if (!ad_->IsActive()) return;
    const double left = ads.SecondsLeft();
    // Rounded up, so that 0.2 seconds left still reads 1, and the countdown goes only when the
    // time is really over.
    const int seconds = static_cast<int>(std::ceil(left));
    seconds_->SetText(std::to_string(seconds));
    ring_->SetFillShare(static_cast<float>(left / ads.secondsOfAnAd));
    countdown_->SetActive(seconds > 0);
    if (seconds == 0) promise_->SetTerm("AdRewardEarned");
}

void AdScreen::OnPosterClick() {
    Ads().Click();
}

void AdScreen::OnCloseClick() {
    Sounds::Get().Play("Click");
    // Has to name the same handler that Open() registered, or the back key would still lead here.
    GameRegister::Get<BackActionRegistry>().Unregister({this, &AdScreen::OnCloseClick});
    ad_->SetActive(false);
    // The service is told last, so that an ad it might open in reply isn't hidden again by the
    // line above.
    Ads().Close();
}

}  // namespace hearth
