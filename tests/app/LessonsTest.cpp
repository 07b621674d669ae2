/*
 * Plays the tutorial through a Pupil, who follows the pointing finger step by step, and checks
 * which stages are learnt, in what order and in what light. The helpers read the running game:
 * DoneStages asks the tutorial's script, IsBackOnBoard tells when the first lessons are over, and
 * ExpectLightAndNoWordsOnIt is hung into the pupil as LooksAt. Most loops have an upper bound on
 * steps, so that a stuck lesson ends in a failed check and not in a hang. Some tests build several
 * games one after the other and expect the progress of the earlier one in the next.
 */
#include <gtest/gtest.h>

#include "Pupil.h"
#include "WayBack.h"
#include "board/screen/tasks/TaskCell.h"
#include "board/screen/tasks/TasksPanel.h"
#include "data/model/PlayerProfile.h"
#include "engine/base/Text.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Scene.h"
#include "engine/system/Preferences.h"
#include "engine/ui/Input.h"
#include "engine/ui/Text.h"
#include "quests/rules/QuestManager.h"
#include "story/tutorial/screen/commands/QuestCommands.h"
#include "story/tutorial/screen/view/TutorialHelpBox.h"
#include "story/tutorial/screen/view/TutorialView.h"
#include "tests/engine/system/TestFolder.h"
#include "tests/server/TestTables.h"
#include "ui/curtain/IntroScreenLock.h"
#include "ui/hud/Hud.h"
#include "ui/hud/HudVisibility.h"
#include "ui/hud/ScreenStateQuery.h"
#include "ui/widgets/InvertMask.h"

