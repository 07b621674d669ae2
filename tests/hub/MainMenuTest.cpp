/*
 * Checks how the main menu, the groups at its edges and the windows over it answer to taps, Back
 * and direct calls. Each test builds its own TestShell or OnlineGame, acts on it, lets Run pass
 * the time that an animation needs and then reads the outcome. A check that follows a call with no
 * Run between them states what has to hold at once. Windows, Scene and GameRegister are reached
 * globally, so each test builds its shell before it asks them.
 */
#include <gtest/gtest.h>

#include <boost/mp11/algorithm.hpp>

#include "board/screen/info/RecipeInfoBox.h"
#include "board/screen/level/LevelUpBox.h"
#include "data/model/CurrentBoardContext.h"
#include "data/resources/ResourceManager.h"
#include "economy/screen/energy/EnergyPurchaseMenu.h"
#include "engine/content/ComponentType.h"
#include "engine/ui/Pointers.h"
#include "hub/InformationPopup.h"
#include "story/dialog/screen/DialogBox.h"
#include "story/diary/screen/TasksBox.h"
#include "tests/board/OnlineGame.h"
#include "tests/data/SmallGame.h"
#include "tests/engine/system/ScriptedDevice.h"
#include "tests/ui/TestShell.h"
#include "ui/hud/IFamilyInfoBox.h"
#include "ui/hud/ScreenStateQuery.h"
#include "ui/settings/SettingsMenu.h"
#include "ui/widgets/CommonCell.h"

