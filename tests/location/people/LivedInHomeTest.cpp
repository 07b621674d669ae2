/*
 * Lets simulated time pass in a furnished home and checks how its people live, obey a tap, serve a
 * scene and return to their own life. Each test builds its own LivedInHome, and most call
 * BringToLife before they look at anybody. Orders to a character mostly take a callback, so the
 * tests count calls as well as compare places, visibility and animation states. The spans of time
 * are part of what is checked: many expectations hold only before or only after a certain moment.
 */
#include "tests/location/people/LivedInHome.h"

namespace hearth {

namespace {

using enum CharacterId;

TEST(LivedInHome, EverybodyIsThereWhenThePlayerComesHomeFromTheBoard) {
    LivedInHome game;
    // The home is hidden while the quests are refreshed and while the ranges arrive, so neither
    // event finds anybody active. All must be made up for when the root is switched on again.
    game.home->RootSceneObject()->SetActive(false);  // the board opened first
    game.quests.InvalidateAll(true, false);
    game.Run(3);
    game.ReceiveRanges();  // and the configuration came late
    game.Run(3);
    game.home->RootSceneObject()->SetActive(true);
    game.Run(1);
    EXPECT_EQ(game.Present(), "Grandpa Corgi Parrot ");
    const Vector3 perch = game.PlaceOf(Parrot);
    std::map<CharacterId, int> moves;
    for (int i = 0; i < 60; ++i) {
        std::map<CharacterId, Vector3> before;
        for (const CharacterId id : {Katy, Grandpa, Corgi}) {
            EXPECT_EQ(game.AlphaOf(id), 1);
            before[id] = game.PlaceOf(id);
        }
        game.Run(1);
        // Adds one for each second in which the place changed. Out of 60, more than 2 and fewer
        // than 58 are wanted: everybody walks, and everybody also rests.
        for (const auto& [id, place] : before) moves[id] += game.PlaceOf(id) != place;
    }
    for (const CharacterId id : {Katy, Grandpa, Corgi}) {
        EXPECT_GT(moves[id], 2) << EnumName(id);
        EXPECT_LT(moves[id], 58) << EnumName(id) << " also stands still now and then";
    }
    EXPECT_EQ(game.PlaceOf(Parrot), perch) << "it may not walk";
}

// What the log says when somebody finds no place.
TEST(LivedInHome, ThePointsCanBeLookedAt) {
    LivedInHome game;
    game.BringToLife();
    const std::string state = game.home->Waypoints()->GetWaypointsState();
    // The pieces include line breaks and quotes, so they pin down the layout of the text as well
    // as its content.
    for (const char* line : {"\n1004\n", " \"KatyPlace\" \"Hall\" \"(", " who took \"Katy\" who owner \" Katy\" \n",
                             "\n[1005, Kitchen]\n \"KitchenDoor\" \"Garden\" \"(6, 11, 0)\" \"\" \n"})
        EXPECT_NE(state.find(line), state.npos) << line << state;
}

TEST(LivedInHome, EverybodyHasAnOrderInTheirDay) {
    // The empty list takes the parrot's animations away. As it may not walk either, its tree has
    // nothing left to choose and has to fail in every frame.
    LivedInHome game("<Part name='Parrot'><availableCharacterAnimations/></Part>");
    game.BringToLife();
    std::map<CharacterId, std::string> days;
    std::string log;
    const LogListener listener([&](const LogLine& line) { log += line.message + "\n"; });
    // 2400 frames of 0.05 seconds are two minutes. Looking after each frame keeps short doings
    // from slipping through.
    for (int i = 0; i < 2400; ++i) {
        game.Run(0.05);
        for (const CharacterId id : {Katy, Grandpa}) {
            const std::string done = game.DoneBy(id);
            // Whatever is neither waiting nor wandering counts as an act.
            const char* what = done.starts_with("Wait") ? "wait " : done.starts_with("To wander") ? "walk " : "act ";
            // A word is added only when it differs from the last one, so a walk of a hundred
            // frames is one "walk". Moments without a running node are passed over and don't split
            // a doing in two.
            if (!done.empty() && !days[id].ends_with(what)) days[id] += what;
        }
        EXPECT_EQ(game.Get(Parrot).GetRoot()->State, NodeState::Fail) << "it may not walk, and can do nothing else";
    }
    EXPECT_EQ(log, "");
    EXPECT_TRUE(days[Katy].starts_with("act wait walk wait act wait walk wait ")) << days[Katy];
    EXPECT_TRUE(days[Grandpa].starts_with("walk wait act wait walk wait act wait ")) << days[Grandpa];
}

TEST(LivedInHome, OnlyAQuestSendsSomebodyBeyondTheirRooms) {
    LivedInHome game;
    game.BringToLife();
    const GridSurfacesSystem& ways = *game.home->NavSurfacesSystem();
    const std::vector garden{ways.ResolveSurface({-4, -5, 0})};
    // Asks for a place in quest 1010 with everything the same except the person. No place gives an
    // empty name, which fits neither expectation.
    const auto roomOf = [&](CharacterId who) {
        const auto place = game.home->Waypoints()->GetPoint(who, 1010, SpawnPointMode::NearToMarker, true,
                                                            game.Get(Katy).Navigation(), garden);
        return place ? ways.ResolveSurface(*place)->Name() : "";
    };
    EXPECT_EQ(roomOf(Grandpa), "LivingRoom");
    EXPECT_EQ(roomOf(Maily), "Garden") << "the quest has no place for her";
}

TEST(LivedInHome, PointsOfARoomThatIsSwitchedOffDontCount) {
    LivedInHome game;
    WaypointsController& points = *game.home->Waypoints();
    // A hidden root mustn't make the points vanish, or nobody would have a place while the board
    // is open. Only a room switched off on its own, as further down, takes its points out.
    game.home->RootSceneObject()->SetActive(false);  // the board is open
    points.Init(*game.home);
    EXPECT_TRUE(points.CheckExistPointByName("GardenGate"));
    game.home->Object().FindAnywhere("GardenGate")->Parent()->SetActive(false);
    // The points are gathered by Init, so it has to run again after the room has changed.
    points.Init(*game.home);
    EXPECT_FALSE(points.CheckExistPointByName("GardenGate"));
    EXPECT_TRUE(points.CheckExistPointByName("PorchDoor"));
}

TEST(LivedInHome, KatyGoesWhereOneTapsAndThenWaits) {
    LivedInHome game;
    game.BringToLife();
    const Vector3 goals[] = {{8, 3, 0}, {15, 3, 0}, {2, -9, 0}};
    for (const Vector3 goal : goals) {
        // Half a cell is added to aim at the middle of the cell and not at its corner.
        const Vector2 middle = game.home->IsoWorld()->ToScene(goal + Vector3(0.5f, 0.5f, 0));
        // The camera goes there first and gets a moment to follow, so that the place is on the
        // screen when it is tapped.
        game.home->SceneCamera()->Target()->SetPosition(middle);
        game.Run(0.1);
        game.Tap(game.home->SceneCamera()->ToScreen(middle));
        // Gives her time to set off. Without it her speed could still be 0, and the wait for the
        // end of the walk would be over before it began.
        game.Run(0.5);
        while (game.Get(Katy).Navigation().CurrentSpeedValue() > 0) game.Run(0.1);
        // The goal is the corner of the cell; its middle alone is about 0.71 away, so the limit
        // leaves room for that.
        EXPECT_LT((game.PlaceOf(Katy) - goal).Length(), 1.5f) << goal.x << ", " << goal.y;
        const Vector3 place = game.PlaceOf(Katy);
        game.Run(5);
        EXPECT_EQ(game.PlaceOf(Katy), place) << "ten seconds after a walk her own life goes on";
    }
}

TEST(LivedInHome, ScenesTakePeopleOverAndGiveThemBack) {
    LivedInHome game;
    game.BringToLife();
    CharacterBehaviour& grandpa = game.Get(Grandpa);
    int calls = 0;
    const Action count{[&] { ++calls; }};
    const auto quest = game.quests.AllQuests()[3];

    grandpa.OnPrepareForScreenplay(quest, std::nullopt, Vector3(0, 0, -1), count);
    game.Run(15);
    // The callback has come exactly once: neither lost on the way nor repeated after he arrived.
    EXPECT_EQ(calls, 1);
    const Vector3 place = game.PlaceOf(Grandpa);
    grandpa.PerformCharacterAction("Cheer", 0.5f, count);
    game.Run(3);
    EXPECT_EQ(calls, 2);
    grandpa.PerformCharacterAction("Fly", 0, count);
    // No time has passed since the call, so the callback must have run inside it. A scene that
    // waits for an unknown action would otherwise hang.
    EXPECT_EQ(calls, 3) << "what he can't do is over at once";
    game.Run(30);
    EXPECT_EQ(game.PlaceOf(Grandpa), place) << "the scene isn't over";

    grandpa.OnNarrativeSequenceFinished();
    const Ref<CharacterAnimationController> animation = grandpa.Object().Get<CharacterAnimationController>();
    // He doesn't rush off when the scene ends: for nine seconds he keeps his place and ends in
    // state 0. After that he gets up to 20 seconds, 40 times half a second, to walk or to start an
    // animation.
    game.Run(9);
    EXPECT_EQ(game.PlaceOf(Grandpa), place);
    EXPECT_EQ(animation->GetState(), 0);
    bool livesAgain = false;
    for (int i = 0; i < 40 && !livesAgain; ++i) {
        game.Run(0.5);
        livesAgain = game.PlaceOf(Grandpa) != place || animation->GetState() != 0;
    }
    EXPECT_TRUE(livesAgain);
}

TEST(LivedInHome, OnlyATurnOfMoreThanAnEighthIsWorthMentioning) {
    LivedInHome game;
    IsoAnimationController& katy = *game.Get(Katy).Object().Get<IsoAnimationController>();
    // Gives her a known heading of 0 degrees to measure the next turn from.
    katy.TurnAgent({1, 0, 0}, 0);
    std::string heard;
    const auto turn = [&](Vector3 direction) {
        // Both callbacks write into one text, so their order and number can be read from it.
        katy.TurnAgent(direction, {[&] { heard += "begins "; }}, {[&] { heard += "ends "; }});
    };
    turn({0.9f, 0, 0.5f});  // 29 degrees
    game.Run(0.3);
    EXPECT_EQ(heard, "");
    // The height of 5 is ignored: only x and z make a heading, so she faces 0 degrees again. The
    // turn that follows is 90 degrees, well above the 45 of an eighth.
    katy.TurnAgent({1, 5, 0}, 0);
    turn({0, 0, -1});
    // The beginning is told within the call itself, the end only between 0.4 and 0.6 seconds
    // later.
    EXPECT_EQ(heard, "begins ");
    game.Run(0.4);
    EXPECT_EQ(heard, "begins ");
    game.Run(0.2);
    EXPECT_EQ(heard, "begins ends ");
    EXPECT_NEAR(katy.Heading(), -90, 0.1f);
    // With x and z both 0 there is no heading to work out, so the old one has to stay.
    katy.TurnAgent({0, 1, 0}, 0);
    EXPECT_NEAR(katy.Heading(), -90, 0.1f) << "up is no direction to turn to";
}

TEST(LivedInHome, SomebodyComesIntoASceneAndLeavesIt) {
    LivedInHome game;
    game.BringToLife();
    CharacterBehaviour& emmy = game.Get(Emmy);
    EXPECT_FALSE(emmy.IsActiveAndEnabled());
    int calls = 0;
    const CharacterPlacementParams gate{.PointName = "GardenGate", .Animation = "Run"};
    // She is hidden before her object is switched on, so that she isn't seen standing about before
    // her entrance.
    emmy.HideBeforeActivate();
    emmy.Object().SetActive(true);
    emmy.Activate(1004, {[&] { ++calls; }}, gate);
    game.Run(0.5);
    // Switched on isn't yet activated: that takes until her entrance is over, when the callback
    // comes as well.
    EXPECT_FALSE(emmy.IsActivated());
    game.Run(15);
    EXPECT_EQ(calls, 1);
    EXPECT_TRUE(emmy.IsActivated());
    EXPECT_EQ(game.AlphaOf(Emmy), 1);
    emmy.PerformCharacterHide(gate);
    game.Run(1);
    EXPECT_TRUE(emmy.IsActiveAndEnabled()) << "she walks a few steps first";
    game.home->RootSceneObject()->SetActive(false);  // the player has gone to the board
    game.Run(2);
    // The root is switched on before the last check, so that a hidden home can't be the reason why
    // she counts as inactive. Her leaving has to be completed although the home went off in the
    // middle of it.
    game.home->RootSceneObject()->SetActive(true);
    EXPECT_FALSE(emmy.IsActiveAndEnabled());
}

TEST(LivedInHome, ThingsThatLiveArePutWhereTheSceneSays) {
    LivedInHome game;
    game.BringToLife();
    CharacterBehaviour& hive = game.Get(Hive);
    // A point that doesn't exist leaves the hive invisible instead of showing it at some chance
    // place.
    hive.PutOnScene({.PointName = "nowhere"});
    EXPECT_EQ(game.AlphaOf(Hive), 0) << "nobody sees it where it doesn't belong";
    hive.PutOnScene({.PointName = "HivePlace", .QuestId = 1005});
    EXPECT_EQ(game.AlphaOf(Hive), 1);
    const Vector3 place = game.PlaceOf(Hive);
    bool hums = false;
    for (int i = 0; i < 300; ++i) {
        game.Run(0.1);
        // Any animation state but 0 within these 30 seconds counts; when it comes isn't fixed.
        hums |= hive.Object().Get<CharacterAnimationController>()->GetState() != 0;
    }
    EXPECT_TRUE(hums);
    EXPECT_EQ(game.PlaceOf(Hive), place);
    hive.RemoveFromScene();
    EXPECT_FALSE(hive.IsActiveAndEnabled());
}

TEST(LivedInHome, ALongWayToASceneIsShortenedBehindAFade) {
    LivedInHome game;
    game.BringToLife();
    CharacterBehaviour& katy = game.Get(Katy);
    // Takes her out of her own life first, so that only the orders below move her. No callback is
    // wanted here.
    katy.OnPrepareForScreenplay(nullptr, std::nullopt, std::nullopt, nullptr);
    int calls = 0;
    const Action count{[&] { ++calls; }};
    // How long she is under way, and how much of her is seen at least.
    const auto wait = [&] {
        float alpha = 1;
        double seconds = 0;
        // Starts counting anew and stops at the first callback, or after 30 seconds. A callback
        // that came within the order itself, before this loop, would be wiped out, and the wait
        // would run to its limit.
        for (calls = 0; calls == 0 && seconds < 30; seconds += 0.05) {
            game.Run(0.05);
            alpha = std::min(alpha, game.AlphaOf(Katy));
        }
        return std::pair(seconds, alpha);
    };
    const Vector3 tree{-12, 16, 0};
    katy.MoveOrTeleportToPoint(tree, Vector3(1, 0, 0), count, true);
    const auto [walk, seen] = wait();
    // An ordinary order is walked in full: it takes more than five seconds and she stays fully
    // visible. Being called to a scene from out here takes less than two, and she is invisible for
    // at least one frame.
    EXPECT_GT(walk, 5);
    EXPECT_EQ(seen, 1);
    EXPECT_LT((game.PlaceOf(Katy) - tree).Length(), 1);
    EXPECT_NEAR(katy.Object().GetBelow<FacingBody>()->Heading(), 0, 0.1f);

    katy.OnPrepareForScreenplay(game.quests.AllQuests()[3], std::nullopt, std::nullopt, count);
    const auto [jump, leastSeen] = wait();
    EXPECT_LT(jump, 2);
    EXPECT_EQ(leastSeen, 0);
    EXPECT_EQ(game.AlphaOf(Katy), 1);
}

}  // namespace

}  // namespace hearth