namespace hearth {
namespace {

// Reads the script of the tutorial now running, so a game must be up; a result kept from one game
// can be compared with the next.
std::set<int> DoneStages() {
    std::set<int> done;
    for (const TutorialStage& stage : Windows::Find<Tutorial>()->Script()->Stages())
        if (stage.Completed) done.insert(stage.id);
    return done;
}

bool IsBackOnBoard() {
    // Both are needed: the quest may be completed while something still lies over the board or the
    // home is shown.
    return GameRegister::Get<QuestManager>().IsCompleted(1001) && ScreenStateQuery().IsBoardFree(BoardScope::Main);
}

// What comes before the gifts, which appear when they will.
std::vector<int> FirstLessons(const std::vector<int>& learnt) {
    std::vector<int> first;
    // The test looks into the list that is just being filled, so the first of equal stages stays
    // and the order is kept: 1110, 1120, 1110, 1310 becomes 1110, 1120.
    std::ranges::copy_if(learnt, std::back_inserter(first),
                         [&](int stage) { return stage < 1300 && std::ranges::count(first, stage) == 0; });
    return first;
}

// What the player shall touch stands in the light, with what it brings.
void ExpectLightAndNoWordsOnIt(int stage) {
    SCOPED_TRACE(stage);
    const TutorialView& view = *Windows::Find<Tutorial>()->tutorialView;
    const Box words = HudVisibility::GetWorldRect(*view.helpBox->cloud);
    const auto isLit = [&](const RectTransform& thing) {
        // Only the middle is asked for, so a thing counts as lit even if its edges reach into the
        // shade.
        const Vector2 middle = HudVisibility::GetWorldRect(thing).Center();
        return !view.invertMask->shadedPart->IsHit(middle);
    };
    for (const auto& hole : {view.invertMask->transparentPart, view.invertMask->otherPart}) {
        // A narrow overlap is allowed: words that cover 300 by 4 of a hole pass, 20 by 5 fail.
        const Vector2 covered = HudVisibility::GetWorldRect(*hole).Shared(words).size;
        EXPECT_LT(std::min(covered.x, covered.y), 5);
    }
    // In these stages more matters than the hole itself: the stars of the first order, the rewards
    // in the quest box, and the tips of the markers, which the words must leave free.
    if (stage == 1150)
        EXPECT_TRUE(isLit(MergeMenu::Get().TasksPanel->taskCells[0]->rewardStars->Rect()));
    else if (stage == 1220)
        EXPECT_TRUE(isLit(Scene::Get().Find("QuestBox")->Find("Panel/Rewards")->Rect()));
    else if (stage == 1230)
        for (const Vector2 tip : GetMarkerTips()) EXPECT_FALSE(words.Contains(tip));
}

// On a long phone and on a tablet.
TEST(Lessons, LeadFromTheFirstMergeThroughTheFirstRepairBackToTheBoard) {
    for (const auto& [screen, language] :
         {std::pair{Vector2{1080, 2400}, "English"}, {Vector2{1536, 2048}, "Russian"}}) {
        SCOPED_TRACE(language);
        const TestFolder folder;
        WholeGame game({.screen = WholeGame::ScreenOfFilms(screen), .teaches = true});
        Preferences::Get().SetText("Language", language);
        game.BeginStrip(std::string("lessons-") + language);
        ASSERT_TRUE(game.WaitUntilPlaying());
        Pupil pupil(game);
        pupil.LooksAt = ExpectLightAndNoWordsOnIt;
        for (int i = 0; i < 150 && !IsBackOnBoard(); ++i) pupil.FollowFinger();
        EXPECT_TRUE(IsBackOnBoard());
        // The whole list is compared, so a lesson that is missing, added or out of order fails.
        // FirstLessons has already taken out repeats and the stages from 1300 on.
        EXPECT_EQ(FirstLessons(pupil.Learnt()),
                  (std::vector{1110, 1120, 1130, 1140, 1150, 1160, 1170, 1180, 1210, 1220, 1230}));
    }
}

TEST(Lessons, FollowAWindowThatIsMaximisedAndBackBeforeEachStep) {
    const TestFolder folder;
    WholeGame game({.teaches = true});
    ASSERT_TRUE(game.WaitUntilPlaying());
    Pupil pupil(game);
    pupil.LooksAt = ExpectLightAndNoWordsOnIt;
    for (int i = 0; i < 150 && !IsBackOnBoard(); ++i) {
        // The size changes before each step: the wide window for even i, beginning with the first,
        // and the canvas for odd i. The finger must therefore be found anew in each layout.
        Screen::Get().SetSize(Screen::SizeFor(i % 2 ? Screen::Canvas : Vector2{1920, 1080}));
        pupil.FollowFinger();
    }
    EXPECT_TRUE(IsBackOnBoard());
}

TEST(Lessons, BeginWhenTheCurtainIsGone) {
    const TestFolder folder;
    WholeGame game({.teaches = true});
    const auto isTaught = [] {
        // The tutorial may not be there yet while the game starts, hence the check for null.
        const auto lessons = Windows::Find<Tutorial>();
        return lessons && lessons->tutorialView->helpBox->IsActiveAndEnabled();
    };
    // The test doesn't wait for play to begin, but looks every 0.1 s for up to 20 s. It thus stops
    // close to the moment the first words appear, when a curtain still up would be noticed.
    for (int i = 0; i < 200 && !isTaught(); ++i) game.Run(0.1);
    EXPECT_TRUE(isTaught());
    EXPECT_FALSE(GameRegister::Get<IntroScreenLock>().IsSeen());
}

// Nothing is taught twice, and nothing left out.
TEST(Lessons, GoOnWhereTheyWereWhenTheGameEndsAfterEach) {
    // The folder outlives all the games of the loop, whose progress is expected to carry over.
    const TestFolder folder;
    std::vector<int> learnt;
    std::set<int> done;
    bool isOver = false;
    for (int start = 0; start < 15 && !isOver; ++start) {
        WholeGame game({.startsAt = start * 120.0, .teaches = true});
        ASSERT_TRUE(game.WaitUntilPlaying());
        // At the first start both sets are empty; later this fails if a stage was lost or gained
        // between two games.
        EXPECT_EQ(DoneStages(), done);
        Pupil pupil(game);
        // Each game ends as soon as one more stage is done, or when the player is back on the
        // board. That is asked after each step, in the loop's header.
        for (int i = 0; i < 200 && DoneStages() == done && !isOver; ++i, isOver = IsBackOnBoard()) pupil.FollowFinger();
        done = DoneStages();
        // The list is copied before the pupil goes with its game. Both ends come from separate
        // calls, which works only as long as Learnt returns a reference to one list.
        learnt.insert(learnt.end(), pupil.Learnt().begin(), pupil.Learnt().end());
    }
    EXPECT_TRUE(isOver);
    EXPECT_EQ(FirstLessons(learnt), (std::vector{1110, 1120, 1130, 1140, 1150, 1160, 1170, 1180, 1210, 1220, 1230}));
}

TEST(Lessons, LeadHomeAlsoAfterANightAtTheBoard) {
    // As a constexpr, it can be used in isTaught, which captures nothing.
    constexpr int WayHome = 1210;
    const TestFolder folder;
    WholeGame game({.teaches = true});
    ASSERT_TRUE(game.WaitUntilPlaying());
    Pupil pupil(game);
    const auto isTaught = [] {
        // There may be no current stage, so the pointer is checked before its id.
        const TutorialStage* const stage = Windows::Find<Tutorial>()->CurrentStage();
        return stage && stage->id == WayHome;
    };
    for (int i = 0; i < 150 && !isTaught(); ++i) pupil.FollowFinger();
    game.Run(2);
    // The game began at 0, so this is ten hours later on its clock, and the same lesson must still
    // be waiting.
    game.SleepUntil(10 * 3600);
    game.Tap({540, 5});
    EXPECT_TRUE(ReturnToBoard(game)) << "a letter may lie over it";
    game.Run(2);
    EXPECT_TRUE(isTaught());
    for (int i = 0; i < 20 && !DoneStages().contains(WayHome); ++i) pupil.FollowFinger();
    game.Run(2);
    EXPECT_FALSE(Windows::IsOpen<MergeMenu>());
}

// The second game begins at home, where the first lessons say nothing.
TEST(Lessons, LeadThoseBackToTheBoardWhoLeftItAtOnce) {
    const TestFolder folder;
    const auto isHandSeen = [] { return Scene::Get().Find("CallingHand") != nullptr; };
    for (int start = 0; start < 2; ++start) {
        WholeGame game({.startsAt = start * 60.0, .teaches = true});
        ASSERT_TRUE(game.WaitUntilPlaying());
        game.Run(3);
        EXPECT_EQ(isHandSeen(), start == 1);
        game.TakePicture("start" + std::to_string(start));
        // The first game ends here after three seconds of play, with no lesson followed: this is
        // the player who left at once.
        if (start == 0) continue;
        game.Tap(Scene::Get().Find("CallingHand")->GetTransform().Position().Flat());
        game.Run(2);
        EXPECT_TRUE(ScreenStateQuery().IsBoardFree(BoardScope::Main));
        EXPECT_FALSE(isHandSeen());
    }
}

TEST(Lessons, AreSkippedByThoseWhoKnowAndMeanIt) {
    const TestFolder folder;
    const auto isSkipped = [](const TutorialStage& stage) { return stage.Skipped; };
    const auto countSkipped = [&] {
        return std::ranges::count_if(Windows::Find<Tutorial>()->Script()->Stages(), isSkipped);
    };
    {
        // The block ends this game before the next is built, so the five skipped stages found
        // there must have been kept.
        WholeGame game({.teaches = true});
        ASSERT_TRUE(game.WaitUntilPlaying());
        game.Run(1);
        // Cancel comes first, as it must leave everything as it was: still 0 skipped, and Skip
        // there to be tapped again for Accept.
        for (const auto& [answer, skipped] : {std::pair{"Cancel", 0}, {"Accept", 5}}) {
            for (const char* const button : {"Skip", answer}) {
                game.Tap(*Scene::Get().Find(button));
                game.Run(1);
            }
            EXPECT_EQ(countSkipped(), skipped);
        }
    }
    WholeGame game({.startsAt = 60, .teaches = true});
    ASSERT_TRUE(game.WaitUntilPlaying());
    EXPECT_EQ(countSkipped(), 5);
}

// Whoever plays their own way for a while, with whatever lies under the finger, can still learn all of it afterwards.
TEST(Lessons, WaitForThoseWhoGoTheirOwnWay) {
    for (const int seed : {1, 2, 3}) {
        SCOPED_TRACE(seed);
        const TestFolder folder;
        WholeGame game({.teaches = true});
        ASSERT_TRUE(game.WaitUntilPlaying());
        // Seeded only once the game is up, so that whatever the start drew doesn't shift the walk.
        Random::Get().Seed(static_cast<std::uint64_t>(seed));
        Pupil pupil(game);
        const auto anywhere = [] { return Vector2(Random::Get().Float(20, 1060), Random::Get().Float(20, 1900)); };
        for (int i = 0; i < 120; ++i) {
            // The default takes all numbers from 3 up, so taps come more often than a drag, the
            // Back key or a step of the lesson.
            switch (Random::Get().Int(0, 5)) {
                case 0:
                    game.Drag(anywhere(), anywhere());
                    break;
                case 1:
                    Input::Get().PressKey(Key::Back);
                    break;
                case 2:
                    pupil.FollowFinger();
                    break;
                default:
                    game.Tap(anywhere());
            }
            game.Run(0.3);
        }
        game.TakePicture("own" + std::to_string(seed));
        for (int i = 0; i < 200 && !IsBackOnBoard(); ++i) pupil.FollowFinger();
        EXPECT_TRUE(IsBackOnBoard());
        game.TakePicture("way" + std::to_string(seed));
    }
}

// Only this lies on the board, in its middle row, and in the inbox.
std::filesystem::path MakeTables(const std::filesystem::path& folder, const std::string& items,
                                 const std::string& inbox, int energy) {
    CopyTables(folder);
    std::string board;
    for (int row = 0; row < 9; ++row) {
        // Missing cells are filled up with empty names, and names after the seventh are cut off:
        // TOOLS_1 alone becomes one tool and six empty cells. The names are views into items,
        // which lives until the board's text is built.
        std::vector<std::string_view> cells = Split(items, ' ');
        cells.resize(7);
        if (row != 4) std::ranges::fill(cells, "");
        // The first cell of a row also closes the row before it, except in row 0. The last row
        // thus stays open, and its bracket is added where the board goes into the template.
        for (int column = 0; column < 7; ++column)
            board += Format(column == 0 ? "{0}[\"{1}\"" : ", \"{1}\"", row == 0 ? "" : "], ",
                            cells[static_cast<std::size_t>(column)]);
    }
    ReplaceFile(folder / "rules/newPlayer.json",
                Replace(Replace(Replace(R"({"level": 1, "energy": E, "stars": 0, "credits": 50, "inventorySlots": 5,
                                            "inbox": "I", "wipesPerDay": 3, "board": [B]]})",
                                        "B]", board + "]"),
                                "\"I\"", "\"" + inbox + "\""),
                        ": E", ": " + std::to_string(energy)));
    return folder;
}

