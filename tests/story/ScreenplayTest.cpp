/*
 * Tests screenplays from the text that designers write to the scenes they become. The first part
 * checks how flags, numbers and groups for several people are cut out of a text, and what is
 * complained of. The second part registers rows of acts, plays them in a lived-in home and
 * compares the story that the start and finish events have told. Acts take simulated time, so a
 * test runs the stage and looks at moments before and after an act should be over.
 */
#include "engine/base/Text.h"
#include "story/screenplay/ActParams.h"
#include "story/screenplay/ActText.h"
#include "story/screenplay/IScreenplayContext.h"
#include "story/screenplay/ScreenplayCharactersController.h"
#include "story/screenplay/ScreenplayManager.h"
#include "tests/location/people/LivedInHome.h"
#include "ui/helpers/CameraFocus.h"

namespace hearth {
namespace {

// --- What designers write ---

TEST(ActText, AFlagsValueEndsWhereTheNextOneBegins) {
    // A value ends at a minus that a letter or an underscore follows, and spaces and line breaks
    // at its ends are dropped. A minus before a digit belongs to the value, so "Garden-7" stays
    // whole and "Garden-Gate" is cut to "Garden". If a flag is there twice, the first one counts.
    struct {
        const char *text, *flag, *value;  // none: it isn't there
    } const cases[] = {
        {"-p GardenGate -a Run", "-p", "GardenGate"},
        {"-p GardenGate -a Run", "-a", "Run"},
        {"-p GardenGate -a Run", "-q", nullptr},
        {"-track", "-track", ""},
        {"-track-p Porch", "-track", ""},
        {"-points A, B", "-p", "oints A, B"},  // a short flag is found in a longer one
        {"-look -1.5, 2", "-look", "-1.5, 2"},
        {"-p Garden-Gate", "-p", "Garden"},
        {"-p Garden-_", "-p", "Garden"},
        {"-p Garden-7", "-p", "Garden-7"},
        {"-p Porch\n-a Run", "-p", "Porch"},
        {"-p A -p B", "-p", "A"},
    };
    for (const auto& [text, flag, value] : cases) {
        SCOPED_TRACE(std::string(text) + " " + flag);
        // GetString gives an empty text both for a flag without a value and for no flag at all.
        // Only HasFlag tells them apart.
        EXPECT_EQ(ActText::HasFlag(text, flag), value != nullptr);
        EXPECT_EQ(ActText::GetString(text, flag), value ? value : "");
    }
    EXPECT_EQ(ActText::TryGetInt("-q -7", "-q"), -7);
    EXPECT_EQ(ActText::GetAbsInt("-zoom -3", "-zoom", 0), 3);
    // The smallest int has no positive counterpart, so the default 5 is given. A number that can't
    // be read, like "soon" below, gives the default too.
    EXPECT_EQ(ActText::GetAbsInt("-zoom -2147483648", "-zoom", 5), 5);
    EXPECT_EQ(ActText::GetAbsFloat("-delay -2", "-delay", 0), 2);
    EXPECT_EQ(ActText::GetAbsFloat("-delay soon", "-delay", 1), 1);
    // One number is x and the rest stays 0. A second one is z and not y, so "1,2" means (1, 0, 2),
    // and a third one is an error.
    EXPECT_EQ(ActText::GetLook("-look 1", "-look"), Vector3(1, 0, 0));
    EXPECT_THROW(ActText::GetLook("-look 1 2 3", "-look"), FormatError);
}

// Collects the log messages heard while it lives, so a test can check what was complained of and
// also that nothing was.
struct Complaints {
    LogListener listener{[this](const LogLine& line) { all.push_back(line.message); }};
    std::vector<std::string> all;
};

TEST(ActText, KindsAndFlagsMayBeNumbers) {
    EXPECT_EQ(ScreenplayActResource({1, 1, "103", "", "1", ""}).actType, ActType::Delay);
    // Spaces inside a name, the order and a comma at the end make no difference.
    EXPECT_EQ(ScreenplayAct::ParseFlags("256, No Rotate, "), ScreenplayAct::ParseFlags("NoRotate,256"));
    EXPECT_EQ(ScreenplayAct::ParseFlags("256, No Rotate, 3").size(), 2u);
}

TEST(ActParams, EachOfThePeopleHasAGroup) {
    TestEngine engine;
    QuestConfigRecord locked, first;
    // Quest 1000 has the lower id but is locked, so the default for a spawn must be 1001.
    locked.id = 1000, first.id = 1001, first.unlockedByDefault = true;
    GameRegister::Get<ResourceManager>().RegisterQuests({locked, first});
    const auto row = [](std::string params) { return ScreenplayActResource({10, 2, "CharPrepare", "", params, ""}); };
    const std::vector<CharacterId> two{CharacterId::Katy, CharacterId::Emmy};
    Complaints heard;

    // The semicolon divides the text into one group for each person, in the order of the list.
    // Katy's group is empty and gets the defaults: the first unlocked quest, no point and no
    // tracking. All the flags belong to Emmy.
    const auto placements = ActParams::ParseCharacterPlacements(row(";-q 5 -p GardenGate -look 1,2 -track"), two);
    ASSERT_EQ(placements.size(), 2u);
    EXPECT_EQ(placements[0].QuestIdForSpawn, 1001);
    EXPECT_FALSE(placements[0].HasPoint || placements[0].Track);
    EXPECT_EQ(placements[1].QuestIdForSpawn, 5);
    EXPECT_EQ(placements[1].PointName, "GardenGate");
    EXPECT_TRUE(placements[1].HasPoint && placements[1].Track);
    EXPECT_EQ(placements[1].LookToward, Vector3(1, 0, 2));

    // Actions are divided by commas instead, and a delay belongs only to the action it stands
    // behind: Cheer begins at once and Wave after 1.5 s.
    const auto actions = ActParams::ParseCharacterActions(row("Cheer, Wave -delay 1.5"), two);
    ASSERT_EQ(actions.size(), 2u);
    EXPECT_EQ(actions[0].ActionName + std::to_string(actions[0].Delay), "Cheer0.000000");
    EXPECT_EQ(actions[1].ActionName + std::to_string(actions[1].Delay), "Wave1.500000");
    EXPECT_TRUE(heard.all.empty());

    // One group for two people gives no moves at all instead of moves for the first one only. This
    // and the next call each add one complaint, which names the screenplay, the act's place and
    // its type.
    EXPECT_TRUE(ActParams::ParseCharacterMoves(row("-points A B"), two).empty());
    EXPECT_FALSE(ActParams::ParseItemPlacement(row("-item Sofa"))) << "nobody else is meant";
    ASSERT_EQ(heard.all.size(), 2u);
    EXPECT_TRUE(heard.all[0].starts_with("Validate 10 2 CharPrepare: The number of character")) << heard.all[0];
}

// --- Playing ---

// Acts that no home is needed for; the last one tells that it was reached.
struct Stage : LivedInHome {
    Stage() {
        // The home has to be alive before its camera is handed on and the manager gets it, and the
        // listeners are there before any test can start a screenplay.
        BringToLife();
        GameRegister::Get<CameraFocus>().SetCamera(home->SceneCamera());
        screenplays.Init(host, home);
        screenplays.ScreenplayStarted.Add([this](const Screenplay& played, const auto&) { Tell("begins", played.Id); });
        // Whether it was played whole decides between "ends" and "is cut short", so the story
        // shows how each one finished.
        screenplays.ScreenplayFinished.Add([this](const Screenplay& played, const auto&, bool isWhole) {
            Tell(isWhole ? "ends" : "is cut short", played.Id);
        });
    }
    void Tell(const std::string& what, int id) { story += std::to_string(id) + " " + what + ", "; }
    struct Act {
        std::string type, params, flags = "";
    };
    // Rows are added to those written before and all are registered again, and the acts are
    // numbered from 1. A test that needs an act for a certain person puts its rows into written
    // itself and then writes a small screenplay, which registers both.
    void Write(int id, std::vector<Act> acts) {
        std::vector<ScreenplayActRecord>& rows = written;
        for (int i = 0; i < static_cast<int>(acts.size()); ++i)
            rows.push_back({id, i + 1, acts[i].type, "", acts[i].params, acts[i].flags});
        GameRegister::Get<ResourceManager>().RegisterScreenplayActs(rows);
    }
    std::string TakeStory() { return std::exchange(story, ""); }

