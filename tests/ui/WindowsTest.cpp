/*
 * Checks how popups open, close and answer the back action, on a test interface whose engine is
 * run by hand. Each popup is built inactive with a panel inside it, and Show and Hide move that
 * panel. Requests made while a panel is moving are refused, so tests let time pass between steps
 * unless the refusal is the point. The last test looks at award popups, which have a fixed number
 * of cells.
 */
#include <gtest/gtest.h>

#include "../engine/ui/TestInterface.h"
#include "core/GameRegister.h"
#include "engine/content/Instantiate.h"
#include "engine/content/Templates.h"
#include "engine/ui/Text.h"
#include "hub/MainMenu.h"
#include "notices/PopupMessage.h"
#include "tests/engine/system/ScriptedDevice.h"
#include "ui/hud/AppMenu.h"
#include "ui/popups/AbstractAwardPopup.h"
#include "ui/popups/BackActionRegistry.h"
#include "ui/popups/BasePopup.h"
#include "ui/widgets/CommonRewardCell.h"

namespace hearth {
namespace {

// Opens up the protected parts of a popup: the panel can be set from outside, and every finished
// opening is counted.
struct TestPopup : BasePopup {
    void SetPanel(SceneObject& panel) { popupTransform_ = &panel.Rect(); }
    void OnShown() override { ++shown; }

    int shown = 0;
};

struct WindowsTest : testing::Test {
    TestInterface test{{540, 960}};
    BackActionRegistry& back = GameRegister::Get<BackActionRegistry>();

