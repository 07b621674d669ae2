#include <gtest/gtest.h>

#include "TestShell.h"
#include "core/GameSettings.h"
#include "data/model/PlayerProfile.h"
#include "data/model/ServerClock.h"
#include "data/resources/ResourceManager.h"
#include "engine/base/Random.h"
#include "engine/ui/Button.h"
#include "hub/InformationPopup.h"
#include "ui/helpers/GuiConfigsInfo.h"
#include "ui/hud/TopMenu.h"

namespace hearth {
namespace {

struct TopMenuGame {
    explicit TopMenuGame(Vector2 screen = {1080, 1920}) : shell(screen) {
        ResourceManager& resources = GameRegister::Get<ResourceManager>();
        resources.RegisterLevels({{.level = 1}, {.level = 2, .experience = 50}, {.level = 3, .experience = 200}});
        resources.RegisterBuffs({{.id = 6002, .name = "SuspendEnergyUse"}});
        resources.MarkLoaded();
        profile.SetLevel(1), profile.SetExp(10);
        profile.SetStars(300), profile.SetCredits(40), profile.SetEnergy(100);
        top.Init();
    }

    // How many of these are on their way.
    static int Flying(const char* effect) {
        return static_cast<int>(GuiConfigsInfo::Instance().Vfx.GetPool(effect)->ActiveObjects().size());
    }
    Action Done() {
        return [this] { doneAt = Clock::Get().Time(); };
    }

