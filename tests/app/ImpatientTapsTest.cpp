/*
 * Taps two places in quick succession, on the board and at home, and checks that at most one
 * window opens and that credits and stars stay as they were. HastyGame adds the fast fingers, the
 * list of open windows and the way home to a WholeGame. Each pair of taps starts from a free
 * screen, so each round ends with the return to it. The other test lets a scene begin just after
 * the first tap, and expects it to come to its end.
 */
#include <gtest/gtest.h>

#include "ReachableButtons.h"
#include "WayBack.h"
#include "WholeGame.h"
#include "engine/base/Text.h"
#include "quests/rules/QuestManager.h"
#include "tests/engine/system/TestFolder.h"
#include "tests/server/TestTables.h"
#include "ui/popups/IPopupWindow.h"

namespace hearth {
namespace {

struct HastyGame : WholeGame {
    using WholeGame::WholeGame;

    static std::filesystem::path RichNewcomers(const TestFolder& folder) {
        std::filesystem::path tables = CopyTables(folder.path / "tables");
        // The new digits go in front of those in the table, so a 0 there becomes 200: a stray tap
        // needs something to spend.
        ChangeTable(tables, "rules/newPlayer.json", R"("stars": )", R"("stars": 20)");
        return tables;
    }
    bool Start() {
        if (!WaitUntilPlaying() || !ReturnToBoard(*this)) return false;
        Run(5);
        // Whatever came up during the five seconds is cleared away here, so that the first pair
        // meets a free board.
        return ReturnToBoard(*this);
    }
    // The first finger stays down for one frame, so with 0.2 apart the second comes down about
    // 0.217 s after the first.
    void TapTwice(Vector2 first, Vector2 second, double apart) {
        QuickTap(first);
        engine.RunFor(apart, Frame);
        QuickTap(second);
    }
    void GoOnTapping(Vector2 place) {
        for (int taps = 0; taps < 4; ++taps) {
            engine.RunFor(0.3, Frame);
            QuickTap(place);
        }
    }
    std::string OpenWindows() const {
        std::string open;
        for (const Ref<IPopupWindow>& window : Hud::Get().Object().GetAllBelow<IPopupWindow>()) {
            const Component& main = window->GetMainWindow();
            // Each name brings one space in front, and the test counts windows by these spaces; a
            // name with a space in it would count twice.
            if (main.IsActiveAndEnabled()) open += " " + main.Object().Name();
        }
        return open;
    }
    bool ReturnToHome() {
        const ScreenStateQuery screen;
        // Half a second runs after each try, so the method gives up after some 50 seconds.
        for (int tries = 0; tries < 100; ++tries, Run(0.5)) {
            if (screen.IsHomeFree() && GameRegister::Get<BackActionRegistry>().IsEmpty()) return true;
            if (Windows::IsOpen("DialogBox"))
                Tap(*Scene::Get().Find("Next"));
            else
                Input::Get().PressKey(Key::Back);
        }
        return false;
    }

private:
    static constexpr double Frame = 1.0 / 60;

    void QuickTap(Vector2 place) {
        Input::Get().PressPointer(0, place);
        engine.RunFor(Frame, Frame);
        // No frame runs after the release: the caller sets the time until the next press.
        Input::Get().ReleasePointer(0, place);
    }
};

// Everything that opens a window, and soon after it whatever else is there: the second finger is on its way before the
// first window is seen.
TEST(ImpatientTaps, OpenOneWindowAndBuyNothing) {
    const TestFolder folder;
    const std::filesystem::path tables = HastyGame::RichNewcomers(folder);
    ChangeTable(tables, "rules/newPlayer.json", R"("level": 1)", R"("level": 8)");
    HastyGame game({.tables = tables});
    ASSERT_TRUE(game.Start());
    const PlayerProfile& player = GameRegister::Get<PlayerProfile>();
    for (const bool isHome : {false, true}) {
        const auto comeBack = [&] { return isHome ? game.ReturnToHome() : ReturnToBoard(game); };
        ASSERT_TRUE(comeBack());
        // Places are kept and not buttons, as the second tap must go where a button was, whatever
        // covers it by then.
        std::map<std::string, Vector2> buttons;
        for (const Ref<Button>& button : ReachableButtons())
            buttons[button->Object().Path()] = button->Object().Rect().Position().Flat();
        ASSERT_GT(buttons.size(), 8u);
        std::map<std::string, Vector2> others = buttons;
        // Nine more points serve as second taps only. With nine buttons, the fewest allowed, that
        // makes 9 x 18 x 2 = 324 pairs on each screen.
        for (const float x : {330, 540, 750})
            for (const float y : {690, 820, 950}) others[Format("{0} {1}", x, y)] = {x, y};
        for (const double apart : {0.0, 0.2}) {
            for (const auto& [first, place] : buttons) {
                for (const auto& [second, otherPlace] : others) {
                    SCOPED_TRACE(Format("{0}, and {1} s later {2}", first, apart, second));
                    const int credits = player.Credits(), stars = player.Stars();
                    game.TapTwice(place, otherPlace, apart);
                    if (first == second) game.GoOnTapping(place);
                    game.Run(1);
                    const std::string open = game.OpenWindows();
                    // The board is in the list, too, and is taken off while playing there:
                    // MergeMenu and one popup give 2 - 1 = 1. At home it counts like the others.
                    const bool isBoardSeen = open.find("MergeMenu") != open.npos;
                    EXPECT_LE(std::ranges::count(open, ' ') - (isBoardSeen && !isHome), 1) << open;
                    EXPECT_EQ(player.Credits(), credits);
                    EXPECT_EQ(player.Stars(), stars);
                    // The recorded places hold for the free screen only, so a failed return has to
                    // end the test.
                    ASSERT_TRUE(comeBack());
                }
            }
        }
    }
}

// The shop would hide the home, and with it the people who walk there: nobody could go on.
TEST(ImpatientTaps, TheShopHoldsNoSceneThatHasBegun) {
    const TestFolder folder;
    HastyGame game({.tables = HastyGame::RichNewcomers(folder)});
    ASSERT_TRUE(game.Start());
    const auto placeOf = [](const char* name) { return Scene::Get().Find(name)->Rect().Position().Flat(); };
    game.TapTwice(placeOf("Credits"), placeOf("MetaCell"), 0.05);
    game.Run(1);
    // This is a reference, so the checks below read the state of their own moment, before and
    // after the return.
    const Holds& scene = GameRegister::Get<QuestManager>().questAnimationRunning;
    EXPECT_TRUE(scene.Any());
    EXPECT_TRUE(game.ReturnToHome());
    EXPECT_FALSE(scene.Any());
    EXPECT_FALSE(ReachableButtons().empty());
}

}  // namespace
}  // namespace hearth