namespace hearth {
namespace {

// Boost.Describe lists the public members of MainMenu, inherited ones too, and each one that tests
// false adds its name and a space to the text. The comparison is exact: it fails when a further
// member stays empty, and also when one of the two named here gets filled.
TEST(MainMenuTest, TheLayoutHasAllThatTheCodeAsksFor) {
    TestShell shell;
    std::string missing;
    using Members =
        boost::describe::describe_members<MainMenu, boost::describe::mod_public | boost::describe::mod_inherited>;
    boost::mp11::mp_for_each<Members>([&](auto member) {
        if (!((*shell.menu).*member.pointer)) missing += std::string(member.name) + " ";
    });
    EXPECT_EQ(missing, "rewardContainer eventOfferBtn ") << "these two nobody asks for";
}

TEST(MainMenuTest, TheEdgesOfTheScreenAreClearedAndComeBackToTheirPlaces) {
    for (const Vector2 screen : {Vector2{1080, 1920}, Vector2{540, 960}}) {
        TestShell shell(screen);
        shell.menu->eventBtn->Object().SetActive(true);
        // Held by reference, so that the calls below move the groups of this very menu.
        HudVisibility& hud = shell.menu->MainMenuButtonsController;
        const std::vector<std::string> groups{"TopBar", "TopLeft", "TopRight", "BottomLeft", "BottomRight"};
        const auto boxes = [&] {
            std::vector<Box> all;
            for (const std::string& name : groups)
                all.push_back(HudVisibility::GetWorldRect(Scene::Get().Find(name)->Rect()));
            return all;
        };
        // Taken before anything moves: these are the resting places to which the groups must
        // return at the end.
        const std::vector<Box> before = boxes();
        // With false as the second argument the change is done within the call, so nothing may be
        // moving right after it.
        hud.SetVisible(false, false);
        EXPECT_FALSE(hud.IsMoving());
        hud.SetVisible(false);
        shell.Run(0.1);
        hud.SetVisible(true);  // turns around half way
        hud.SetVisible(false);
        EXPECT_TRUE(hud.IsMoving());
        shell.Run(0.3);
        EXPECT_FALSE(hud.IsMoving());
        for (const std::string& name : groups)
            for (const Ref<Graphic>& graphic : Scene::Get().Find(name)->GetAllBelow<Graphic>()) {
                // The part of the graphic that lies on the screen; its width times its height must
                // be about zero. Every graphic is measured, since one may stick out beyond the
                // rectangle of its group.
                const Vector2 seen = HudVisibility::GetWorldRect(graphic->Rect()).Shared({{}, screen}).size;
                EXPECT_NEAR(seen.x * seen.y, 0, 1) << graphic->Path();
            }
        // Each direction gets only 0.1 seconds, less than a whole move, so the next call meets the
        // groups between their two places. If a turn took such a place for the resting one, the
        // groups would end up shifted, which the comparison with the first boxes would show.
        for (const bool isVisible : {true, false}) hud.SetVisible(isVisible), shell.Run(0.1);  // they turn on the way
        hud.SetVisible(true);
        shell.Run(0.3);
        for (std::size_t i = 0; i < groups.size(); ++i)
            EXPECT_NEAR((boxes()[i].min - before[i].min).Length(), 0, 0.01) << groups[i];
    }
}

TEST(MainMenuTest, EachCounterAtTheTopLeadsToItsWindow) {
    const std::pair<const char*, const char*> ways[] = {
        {"LevelUp", "LevelUpBox"}, {"Energy", "EnergyPurchaseMenu"}, {"Stars", "StarInfo"}, {"Credits", "Bank"}};
    // A new game for each counter keeps a window opened by one from being counted for the next.
    for (const auto& [counter, window] : ways) {
        SCOPED_TRACE(counter);
        OnlineGame game;
        game.Run(1);
        game.TapOn(counter);
        game.Run(2);
        // All four windows are looked at, so a tap that opens a second one fails as well: for
        // "Energy" only EnergyPurchaseMenu may be open. Comparing the pointers is enough, as both
        // come from the same table.
        for (const auto& [_, other] : ways) EXPECT_EQ(Windows::IsOpen(other), other == window) << other;
    }
}

// Whoever still taps on what was there in a scene doesn't mean what comes back to that place.
TEST(MainMenuTest, WhatComesBackToTheEdgesIsSeenBeforeItTakesTaps) {
    TestShell shell;
    HudVisibility& hud = shell.menu->MainMenuButtonsController;
    const auto canTap = [&] { return Pointers::Get().CanTap(*shell.menu->mergeMenuButton); };
    hud.SetVisible(false);
    shell.Run(1);
    hud.SetVisible(true);
    // The button must still refuse taps 0.2 seconds after the return has begun and accept them at
    // 0.3.
    shell.Run(0.2);
    EXPECT_FALSE(canTap());
    shell.Run(0.1);
    EXPECT_TRUE(canTap());
}

TEST(MainMenuTest, ALockedRepairLeadsToTheBoardOrToTheLevelThatIsReady) {
    for (const bool isLevelReady : {false, true}) {
        SCOPED_TRACE(isLevelReady);
        OnlineGame game;
        game.Run(1);
        // Set by hand once the game is running, so that both cases differ in nothing but this
        // flag.
        TopMenu::Get().CanLevelUp = isLevelReady;
        game.menu->ShowLevelNeeded(7);
        game.Run(1);
        game.TapOn("Go");
        game.Run(2);
        EXPECT_EQ(Windows::IsOpen<LevelUpBox>(), isLevelReady);
        EXPECT_EQ(Windows::IsOpen<MergeMenu>(), !isLevelReady);
    }
}

// Closes the popup once by its button and once by Back, and expects the edges to come back both
// times. The call to Show in the middle falls into the closing animation: it must neither keep the
// popup open nor leave the edges hidden.
TEST(MainMenuTest, AnExplanationClearsTheEdgesWhileItIsOpen) {
    TestShell shell;
    const HudVisibility& hud = shell.menu->MainMenuButtonsController;
    InformationPopup& popup = *Windows::Find<InformationPopup>("StarInfo");
    popup.Show();
    EXPECT_FALSE(hud.IsTopVisible() || hud.IsBottomVisible());
    shell.Run(0.5);
    shell.TapOn("Close");
    popup.Show();  // on its way out it can't come back
    shell.Run(1);
    EXPECT_FALSE(popup.IsActiveAndEnabled());
    EXPECT_TRUE(hud.IsTopVisible() && hud.IsBottomVisible());
    popup.Show();
    shell.Back();
    shell.Run(1);
    EXPECT_FALSE(popup.IsActiveAndEnabled());
    EXPECT_TRUE(hud.IsTopVisible() && hud.IsBottomVisible());
}

TEST(MainMenuTest, TheScreenOpensWhenTheLastOfThoseWhoClosedItIsDone) {
    TestShell shell;
    // Each Hold keeps the screener up for as long as it exists, and assigning nullptr gives it up.
    // With two of them, the first release changes nothing and the second one opens the screen.
    Holds::Hold story = shell.menu->EnableScreener(), way = shell.menu->EnableScreener();
    EXPECT_TRUE(shell.menu->screener->IsActive()) << "at once";
    way = nullptr;
    shell.Run(0.1);
    EXPECT_TRUE(shell.menu->screener->IsActive());
    story = nullptr;
    shell.Run(0.1);
    EXPECT_FALSE(shell.menu->screener->IsActive());
}

TEST(MainMenuTest, BackLeadsOutOfNoStory) {
    TestShell shell;
    const ScriptedDevice& device = ScriptedDevice::Use();
    MessageBoxService& messages = GameRegister::Get<MessageBoxService>();
    // Two presses with no frame between them are what quits the game from the free menu, as the
    // last step shows.
    const auto pressTwice = [&] { shell.Back(), shell.Back(); };
    DialogBox& people = *Windows::Find<DialogBox>();

    Holds::Hold untouched = shell.menu->EnableScreener();
    pressTwice();
    // The dialog opens before the hold is given up, so at no moment is the menu free and the
    // earlier presses have no chance to count.
    people.Show(nullptr, MakeShared<DialogResource>(DialogConfigRecord{.nextId = 1}));
    untouched = nullptr;
    shell.Run(0.1);
    pressTwice();
    // Covers both pairs of presses, the one under the screener and the one during the dialog.
    EXPECT_FALSE(device.hasQuit);
    messages.ShowMessage("", "");
    shell.Run(0.5);
    shell.Back();
    shell.Run(1);
    EXPECT_FALSE(messages.IsShown()) << "what lies above can be closed";
    people.CloseWindow(false);
    shell.Run(1);
    pressTwice();
    EXPECT_TRUE(device.hasQuit);
}

TEST(MainMenuTest, AnItemShowsHowItIsMadeOrElseItsFamily) {
    TestShell shell;
    ResourceManager& resources = GameRegister::Get<ResourceManager>();
    resources.RegisterItems(SmallGame::Items());
    // Of the items used below only mug_3 is the result of a recipe; mug_2 is none and so falls
    // back to its family.
    resources.RegisterBenchRecipes({{.id = 1, .requireItemsStr = "mug_1,flower_1", .resultItemsStr = "mug_3:2"}});
    // The family box is looked up by its interface and then turned into a Component, which lets
    // both boxes be handled alike.
    const Ref<Component> recipes = Windows::Find<RecipeInfoBox>(),
                         family = Windows::Find<IFamilyInfoBox>().As<Component>();

    shell.menu->ShowMergeOrRewardsBox(resources.GetItemByKey("mug_3"));
    shell.Run(1);
    EXPECT_TRUE(Windows::IsOpen(recipes) && !Windows::IsOpen(family));
    // The recipe box isn't closed first, so the two can be compared by their order among their
    // siblings, where the greater index is in front.
    shell.menu->ShowMergeOrRewardsBox(resources.GetItemByKey("mug_2"));
    EXPECT_TRUE(Windows::IsOpen(family));
    EXPECT_LT(recipes->Object().SiblingIndex(), family->Object().SiblingIndex()) << "the newer one lies in front";
}

TEST(MainMenuTest, KnowsWhetherTheScreenIsFree) {
    TestShell shell;
    // One query serves the whole test: its answers have to follow the state as it changes, not the
    // state in which it was made.
    const ScreenStateQuery query;
    EXPECT_TRUE(query.IsHomeFree() && query.IsScreenFree(BoardScope::Event));
    EXPECT_FALSE(query.IsBoardFree(BoardScope::Any) || query.IsOnlyQuestBoxOpen());
    Windows::Find<SettingsMenu>()->Show();
    EXPECT_TRUE(query.IsAnyPopupOpen());
    // Settings take the home away but don't count as a blocking overlay; only the loading overlay
    // further down does.
    EXPECT_FALSE(query.IsHomeFree() || query.IsBlockingOverlayShown());
    shell.Run(0.5);
    shell.Back();
    shell.Run(0.5);
    EXPECT_TRUE(query.IsHomeFree());

    // An explanation may lie over the home.
    Windows::Find<InformationPopup>("StarInfo")->Show();
    EXPECT_TRUE(Windows::IsOpen("StarInfo") && query.IsHomeFree());

    // The diary may lie under the window that sells energy.
    Windows::Find<TasksBox>()->ShowQuests();
    Windows::Find<EnergyPurchaseMenu>()->Show();
    EXPECT_TRUE(query.IsOnlyEnergyPurchaseOpen());
    GameRegister::Get<LoadingOverlay>().Show();
    EXPECT_TRUE(query.IsBlockingOverlayShown());
    // The same windows are still open, yet the overlay above them is enough to turn the answer
    // around.
    EXPECT_FALSE(query.IsOnlyEnergyPurchaseOpen());
    GameRegister::Get<LoadingOverlay>().Hide();
    shell.menu->Hide();
    EXPECT_FALSE(query.IsScreenFree(BoardScope::Any));

    // Board 7 belongs to the event scope: Event and Any match it, Main doesn't.
    GameRegister::Get<CurrentBoardContext>().BoardId = 7;
    EXPECT_TRUE(query.IsBoardScope(BoardScope::Event) && query.IsBoardScope(BoardScope::Any));
    EXPECT_FALSE(query.IsBoardScope(BoardScope::Main));
}

}  // namespace
}  // namespace hearth