    Component& host = Scene::Get().Make("Host").Add<Image>();
    ScreenplayManager& screenplays = GameRegister::Get<ScreenplayManager>();
    std::vector<ScreenplayActRecord> written;
    std::string story;
};

TEST(Screenplays, OneIsPlayedAtATime) {
    Stage stage;
    stage.Write(1, {{"Delay", "2"}, {"Sound", "Click"}});
    stage.Write(2, {{"delay", "1"}});
    stage.Write(3, {{"Sound", "Click"}});
    ScreenplayManager& screenplays = stage.screenplays;
    int called = 0;
    EXPECT_FALSE(screenplays.Run(9, nullptr));

    EXPECT_TRUE(screenplays.Run(1, nullptr, [&] { ++called; }));
    stage.Run(1);
    EXPECT_FALSE(screenplays.Get(1)->IsPlayed);
    // The first one is cut off after 1 of its 2 s. Its own callback isn't called, which is why the
    // count below is 10 and not 11.
    EXPECT_TRUE(screenplays.Run(2, nullptr, [&] { called += 10; }));
    EXPECT_EQ(stage.TakeStory(), "1 begins, 1 is cut short, 2 begins, ");
    stage.Write(4, {{"Delay", "1"}});  // a new configuration takes nothing away
    stage.Run(2);
    EXPECT_EQ(stage.TakeStory(), "2 ends, ");
    EXPECT_EQ(called, 10);
    EXPECT_FALSE(screenplays.CurrentScreenplay());

    // Without a wait it is over inside the call.
    EXPECT_TRUE(screenplays.Run(3, nullptr));
    EXPECT_EQ(stage.TakeStory(), "3 begins, 3 ends, ");
    EXPECT_TRUE(screenplays.CurrentScreenplay()->IsPlayed);
    // Two quests may share one: the second time it isn't played yet.
    screenplays.Run(1, nullptr);
    stage.Run(3);
    EXPECT_TRUE(screenplays.Get(1)->IsPlayed);
    screenplays.Run(1, nullptr);
    EXPECT_FALSE(screenplays.Get(1)->IsPlayed);
}

TEST(Screenplays, AnActThatNobodyWaitsForGoesOnBesideTheOthers) {
    Stage stage;
    // The acts that are waited for take 2 + 1 = 3 s. It isn't over at 2.8 s and is at 3.2 s, while
    // the first delay would still have 1.8 s to go.
    stage.Write(1, {{"Delay", "5", "FireAndForget"}, {"Delay", "2"}, {"Delay", "1"}});
    stage.screenplays.Run(1, nullptr);
    stage.Run(2.8);
    EXPECT_FALSE(stage.screenplays.Get(1)->IsPlayed);
    stage.Run(0.4);
    EXPECT_TRUE(stage.screenplays.Get(1)->IsPlayed);
}

TEST(Screenplays, WhoHasNoPartIsAwayUntilAllIsOver) {
    Stage stage;
    stage.Write(1, {{"Delay", "1"}});
    EXPECT_EQ(stage.Present(), "Grandpa Corgi Parrot ");
    // After 3 s all have faded out and the scene of 1 s is over, yet they stay away until Restore
    // is called. After 0.05 s they are still on their way out and have to turn round.
    for (const double seconds : {3.0, 0.05}) {  // they come back also from half-way out
        stage.screenplays.Run(1, nullptr);
        // Taken while the scene is playing, since the longer run outlasts it and the manager then
        // has no current one.
        const auto context = stage.screenplays.CurrentContext();
        stage.Run(seconds);
        if (seconds > 1) EXPECT_EQ(stage.Present(), "");
        context->CharactersController().Restore(*context);
        stage.Run(1);
        EXPECT_EQ(stage.Present(), "Grandpa Corgi Parrot ");
        EXPECT_EQ(stage.AlphaOf(CharacterId::Grandpa), 1);
    }
}

TEST(Screenplays, WhoIsLeavingIsNotBroughtBack) {
    Stage stage;
    stage.Write(1, {{"Delay", "1"}});
    CharacterBehaviour& grandpa = stage.Get(CharacterId::Grandpa);
    // He sets off for the gate before the scene begins, so his absence isn't the scene's doing and
    // Restore must leave him away.
    grandpa.PerformCharacterHide({.PointName = "GardenGate"});
    stage.Run(0.5);
    stage.screenplays.Run(1, nullptr);
    const auto context = stage.screenplays.CurrentContext();
    stage.Run(3);
    context->CharactersController().Restore(*context);
    stage.Run(1);
    EXPECT_EQ(stage.Present(), "Corgi Parrot ");

    grandpa.Object().SetActive(true);
    // Being active as an object isn't enough for him to live again; preparing him for a scene is
    // what does it.
    grandpa.OnPrepareForScreenplay(nullptr, std::nullopt, std::nullopt, nullptr);
    EXPECT_TRUE(grandpa.IsActivated()) << "a scene that wants them gives them their life back";
}

TEST(Screenplays, NobodyWaitsForWhoIsAwayNorForAWalkThatCantBegin) {
    const struct {
        const char *type, *params;
    } acts[] = {
        {"CharAction", "Cheer"},
        {"CharAction", "Cheer -delay 1"},
        {"CharMove", "-points GardenGate GardenBed"},
        {"CharMove", "-points GardenGate GardenBed -a Work"},  // no one sets off while working
    };
    for (const char* who : {"Emmy", "Grandpa"}) {  // one was never there, the other leaves as the scene begins
        for (const auto& [type, params] : acts) {
            SCOPED_TRACE(Format("{0}: {1} {2}", who, type, params));
            Stage stage;
            // The row is put in directly because Write has no place for a person. Screenplay 2 is
            // never played and is there only to get both registered.
            stage.written = {{1, 1, type, who, params, ""}};
            stage.Write(2, {{"Delay", "0"}});
            stage.screenplays.Run(1, nullptr);
            // Far longer than any of these acts should hold the scene up. One that waited for
            // somebody who is away would leave the story at "1 begins, ".
            stage.Run(15);
            EXPECT_EQ(stage.TakeStory(), "1 begins, 1 ends, ");
        }
    }
}

TEST(Screenplays, WhoIsSentTwoWaysAtOnceTakesTheLastOne) {
    for (const char* first : {"-points GardenGate", "-points GardenGate PorchDoor -a Run",
                              "-points GardenGate PorchDoor -a Carry", "-points PorchDoor GardenGate -a Carry"}) {
        SCOPED_TRACE(first);
        Stage stage;
        // Naming him twice gives the same person two groups in one act. The first walk begins at
        // once and the second, to the flower bed, 0.5 s later while he is on his way.
        stage.written = {{1, 1, "CharPrepare", "Grandpa", ";", ""},
                         {1, 2, "CharMove", "Grandpa,Grandpa", Format("{0};-points GardenBed -delay 0.5", first), ""}};
        stage.Write(2, {{"Delay", "0"}});
        stage.screenplays.Run(1, GameRegister::Get<ResourceManager>().Quests().at(1004));
        stage.Run(20);
        // The walk that was replaced must also count as over, or the act would wait for it and
        // never end.
        EXPECT_EQ(stage.TakeStory(), "1 begins, 1 ends, ");
        const Vector3 bed =
            *stage.home->Waypoints()->GetGlobalPointByName(stage.Get(CharacterId::Grandpa).Navigation(), "GardenBed");
        // Half a unit is left for where he comes to a stop, as he needn't stand exactly on the
        // point.
        EXPECT_LT((stage.PlaceOf(CharacterId::Grandpa) - bed).Length(), 0.5f);
    }
}

TEST(Screenplays, WhatHasEndedDoesNotGoOn) {
    Stage stage;
    stage.written = {{1, 1, "CharMove", "Grandpa", "-points GardenGate GardenBed -track", ""},
                     {2, 1, "CharActionBegin", "Grandpa", "Work -delay 1", ""},
                     {2, 2, "CharActionEnd", "Grandpa", "Work", ""}};
    stage.Write(3, {{"Delay", "0"}});
    const Transform& view = *stage.home->SceneCamera()->Target();
    stage.screenplays.Run(1, nullptr);
    stage.Run(2);
    // Two looks half a second apart show that the view really follows him. Without that the check
    // after the stop would prove nothing.
    const Vector3 followed = view.Position();
    stage.Run(0.5);
    EXPECT_NE(view.Position(), followed);
    stage.screenplays.StopCurrent();
    const Vector3 left = view.Position();
    stage.Run(0.5);
    EXPECT_EQ(view.Position(), left);

    stage.screenplays.Run(2, nullptr);
    stage.Run(2);
    EXPECT_EQ(stage.Get(CharacterId::Grandpa).GetStateAnimator(), 0);
}

TEST(Screenplays, AnErrorEndsOneAndNoOther) {
    Stage stage;
    stage.Write(1, {{"Delay", "soon"}});  // a row with a fault
    stage.Write(2, {{"Delay", "1"}, {"Fly", ""}, {"Delay", "0"}});
    // One row that can't be read keeps the whole screenplay out, not just that act.
    EXPECT_FALSE(stage.screenplays.Contains(1));
    EXPECT_TRUE(stage.screenplays.Run(2, nullptr));
    stage.Run(2);
    // An act of an unknown kind is passed over: the delays before and after it are played and the
    // screenplay still ends whole.
    EXPECT_EQ(stage.TakeStory(), "2 begins, 2 ends, ");

    int called = 0;
    // Takes the home away as soon as an act starts, so that the preparing of people fails in the
    // middle of the scene. It is added only now, so screenplay 2 has been played with the home
    // still there.
    stage.screenplays.ActStarted.Add([&](int, ActType, int) { stage.home->Destroy(); });
    stage.Write(3, {{"CharPrepare", ";"}, {"Delay", "1"}});
    stage.screenplays.Run(3, nullptr, [&] { ++called; });
    stage.Run(1);
    EXPECT_EQ(called, 1) << "whoever waits for its end isn't left alone";
    EXPECT_TRUE(stage.screenplays.Get(3)->IsPlayed);
}

}  // namespace
}  // namespace hearth
