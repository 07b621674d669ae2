/*
 * Lets random fingers loose on a whole game and checks that it stays in order. Toddler picks the
 * moves, mostly buttons that ReachableButtons finds, and remembers the latest ones for messages.
 * The test plays two rounds, a taught newcomer and an advanced player whose server misbehaves,
 * while a log listener gathers unexpected errors. After each round the game's profile must equal
 * the one that the server stored, and there must be a way back to the board.
 */
#include <gtest/gtest.h>

#include <array>
#include <deque>
#include <map>

#include "BoardPlayer.h"
#include "FingerWatch.h"
#include "ReachableButtons.h"
#include "WayBack.h"
#include "WhatIsThere.h"
#include "WholeGame.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/system/outside/LocalAdMediation.h"
#include "engine/system/outside/OutsideServices.h"
#include "engine/ui/Button.h"
#include "server/core/AccountStore.h"
#include "tests/engine/system/TestFolder.h"
#include "tests/server/TestTables.h"
#include "ui/popups/BackActionRegistry.h"

namespace hearth {
namespace {

// Somebody small has got hold of the phone, and knows what buttons are.
struct Toddler {
    Toddler(WholeGame& game, Random& chance) : game(game), chance(chance) {}

    Vector2 AnyPlace() { return {chance.Float(0, 1080), chance.Float(0, 1920)}; }

    void TapAButton() {
        const std::vector<Ref<Button>> buttons = ReachableButtons();
        if (buttons.empty()) return;
        // The one that was tapped least, of some.
        Ref<Button> button;
        // Draws four times, possibly the same button twice, and keeps the one with the lowest
        // count; a tie keeps the earlier draw. With counts 3, 1, 1, 2 the second is tapped. Counts
        // go by path, so buttons with the same path share one.
        for (int i = 0; i < 4; ++i) {
            const Ref<Button>& other =
                buttons[static_cast<std::size_t>(chance.Int(0, static_cast<int>(buttons.size())))];
            if (!button || taps[other->Object().Path()] < taps[button->Object().Path()]) button = other;
        }
        // Noted before the tap, so that an error raised during it already names this button.
        Note(button->Object().Path());
        ++taps[button->Object().Path()];
        game.Tap(*button);
    }
    void DoSomething() {
        // The upper bound is left out: of the values 0 to 19, one is the back key, one a tap, one
        // a drag, and the other 17 are buttons.
        const int what = chance.Int(0, 20);
        if (what < 3) Note(std::array{"the back key", "a tap anywhere", "a drag"}[static_cast<std::size_t>(what)]);
        if (what == 0) GameRegister::Get<BackActionRegistry>().RunBackAction();
        if (what == 1) game.Tap(AnyPlace());
        if (what == 2) game.Drag(AnyPlace(), AnyPlace());
        if (what > 2) TapAButton();
        // Mostly less than half a second, so that moves fall into running animations; one time in
        // five up to 5 seconds. Once in a hundred moves the phone is laid aside for five minutes.
        game.Run(chance.Int(0, 5) == 0 ? chance.Float(0, 5) : chance.Float(0, 0.5f));
        if (chance.Int(0, 100) == 0) game.Run(300);
    }
    void Note(const std::string& what) {
        recent.push_back(Format("{0:0.0}: {1}", Clock::Get().Time(), what));
        if (recent.size() > 12) recent.pop_front();
    }
    std::string Recently() const {
        std::string text;
        for (const std::string& what : recent) text += "\n  " + what;
        return text;
    }
    // A story is told, or a video shown; then there is something to tap again.
    bool CanGoOn() {
        // Waits up to a minute of game time, one second at a time, and stops as soon as a button
        // can be reached.
        for (int seconds = 0; seconds < 60 && ReachableButtons().empty(); ++seconds) game.Run(1);
        return !ReachableButtons().empty();
    }