    // The panel's 600 by 800 reappears in the animation test as the distance it travels. With
    // hasPanel false the panel still exists, but the popup doesn't know of it.
    TestPopup& Popup(bool hasPanel = true) {
        SceneObject& window = test.Box("window", *test.canvas, {}, {1080, 1920});
        window.SetActive(false);
        SceneObject& panel = test.Box("panel", window, {}, {600, 800});
        return window.Add<TestPopup>([&](TestPopup& popup) {
            if (hasPanel) popup.SetPanel(panel);
        });
    }
    void Run(double seconds) { test.engine.RunFor(seconds, 0.05); }
};

TEST_F(WindowsTest, AWindowIsOnlyOpenedAndClosedAtRest) {
    TestPopup& popup = Popup();
    int hidden = 0;
    // The same counter goes to the one Hide that is accepted and to all the calls that must be
    // refused. A refused call may not keep its callback for later, so hidden ends at exactly 1.
    const Action countHidden = [&] { ++hidden; };
    popup.Hide(countHidden);
    Run(1);
    EXPECT_EQ(hidden, 0) << "a closed window has nothing to hide";

    Clock::Get().SetTimeScale(0);  // a window never waits for the game's time
    popup.Show();
    EXPECT_TRUE(popup.IsAnimating());
    // Both calls come while the window is still opening and must change nothing: it opens once, to
    // full size, and stays open.
    popup.Hide(countHidden);
    PopupAnimations::Show(popup, PopupAnimationKind::DownUpBounce, countHidden);
    Run(0.3);
    EXPECT_EQ(popup.shown, 1);
    EXPECT_TRUE(popup.IsActiveAndEnabled());
    EXPECT_EQ(popup.GetPopupTransform()->LocalScale(), (Vector3{1, 1, 1}));

    popup.Hide(countHidden);
    popup.Hide(countHidden);
    Run(0.2);
    EXPECT_TRUE(popup.IsActiveAndEnabled());
    Run(0.3);
    EXPECT_EQ(hidden, 1);
    EXPECT_FALSE(popup.Object().IsActive());
    EXPECT_FALSE(popup.IsAnimating());
}

TEST_F(WindowsTest, EachKindOfAnimationLeavesByTheWayItCame) {
    struct Case {
        PopupAnimationKind kind;
        Vector2 outside;
        double showSeconds, hideSeconds;
    };
    // Each panel starts and ends its own height or width away from the middle: 800 below, or 600
    // to a side.
    for (const Case& c : {Case{PopupAnimationKind::DownUpBounce, {0, -800}, 0.4, 0.25},
                          Case{PopupAnimationKind::DownUpLineBounce, {0, -800}, 0.4, 0.35},
                          Case{PopupAnimationKind::RightToLeftShift, {600, 0}, 0.6, 0.6},
                          Case{PopupAnimationKind::LeftToRightShift, {-600, 0}, 0.6, 0.6}}) {
        TestPopup& popup = Popup();
        const RectTransform& panel = *popup.GetPopupTransform();
        PopupAnimations::Show(popup, c.kind);
        EXPECT_EQ(panel.LocalPosition().Flat(), c.outside);
        // The end of each animation is bracketed by 0.06 seconds. One of 0.4 seconds must still
        // run at 0.34 and be over at 0.46.
        Run(c.showSeconds - 0.06);
        EXPECT_TRUE(popup.IsAnimating());
        Run(0.12);
        EXPECT_EQ(panel.LocalPosition().Flat(), Vector2());
        PopupAnimations::Hide(popup, c.kind);
        Run(c.hideSeconds - 0.06);
        EXPECT_TRUE(popup.IsActiveAndEnabled());
        Run(0.12);
        EXPECT_FALSE(popup.IsActiveAndEnabled());
        EXPECT_EQ(panel.LocalPosition().Flat(), c.outside);
    }
}

TEST_F(WindowsTest, AWindowWithoutPanelIsThereAndGoneAtOnce) {
    TestPopup& popup = Popup(false);
    // Without a panel there is nothing to animate, so OnShown isn't called, while the callback of
    // Hide runs before Hide returns.
    popup.Show();
    EXPECT_TRUE(popup.IsActiveAndEnabled());
    EXPECT_EQ(popup.shown, 0);
    int hidden = 0;
    popup.Hide([&] { ++hidden; });
    EXPECT_EQ(hidden, 1);
    EXPECT_FALSE(popup.IsActiveAndEnabled());
}

TEST_F(WindowsTest, BackClosesTheNewestWindowAndThenLeavesTheGameAtTheSecondPress) {
    const ScriptedDevice& device = ScriptedDevice::Use();
    GameRegister::Get<AppMenu>().Hud = &test.canvas->Add<MainMenu>();

    TestPopup &first = Popup(), &second = Popup();
    first.Show();
    second.Show();
    Run(0.5);
    // The half second lets a window finish closing, as one in motion refuses the next request.
    const auto press = [&] {
        back.RunBackAction();
        Run(0.5);
    };
    press();
    EXPECT_TRUE(first.IsActiveAndEnabled());
    EXPECT_FALSE(second.IsActiveAndEnabled());
    press();
    EXPECT_FALSE(first.IsActiveAndEnabled());
    EXPECT_TRUE(back.IsEmpty());
    // With no window left, the first press only begins the wait for a second. The next comes 2.5
    // seconds later, too late, and counts as a new first press; the one after it follows within
    // half a second and quits.
    press();
    Run(2);
    press();
    EXPECT_FALSE(device.hasQuit) << "the second press came too late";
    press();
    EXPECT_TRUE(device.hasQuit);
}

TEST(AwardPopupTest, ShowsAsManyAwardsAsItHasRoomFor) {
    struct TestAwards : AbstractAwardPopup {
        void OnBack() override {}
        void AddCell(SceneObject& cell) { rewardCells_.push_back(cell.Get<CommonRewardCell>()); }
        std::string Seen() const {
            std::string seen;
            for (const Ref<CommonRewardCell>& cell : rewardCells_)
                if (cell->IsActiveAndEnabled()) seen += cell->Label->GetText() + " ";
            return seen;
        }
    };
    TestInterface test;
    SceneObject& window = test.Box("window", *test.canvas, {}, {1080, 1920});
    window.SetActive(false);
    TestAwards& popup = window.Add<TestAwards>();
    // There are two cells for three awards, so the third award is left out. The later call with
    // one award has to hide the second cell, or "x6" would still be seen.
    for (int i = 0; i < 2; ++i) popup.AddCell(Instantiate(*Templates::Get().Find("common_reward_cell"), &window));
    popup.ShowRewards({{AssetKind::STARS, 5}, {AssetKind::CREDITS, 6}, {AssetKind::ENERGY, 7}});
    EXPECT_EQ(popup.Seen(), "x5 x6 ");
    popup.ShowRewards({{AssetKind::ENERGY, 7}});
    EXPECT_EQ(popup.Seen(), "x7 ");
}

}  // namespace
}  // namespace hearth
