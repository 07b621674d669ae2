#pragma once

#include <cstdint>
#include <functional>

#include "protocol/record/AwardRecords.h"
#include "ui/hud/CurrencyCounter.h"
#include "ui/hud/LevelPanel.h"

namespace hearth {

// The bar over the home and the board: level, energy, stars and credits. What the player gets flies there from wherever
// it was got. Each counter is also a button; where that leads says the main menu's layout.
//
// Each counter shows what the player has, less what is still on its way there. A screen that is about to get something
// and let it fly first suspends the counter, so that the gain isn't seen before it lands; the end of the flight lets
// the counter go on.
class TopMenu : public LevelPanel {
    BOOST_DESCRIBE_CLASS(TopMenu, (LevelPanel),
                         (currentEnergyText, infiniteEnergyText, restoreTimerText, boostedEnergyGlow, energyBtn,
                          energyIconTransform, spendEnergyInformer, stars, starsBtn, starsIcon, credits, creditsBtn,
                          creditsIcon),
                         (), ())

public:
    // The one of the game.
    static TopMenu& Get();

    static constexpr double TWEEN_DURATION = 1;  // of the movements that other screens play together with a flight

    Ref<Text> currentEnergyText, infiniteEnergyText, restoreTimerText, stars, credits;
    Ref<Button> energyBtn, starsBtn, creditsBtn;
    // Where pictures land. Not the buttons themselves: a landing ends what moves its target.
    Ref<RectTransform> energyIconTransform, starsIcon, creditsIcon;
    Ref<SceneObject> boostedEnergyGlow;  // while energy isn't used up
    Ref<RectTransform> spendEnergyInformer;

    // Once, when the board is set up.
    void Init();

    // The level is always shown anew.
    void UpdateAllParameters(bool withStars, bool withCredits, bool withEnergy);
    void SuspendUpdateStars() { starsCounter_.Hold(); }
    void SuspendUpdateCredits() { creditsCounter_.Hold(); }
    void SuspendUpdateEnergy() { energyCounter_.Hold(); }
    // The player has these already, but they are still to fly here.
    void Expect(const std::vector<GenericAwardStructure>& awards);
    void ResumeUpdateStars();
    void ResumeUpdateCredits();
    void ResumeUpdateEnergy();
    void ResumeAll();
    // The stars of a sale were taken back; those that are on their way bring nothing any more.
    void OnSaleUndone();

    // A tap on a counter: its button twitches, and then the action is called; until then no other button takes a tap.
    void Press(Button& button, Action then);
    // One energy falls out of the counter.
    void ShowSpendEnergyInformer(Action onDone);

    // Places are pixels of the screen.

    // Lets an amount fly to its counter. `onFinish` is called when all has landed; not for other kinds than credits,
    // stars, energy and experience.
    void DropCurrency(AssetKind kind, Vector3 start, int amount, Action onFinish = nullptr);
    // The same for a whole award, which may also be a help for a while.
    void DropAward(const GenericAwardStructure& award, Vector3 start, Action onFinish = nullptr);
    // The same to a target of the caller's own. `onIcon` gets each picture's share; `label`, if there is one, and
    // `punchTarget` twitch. No counter changes.
    void SeparateFlyCurrency(AssetKind kind, Vector3 start, std::function<Vector3()> targetPosition, int amount,
                             Ref<Transform> punchTarget, Ref<Text> label = nullptr,
                             Callback<void(int)> onIcon = nullptr, Action onFinish = nullptr);
    // One thing of the caller's own, along the same curve.
    static void FlyCurrency(SceneObject& moved, Vector3 start, Vector3 end, double duration, Action onArrive = nullptr);

    // What the player has, but neither sees nor has coming.
    void TweenStars(Vector2 start, Action onFinish = nullptr);
    void TweenCredits(Vector2 start, Action onFinish = nullptr);
    void TweenEnergy(Vector2 start, Action onFinish = nullptr);
    void TweenStarsFromCenter(Action onFinish = nullptr);
    void TweenCrystalsFromCenter(Action onFinish = nullptr);
    void TweenEnergyFromCenter(Action onFinish = nullptr);
    // To be called later: those that are asked for, one after the other. None when none is.
    Action GetTweensFromCenter(bool withCredits, bool withStars, bool withEnergy);

protected:
    void OnFirstActive() override;
    void OnFrame() override;

private:
    struct Place {
        CurrencyCounter& counter;
        Text& label;
        RectTransform& icon;
        int balance;
    };
    Place PlaceOf(AssetKind kind);
    void ShowCounter(AssetKind kind);
    void DropMissing(AssetKind kind, Vector2 start, Action onFinish);

    void OnEnergyCountdown(std::int64_t seconds);
    void UpdateEnergyPanel();

    int frameCounter_ = 30;  // since the last refresh
    CurrencyCounter starsCounter_, creditsCounter_, energyCounter_;
};

}  // namespace hearth