    TestShell shell;
    TopMenu& top = *shell.menu->topMenu;
    PlayerProfile& profile = GameRegister::Get<PlayerProfile>();
    double doneAt = -1;
};

TEST(TopMenuTest, WhatFliesToACounterIsCountedThere) {
    const struct {
        int amount, pictures;
    } cases[] = {{0, 0}, {7, 7}, {11, 11}, {25, 11}, {100, 10}, {-5, 5}, {-25, 11}};
    for (const Vector2 screen : {Vector2{1080, 1920}, Vector2{540, 960}}) {
        for (const auto& [amount, pictures] : cases) {
            TopMenuGame game(screen);
            const double start = Clock::Get().Time();
            game.profile.AddStars(5), game.profile.AddCredits(amount);
            game.top.DropCurrency(AssetKind::CREDITS, screen * 0.5f, amount, game.Done());
            EXPECT_EQ(game.Flying("RubyRotating"), pictures) << amount;
            game.top.UpdateAllParameters(true, true, true);
            EXPECT_EQ(game.top.stars->GetText(), "305") << "nothing flies there";
            game.shell.engine.RunFor(0.95, 0.01);
            EXPECT_EQ(game.top.credits->GetText(), std::to_string(std::min(40, 40 + amount))) << amount;
            game.shell.engine.RunFor(1.3, 0.01);
            EXPECT_EQ(game.top.credits->GetText(), std::to_string(40 + amount));
            EXPECT_EQ(game.Flying("RubyRotating"), 0) << amount;
            EXPECT_NEAR(game.doneAt - start, 1 + 0.1 * pictures, 0.03) << amount;
        }
    }
}

// Whatever is got, spent, shown and sent on its way, in any order and at any moment.
TEST(TopMenuTest, ACounterNeverShowsMoreThanThePlayerHas) {
    TopMenuGame game;
    Random& chance = Random::Get();
    const auto shown = [&] { return std::stoi(game.top.stars->GetText()); };
    const std::function<void()> deeds[] = {
        [&] { game.profile.AddStars(chance.Int(1, 60)); },
        [&] { game.profile.AddStars(-std::min(game.profile.Stars(), chance.Int(1, 60))); },
        [&] { game.top.DropCurrency(AssetKind::STARS, {500, 500}, chance.Int(0, 60)); },
        [&] { game.top.TweenStars({500, 500}); },
        [&] { game.top.SuspendUpdateStars(); },
        [&] { game.top.ResumeUpdateStars(); },
        [&] { game.top.OnSaleUndone(); },
    };
    for (int round = 0; round < 40; ++round) {
        for (int i = 0; i < 20; ++i) {
            deeds[static_cast<std::size_t>(chance.Int(0, std::size(deeds)))]();
            game.top.UpdateAllParameters(true, true, true);
            ASSERT_TRUE(shown() <= game.profile.Stars() && shown() >= 0) << round;
            game.shell.Run(0.1);
        }
        game.top.ResumeUpdateStars();
        game.shell.Run(3);
        ASSERT_EQ(shown(), game.profile.Stars()) << round;
    }
}

TEST(TopMenuTest, PicturesScatterAndArriveAtTheIcon) {
    for (const Vector2 screen : {Vector2{1080, 1920}, Vector2{540, 960}}) {
        TopMenuGame game(screen);
        const Vector3 start = screen * 0.5f;
        game.top.DropCurrency(AssetKind::STARS, start, 1);
        const Ref<SceneObject> star = GuiConfigsInfo::Instance().Vfx.GetPool("StarRotating")->ActiveObjects()[0];
        game.shell.engine.RunFor(0.49, 0.01);
        const Vector3 scattered = star->GetTransform().Position() - start;
        EXPECT_TRUE(std::abs(scattered.x) <= 120 && std::abs(scattered.y) <= 120);
        EXPECT_EQ(star->GetTransform().LocalScale(), Vector3(1, 1, 1));
        game.shell.engine.RunFor(0.49, 0.01);
        EXPECT_LT((star->GetTransform().Position() - game.top.starsIcon->Position()).Length(), screen.y * 0.1f);
    }
}

TEST(TopMenuTest, FlightsThatOverlapLeaveTheTrueEnergy) {
    TopMenuGame game;
    game.top.TweenEnergy({100, 100});
    game.profile.SetEnergy(120);
    game.top.TweenEnergy({100, 100});
    game.shell.Run(0.5);
    game.top.TweenEnergy({100, 100});
    game.shell.Run(4);
    EXPECT_EQ(game.top.currentEnergyText->GetText(), "120");
}

TEST(TopMenuTest, ASuspendedCounterWaits) {
    TopMenuGame game;
    game.top.SuspendUpdateStars();
    game.top.SuspendUpdateEnergy();
    game.profile.SetStars(307), game.profile.SetEnergy(103), game.profile.SetCredits(49);
    game.top.UpdateAllParameters(true, true, true);
    game.shell.Run(2);
    EXPECT_EQ(game.top.stars->GetText() + " " + game.top.credits->GetText(), "300 49");
    EXPECT_EQ(game.top.currentEnergyText->GetText(), "100");
    game.profile.SetStars(20);
    game.top.UpdateAllParameters(true, true, true);
    EXPECT_EQ(game.top.stars->GetText(), "20") << "what was spent is gone";
    game.top.ResumeAll();
    EXPECT_EQ(game.top.stars->GetText() + " " + game.top.currentEnergyText->GetText(), "20 103");
}

// The next order is handed in while the stars of the last one still fly.
TEST(TopMenuTest, ACounterThatWaitsAnewHeedsOnlyItsOwnFlights) {
    for (const bool wentOn : {true, false}) {
        TopMenuGame game;
        for (const char* before : {"300", "305", "310"}) {
            game.top.SuspendUpdateStars();
            game.profile.AddStars(5);
            game.shell.Run(3);
            EXPECT_EQ(game.top.stars->GetText(), before) << wentOn;
            game.top.DropCurrency(AssetKind::STARS, {500, 500}, 5);
            game.shell.Run(0.5);
            if (wentOn) game.top.ResumeAll();
        }
    }
}

// Two gifts of the log-in wait for their windows.
TEST(TopMenuTest, AGiftIsCountedWhenItHasFlown) {
    TopMenuGame game;
    const GenericAwardStructure gift{.assetKind = AssetKind::CREDITS, .count = 5};
    game.top.Expect({gift, gift});
    game.profile.AddCredits(-1);
    const auto shows = [&] {
        game.top.UpdateAllParameters(true, true, true);
        return game.top.credits->GetText();
    };
    EXPECT_EQ(shows(), "29");
    for (const char* after : {"34", "39"}) {
        game.top.DropCurrency(AssetKind::CREDITS, {500, 500}, 5);
        game.shell.Run(2);
        EXPECT_EQ(shows(), after);
    }
}

TEST(TopMenuTest, EnergyThatIsNotUsedUpCountsDown) {
    TopMenuGame game;
    const auto isShown = [](const Ref<Text>& text) { return text->IsActiveAndEnabled(); };
    game.shell.Run(1);
    EXPECT_FALSE(isShown(game.top.restoreTimerText));
    GameRegister::Get<ServerClock>().SetServerTime(1'800'000'000);
    game.profile.buffStates = {{.buffId = 6002, .expired = 1'800'000'075}};
    game.top.UpdateAllParameters(false, false, true);
    EXPECT_EQ(game.top.restoreTimerText->GetText(), "01:15");
    EXPECT_TRUE(isShown(game.top.infiniteEnergyText) && isShown(game.top.restoreTimerText));
    EXPECT_FALSE(isShown(game.top.currentEnergyText));
    game.profile.SetEnergy(99);
    game.shell.Run(80);
    EXPECT_TRUE(isShown(game.top.currentEnergyText) && isShown(game.top.restoreTimerText));
    EXPECT_FALSE(isShown(game.top.infiniteEnergyText));
}

TEST(TopMenuTest, ExperienceFillsTheBarAndTheGiftWaits) {
    TopMenuGame game;
    const RectTransform& bar = game.top.experienceProgressbar->Rect();
    EXPECT_FLOAT_EQ(bar.SizeDelta().x, 208 * 0.2f);
    game.profile.SetExp(50);
    game.top.DropCurrency(AssetKind::EXPERIENCE, {500, 500}, 30, game.Done());
    EXPECT_EQ(game.Flying("XPRotating"), 5);
    game.shell.engine.RunFor(1.4, 0.01);
    EXPECT_FLOAT_EQ(bar.SizeDelta().x, 208 * 0.2f);
    game.shell.engine.RunFor(0.55, 0.01);
    EXPECT_FLOAT_EQ(bar.SizeDelta().x, 208);
    EXPECT_FALSE(game.top.CanLevelUp);
    EXPECT_LT(game.doneAt, 0);
    game.shell.engine.RunFor(0.1, 0.01);
    EXPECT_TRUE(game.top.CanLevelUp && game.top.LevelPanelIsAnimating);
    EXPECT_GT(game.doneAt, 0);
    EXPECT_FALSE(game.top.levelShine->Object().IsActive());
    game.shell.Run(2);
    EXPECT_TRUE(game.top.levelShine->Object().IsActive());
    EXPECT_FALSE(game.top.LevelPanelIsAnimating);

    // The next level may be taken before the gift has begun to shake.
    game.profile.SetExp(200);
    game.top.DropCurrency(AssetKind::EXPERIENCE, {500, 500}, 150);
    game.shell.Run(2.5);
    game.profile.SetLevel(3);
    game.shell.Run(2);
    EXPECT_FALSE(game.top.LevelPanelIsAnimating);
    EXPECT_FALSE(game.top.CanLevelUp) << "there is no fourth level";
    EXPECT_FLOAT_EQ(bar.SizeDelta().x, 208);
    EXPECT_FALSE(game.top.levelShine->Object().IsActive());
}

TEST(TopMenuTest, OthersLetCurrencyFlyToTheirOwnTargets) {
    TopMenuGame game;
    int sum = 0, icons = 0;
    game.top.SeparateFlyCurrency(
        AssetKind::ENERGY, {}, [] { return Vector3(300, 300); }, 25, nullptr, nullptr,
        [&](int share) { sum += share, ++icons; }, game.Done());
    game.profile.SetStars(1);
    game.top.UpdateAllParameters(true, false, false);
    EXPECT_EQ(game.top.stars->GetText(), "1") << "nothing waits for it";
    game.shell.Run(3);
    EXPECT_EQ(sum, 25);
    EXPECT_EQ(icons, 11);
    EXPECT_GT(game.doneAt, 0);

    game.doneAt = -1;
    game.top.DropCurrency(AssetKind::ADS_VIEWS, {}, 5, game.Done());
    game.shell.Run(3);
    EXPECT_LT(game.doneAt, 0);
}

TEST(TopMenuTest, WhatIsMissingFliesFromTheMiddleOneAfterTheOther) {
    TopMenuGame game;
    EXPECT_FALSE(game.top.GetTweensFromCenter(false, false, false));
    game.profile.SetStars(303), game.profile.SetCredits(41), game.profile.SetEnergy(102);
    game.top.GetTweensFromCenter(true, true, true)();
    const auto flying = [&] {
        return std::vector{game.Flying("StarRotating"), game.Flying("RubyRotating"), game.Flying("EnergyRotating")};
    };
    EXPECT_EQ(flying(), (std::vector{3, 0, 0}));
    game.shell.Run(1.4);
    EXPECT_EQ(flying(), (std::vector{0, 1, 0}));
    game.shell.Run(1.2);
    EXPECT_EQ(flying(), (std::vector{0, 0, 2}));
    game.shell.Run(1.5);
    EXPECT_EQ(game.top.stars->GetText() + game.top.credits->GetText() + game.top.currentEnergyText->GetText(),
              "30341102");
}

// Below the counter; whoever shows it goes on when it has sunk.
TEST(TopMenuTest, SpentEnergySinksAndIsGone) {
    TopMenuGame game;
    const SceneObject& spent = game.top.spendEnergyInformer->Object();
    const double start = Clock::Get().Time();
    game.top.ShowSpendEnergyInformer(game.Done());
    game.shell.Run(0.3);
    EXPECT_TRUE(spent.IsActive());
    game.shell.Run(0.4);
    EXPECT_FALSE(spent.IsActive());
    EXPECT_NEAR(game.doneAt - start, 0.5, 0.1);
}

// Somebody else may end the twitch of a button that was tapped: the others must wake all the same.
TEST(TopMenuTest, AButtonActsOnceAndNeverSleepsForEver) {
    for (const bool hasHome : {true, false}) {
        TopMenuGame game;
        GameSettings::IsVisibleMeta = hasHome;  // the first configuration comes late
        game.shell.TapOn("Stars");
        EXPECT_NE(game.top.creditsBtn->IsInteractable(), hasHome);
        Tweens::Get().Stop(game.top.starsBtn->GetTransform());
        game.shell.Run(0.5);
        EXPECT_TRUE(game.top.creditsBtn->IsInteractable());
        EXPECT_EQ(Windows::IsOpen("StarInfo"), hasHome);
    }
    GameSettings::IsVisibleMeta = true;
}

}  // namespace
}  // namespace hearth
