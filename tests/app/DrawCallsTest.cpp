/*
 * Paints the game at home and at the board on screens of several sizes, and checks that no frame
 * needs more than a fixed number of pieces from the renderer. A first game creates the account,
 * which is then edited on disk to have every repair; a second game loads it and is measured.
 */
#include <gtest/gtest.h>

#include "WayBack.h"
#include "WholeGame.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Screen.h"
#include "server/core/AccountStore.h"
#include "tests/engine/system/TestFolder.h"

namespace hearth {
namespace {

// Whoever has repaired everything has the most pictures. The last of these screens is that of a fine phone.
struct DrawCalls : testing::TestWithParam<Vector2> {};

void RepairEverything() {
    // Outlives the first game, which must be closed before its account is edited on disk.
    int id = 0;
    {
        WholeGame first;
        ASSERT_TRUE(first.WaitUntilPlaying() && first.WaitUntilServerKnowsAll());
        id = GameRegister::Get<PlayerProfile>().Id();
    }
    server::AccountStore accounts(DataFolder() / "server" / "players");
    server::Account& account = *accounts.Find(id);
    for (int quest = 1001; quest <= 1020; ++quest) account.profile->completedQuestIds->insert(quest);
    account.history = {};  // so what the device has kept is older
    accounts.Save(account);
}

TEST_P(DrawCalls, AreFewAtHomeAndAtTheBoard) {
#if __has_feature(address_sanitizer)
    GTEST_SKIP() << "nothing stands in for the card there";
#endif
    constexpr int Most = 9;
    const TestFolder folder;
    RepairEverything();
    WholeGame game({.screen = GetParam(), .startsAt = 3600});
    Renderer renderer(static_cast<int>(GetParam().x), static_cast<int>(GetParam().y));
    // Paints one whole frame and answers how many pieces it took.
    const auto count = [&] {
        renderer.BeginFrame(Screen::Get().Size());
        Screen::Get().Paint(renderer);
        renderer.EndFrame();
        return renderer.PieceCount();
    };
    // Six frames, half a second apart; the worst one counts, as what is shown may change
    // meanwhile.
    const auto countForAWhile = [&] {
        int most = 0;
        for (int i = 0; i < 6; ++i) {
            game.Run(0.5);
            most = std::max(most, count());
        }
        return most;
    };
    count();  // the curtain; from then on it is known how fine pictures must be
    // On a screen 1080 wide this is 432, so two empty pictures of 432 by 432 take up room before
    // the game's own come.
    const int side = static_cast<int>(GetParam().x * 0.4f);  // what the next two repairs bring
    for (int i = 0; i < 2; ++i)
        renderer.Keep({side, side, std::vector<std::uint32_t>(static_cast<std::size_t>(side * side))});
    ASSERT_TRUE(game.WaitUntilPlaying());
    ASSERT_TRUE(ReturnToBoard(game)) << "a letter lies over it";
    MergeMenu::Get().Hide();
    game.Run(2);
    int home = countForAWhile();
    Input::Get().Scroll(Screen::Get().Size() * 0.5f, -20);
    home = std::max(home, countForAWhile());
    MergeMenu::Get().ShowMainBoard();
    game.Run(2);
    const int board = countForAWhile();
    // Puts the counts into the test report, even when they are within the limit.
    RecordProperty("home", home);
    RecordProperty("board", board);
    const char* const why = "the first texture may be full: see PixelsForEachOfScreen in Renderer.cpp";
    EXPECT_LE(home, Most) << why;
    EXPECT_LE(board, Most) << why;
}

INSTANTIATE_TEST_SUITE_P(, DrawCalls,
                         testing::Values(Vector2{1080, 1920}, Vector2{1080, 2400}, Vector2{1536, 2048},
                                         Vector2{1920, 1080}, Vector2{1440, 3200}));

}  // namespace
}  // namespace hearth