// These come when there is something to teach them with.
TEST(Lessons, TeachWhatComesLater) {
    struct Case {
        int stage;
        const char *items, *inbox;
        int energy = 50;
    };
    // The first entry names its type, from which that of the list is deduced. Only the last sets
    // the energy, to 0; the others keep 50.
    for (const Case& each : {Case{1310, "TOOLS_1", "COINS_1"},
                             {1410, "TOOLS_1", ""},
                             {1510, "TOOL_BOX_3 TOOLS_1 TOOL_BOX_3", ""},
                             {1610, "TIER_UP_BOOSTER_1 TOOLS_1 TOOL_BOX_3", ""},
                             {1710, "CHEST_1", ""},
                             {1810, "TOOL_BOX_3", "", 0}}) {
        SCOPED_TRACE(each.stage);
        const TestFolder folder;
        WholeGame game(
            {.tables = MakeTables(folder.path / "tables", each.items, each.inbox, each.energy), .teaches = true});
        ASSERT_TRUE(game.WaitUntilPlaying());
        // Here the board alone isn't what brings the lesson: the experience is added by hand, and
        // the Hud is told to update.
        if (each.stage == 1410) {
            GameRegister::Get<PlayerProfile>().AddExp(200);
            Hud::Get().UpdateAllParameters(true, true, true);
        }
        Pupil pupil(game);
        for (int i = 0; i < 30 && !DoneStages().contains(each.stage); ++i) pupil.FollowFinger();
        EXPECT_TRUE(DoneStages().contains(each.stage));
        game.TakePicture("later" + std::to_string(each.stage));
    }
}

}  // namespace
}  // namespace hearth
