#pragma once

#include "data/model/GridItem.h"
#include "engine/draw/Sprites.h"
#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

class Animator;
class CanvasGroup;
class Image;

// The picture of one item, with what the player should see of it at a glance: webbed, still in its carton, recharging,
// ready to give something, wanted by an order. It keeps no state of the game: it knows a place and draws whatever lies
// there.
//
// Cells are pooled and are no children of the slots. A slot keeps its cell over itself; while a copy of the cell flies
// there, the cell itself is hidden.
class ItemCell : public Component {
    BOOST_DESCRIBE_CLASS(ItemCell, (Component),
                         (Icon, IconFade, Web, UseEnergyIcon, Timer, MaxRank, CheckIcon, DailyQuestCheckIcon,
                          EnergyEffectContainer, RewardBoxEffectContainer, GlowEffectContainer, Animator, CanvasGroup,
                          defaultTimerSprite, globalTimerSprite),
                         (), ())

public:
    Ref<Image> Icon;
    Ref<Image> IconFade;  // the closed box under the one that opens
    Ref<Image> Web;
    Ref<Image> UseEnergyIcon;
    Ref<Image> Timer;  // its parent is the whole badge
    Ref<Image> MaxRank;
    Ref<SceneObject> CheckIcon, DailyQuestCheckIcon;
    Ref<SceneObject> EnergyEffectContainer, RewardBoxEffectContainer, GlowEffectContainer;
    Ref<hearth::Animator> Animator;  // of a generator that waits to be tapped
    Ref<hearth::CanvasGroup> CanvasGroup;
    Ref<Sprite> defaultTimerSprite, globalTimerSprite;  // the latter for the long recharge at the end of a list

    bool IsHidden = false;    // whatever lies there
    bool StopUpdate = false;  // keeps the picture that it has

    // Of the board, or of the inbox.
    void Init(int ix, bool isInbox);
    Shared<GridItem> Item() const;  // none when nothing lies there
    bool IsRewardBox() const;

    // Usually its own Item; copies are given one. The marks are only drawn when it is to be drawn in full.
    void UpdateView(const Shared<GridItem>& item, bool full);
    void UpdateItemView() { UpdateView(Item(), true); }
    void Hide(bool hidden);
    // Takes away all marks and glows, and shows the cell again if it was hidden.
    void ResetStatus();

    // Ends whatever moves the cell itself, and lets it stand as it should.
    void StopMoving();
    void PunchScale();
    void ShakePosition();
    void AnimateBoost();
    // The clock runs to its end and vanishes; shown first if there is none.
    void AnimateTimer();
    // Reminds of a generator that can be used.
    void AnimateGeneratorBounce();
    // A choice box has just been opened.
    void SwitchToOpened();
    // The light behind a box goes on here as it was there, without a jump.
    void CopyRewardBoxEffect(const ItemCell& source);
    bool HasRewardBoxEffect() const { return bool(rewardBoxGlow_); }

private:
    void DrawIcon(const GridItem& item);
    void DrawStatus(const GridItem& item);
    void DrawTimer(const GridItem& item, bool isRecharging, std::int64_t now);
    void DrawGlow(const GridItem& item, bool isUsable);
    void ShowRewardBoxEffect(bool isShown);
    bool CanBeUsed(const GridItem& item, bool isRecharging) const;

    int ix_ = -1;
    bool isInbox_ = false;
    bool isBusy_ = false;         // the player sees it move: no bounce
    bool isTimerEnding_ = false;  // the clock vanishes by itself
    Ref<Sprite> carton_;
    Ref<SceneObject> energyGlow_, boostGlow_, rewardBoxGlow_, timerRing_;
};

}  // namespace hearth
