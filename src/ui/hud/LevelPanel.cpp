/*
 * Shows the player's level and experience, and makes the gift shine and shake while a new level
 * can be taken. FlyExperience freezes the panel, sends pictures and starts GrowBar, which widens
 * the bar as they land and then unfreezes it. If a level was reached, ShowLevelReached plays first
 * and lets the shine begin. UpdateUserLevel, shineAllowed_ and LevelPanelIsAnimating carry this
 * state between the routines.
 */
#include "ui/hud/LevelPanel.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "core/Wait.h"
#include "data/model/PlayerProfile.h"
#include "data/resources/ResourceManager.h"
#include "engine/animation/Animator.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/TransformTweens.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/GraphicTweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/hud/CurrencyFlight.h"

namespace hearth {

namespace {

constexpr float BarWidth = 208;

// How many pictures an amount of experience has, less one.
int PicturesOf(int experience) {
    // Steps must stay in falling order, as the first match wins: 30 experience passes 71 and 41,
    // stops at 21 and gives 4, so five pictures fly.
    constexpr struct {
        int from, pictures;
    } steps[] = {{71, 6}, {41, 5}, {21, 4}, {11, 3}};
    for (const auto& step : steps)
        if (experience >= step.from) return step.pictures;
    return 2;
}

}  // namespace

// Of the way to the next level. At the highest one the bar stays full.
float LevelPanel::ExperienceShare() const {
    const PlayerProfile& profile = GameRegister::Get<PlayerProfile>();
    const Shared<const LevelExpResource> next = GameRegister::Get<ResourceManager>().GetLevel(profile.Level() + 1);
    if (!next) return 1;
    // At least 1 below the line avoids a division by zero, and experience beyond the need still
    // gives a full bar.
    return std::min(static_cast<float>(profile.Exp()) / static_cast<float>(std::max(next->experience, 1)), 1.0f);
}

void LevelPanel::UpdateUserLevelPanel() {
    const ResourceManager& resources = GameRegister::Get<ResourceManager>();
    // While experience flies, other refreshes end here, so the bar can't jump ahead of the
    // pictures.
    if (!UpdateUserLevel || !resources.IsLoaded()) return;
    const int level = GameRegister::Get<PlayerProfile>().Level();
    const float share = ExperienceShare();
    userLevel->SetText(std::to_string(level));
    RectTransform& bar = experienceProgressbar->Rect();
    bar.SetSizeDelta({share * BarWidth, bar.SizeDelta().y});
    // At the highest level the share is 1 as well, so the next level has to exist too.
    CanLevelUp = share >= 1 && resources.GetLevel(level + 1);
    UpdateLevelShine();
}

void LevelPanel::UpdateLevelShine() {
    if (!CanLevelUp || !shineAllowed_) {
        levelShine->Object().SetActive(false);
        shineRoutine_.Stop();
        // The level may rise before the gift has begun to shake.
        if (shineAllowed_) LevelPanelIsAnimating = false;
        return;
    }
    // Only a shine that is off fades in; repeated refreshes don't start it over.
    if (!levelShine->Object().IsSelfActive()) {
        Tweens::Get().Stop(*levelShine);
        levelShine->SetAlpha(0);
        levelShine->Object().SetActive(true);
        FadeTo(*levelShine, 1, 0.6).Start();
    }
    if (!shineRoutine_.IsRunning() && Object().IsActive())
        shineRoutine_ = CoroutineManager::Start(ShineWhileGiftWaits());
}

Routine LevelPanel::ShineWhileGiftWaits() {
    while (CanLevelUp && shineAllowed_) {
        giftAnimator->SetFlag("Shake", true);
        co_await Seconds(1);
        // A new flight may have begun during this second, and then the flag belongs to that
        // flight.
        if (shineAllowed_) LevelPanelIsAnimating = false;
        co_await Seconds(6);
    }
}

void LevelPanel::MoveLevelShine() {
    levelShineParent->SetParent(turnedOnEffects.Get());
    levelShineParent->Rect().SetAnchoredPosition({});
}

void LevelPanel::ReturnLevelShine() {
    levelShineParent->SetParent(levelShineContainer.Get());
    levelShineParent->Rect().SetAnchoredPosition({});
}

void LevelPanel::FlyExperience(Vector3 start, int amount, Action onFinish) {
    UpdateUserLevel = false;
    LevelPanelIsAnimating = true;
    shineAllowed_ = false;
    const int pictures = PicturesOf(amount);
    // The first picture leaves after 1 second and flies for half a second, which is what GrowBar
    // waits for at its start.
    CurrencyFlight::SendPictures(AssetKind::EXPERIENCE, start, pictures + 1, 1,
                                 [this] { return userLevel->GetTransform().Position(); });
    CoroutineManager::Start(GrowBar(pictures, std::move(onFinish)));
}

Routine LevelPanel::GrowBar(int pictures, Action onFinish) {
    co_await Seconds(1.5);  // the first one lands
    Sequence(*expGroup)
        .Then(FadeTo(*expGroup, 1, 0.15))
        .Together(WidthTo(experienceProgressbar->Rect(), ExperienceShare() * BarWidth, 0.1 * pictures))
        .Then(FadeTo(*expGroup, 0, 0.5).With(EaseKind::OutCirc))
        .Start();
    co_await Seconds(0.1 * (pictures + 1));

    // Has to precede the refresh, which would otherwise return at once. The shine is still
    // forbidden here, so the refresh finds out about the level without lighting it.
    UpdateUserLevel = true;
    UpdateUserLevelPanel();
    if (CanLevelUp) {
        CoroutineManager::Start(ShowLevelReached());
    } else {
        shineAllowed_ = true;
        LevelPanelIsAnimating = false;
    }
    // Doesn't wait for ShowLevelReached, which is still playing if a level was reached.
    onFinish.CallIfAlive();
}

Routine LevelPanel::ShowLevelReached() {
    giftAnimator->SetFlag("Jump", true);
    co_await Seconds(0.6);
    shineAllowed_ = true;
    // Now that the shine is allowed, this second refresh lights it and starts the shaking, which
    // clears LevelPanelIsAnimating a second later.
    UpdateUserLevelPanel();
    co_await Seconds(0.3);
    levelExploded->Object().SetActive(true);
    co_await Seconds(1.2);
    levelExploded->Object().SetActive(false);
}

}  // namespace hearth