    WholeGame& game;
    Random& chance;
    std::map<std::string, int> taps;
    std::deque<std::string> recent;
};

// HEARTHFOLD_TAPS=10000 for an evening.
TEST(RandomTaps, LeaveTheGameInOrder) {
    const char *const seed = std::getenv("HEARTHFOLD_SEED"), *const count = std::getenv("HEARTHFOLD_TAPS");
    // With the same seed the same moves are drawn again. Both rounds draw from one generator, so
    // the second depends on how much the first has used.
    Random chance(seed ? std::stoul(seed) : 1);
    for (const bool isNew : {true, false}) {
        SCOPED_TRACE(isNew ? "a newcomer, who is taught" : "an old hand with a bad connection");
        const bool isServerBad = !isNew;
        const TestFolder folder;
        const std::filesystem::path tables = CopyTables(folder.path / "tables");
        if (!isNew) ChangeTable(tables, "rules/newPlayer.json", R"("level": 1)", R"("level": 8)");
        // Puts 20 in front of the digits that are there already: a 0 would become 200.
        ChangeTable(tables, "rules/newPlayer.json", R"("stars": )", R"("stars": 20)");
        // Null until the player exists, because the listener is set up before the game in order to
        // hear its start as well.
        Toddler* toddler = nullptr;
        std::string errors;
        int lostAnswers = 0;
        const LogListener listener([&](const LogLine& line) {
            // Whatever is offered is sold, unless the connection is lost, or the answer that it is sold already.
            constexpr std::string_view refused = "=0= OnPurchaseResponse error: ";
            const bool isRefused =
                line.message.starts_with(refused) && !line.message.substr(refused.size()).starts_with("NET_");
            // The count is used up only by refused purchases, thanks to the order of the
            // conditions. After one lost answer, the first refusal is expected and takes the count
            // to 0, and a second one is an error.
            const bool isExpected = isServerBad && line.kind == LogKind::Error && (!isRefused || lostAnswers-- > 0);
            if (line.kind == LogKind::Message || line.kind == LogKind::Warning || isExpected) return;
            errors += line.message + ", after " + (toddler ? toddler->Recently() : "the start") + "\n";
        });
        WholeGame game({.tables = tables, .teaches = isNew});
        ASSERT_TRUE(game.WaitUntilPlaying());
        FingerWatch::Begin();
        Toddler player(game, chance);
        toddler = &player;
        for (int i = count ? std::stoi(count) : 250; i > 0; --i) {
            constexpr Fault::Kind faults[] = {Fault::Kind::Delay, Fault::Kind::Fail, Fault::Kind::Drop,
                                              Fault::Kind::LoseAnswer, Fault::Kind::Repeat};
            if (isServerBad && chance.Int(0, 20) == 0) {
                const Fault::Kind fault = faults[chance.Int(0, 5)];
                lostAnswers += fault == Fault::Kind::LoseAnswer;
                Engine::Part<WholeGame::OwnServer>().server->Plan({.kind = fault, .seconds = 1});
            }
            player.DoSomething();
            // The number runs backwards: with 250 moves, "after 250" is taken after the first and
            // "after 25" near the end.
            if (i % 25 == 0) game.TakePicture("after " + std::to_string(i));
            if (!player.CanGoOn()) {
                game.TakePicture("stuck");
                FAIL() << "nothing can be tapped any more, after" << player.Recently();
            }
        }
        EXPECT_EQ(errors, "");
        // The profiles can be compared only when nothing is still on its way to the server.
        ASSERT_TRUE(game.WaitUntilServerKnowsAll());
        const PlayerProfile& ours = GameRegister::Get<PlayerProfile>();
        PlayerProfile theirs;
        theirs.Apply(*server::AccountStore(folder.path / "server" / "players").Find(ours.Id())->profile, true);
        EXPECT_EQ(WhatIsThere(ours), WhatIsThere(theirs));

        // Whoever wants to play now can do so, as soon as there is energy.
        EXPECT_TRUE(ReturnToBoard(game)) << player.Recently();
        if (isNew) continue;  // who may still be taught something else
        BoardPlayer next(game);
        // Up to 200 moves until the first merge. Every 20th returns to the board in case a window
        // is in the way, and after every 50th an hour passes, in which energy can come back.
        for (int i = 0; i < 200 && next.Done().merges == 0; ++i) {
            next.Play();
            if (i % 20 == 19) ReturnToBoard(game);
            if (i % 50 == 49) game.Run(3600);
        }
        EXPECT_GT(next.Done().merges, 0) << next.Diary();
    }
}

}  // namespace
}  // namespace hearth
