/*
 * Feeds configurations to the game and looks at what becomes of them: the settings, the items, the
 * version in force and what a follower hears. Push scripts the answer and sends a request to fetch
 * it, so the configuration has been handled when it returns. Building a new SyncGame stands for a
 * restart, which begins with what the device has kept.
 */
#include "SyncGame.h"
#include "data/resources/ResourceManager.h"
#include "protocol/message/AccountMessages.h"
#include "protocol/message/ConfigsPush.h"

namespace hearth {
namespace {

struct ConfigServiceTest : ScriptedSyncTest {
    void Push(const std::string& version, const std::map<std::string, std::string>& parameters,
              ConfigsPush::Table<ItemConfigRecord> items = {}) {
        const auto push = std::make_shared<ConfigsPush>();
        push->configVersion = version;
        push->parameters = parameters;
        push->items = std::move(items);
        Reply([=](const GameRequest&) -> Answer { return {push}; });
        // The name itself is of no interest: a request must go out so that its answer can bring
        // the push.
        game->client.Send(MakeShared<ProfileNameRequest>());
        game->Settle();
    }
    ConfigService& Configs() const { return GameRegister::Get<ConfigService>(); }

    const std::vector<ItemConfigRecord> mug{{.id = 10001, .level = 1, .family = "mug"}};
};

TEST_F(ConfigServiceTest, ParametersBecomeSettings) {
    EXPECT_FALSE(Configs().IsConfigActual());
    const auto& resources = GameRegister::Get<ResourceManager>();
    Push("1",
         {{"IsInterstitialEnabled", "1"},
          {"IsHalloweenPopupEnabled", "1"},
          {"RateAppPopupLevel", "3"},
          {"bubble.price.multiplier", "1.5"},
          {"wheel.reward.multiplier", "2"}},
         mug);
    EXPECT_TRUE(Configs().IsConfigActual());
    EXPECT_TRUE(GameSettings::IsInterstitialEnabled && GameSettings::IsHalloweenPopupEnabled);
    EXPECT_EQ(GameSettings::RateAppPopupLevel, 3);
    EXPECT_EQ(resources.BubblePriceMultiplier, 1.5f);
    EXPECT_EQ(resources.WheelRewardMultiplier, 2);
    // What a later one doesn't speak of stays, but for the seasons.
    Push("2", {{"IsInterstitialEnabled", "2"}});
    // The value "2" doesn't count as a yes, and the popup's setting, which this push leaves out,
    // falls back to false.
    EXPECT_FALSE(GameSettings::IsInterstitialEnabled || GameSettings::IsHalloweenPopupEnabled);
    EXPECT_EQ(GameSettings::RateAppPopupLevel, 3);
    EXPECT_TRUE(resources.GetItem(10001));
}

TEST_F(ConfigServiceTest, WhatIsFaultyStaysAsItWas) {
    const auto& resources = GameRegister::Get<ResourceManager>();
    Push("1", {{"RateAppPopupLevel", "3"}, {"level.up.auto", "1"}}, mug);
    // The same item id comes twice and "no" is no value for level.up.auto, so the items and that
    // setting stay, while RateAppPopupLevel from the same push is taken.
    Push("2", {{"RateAppPopupLevel", "4"}, {"level.up.auto", "no"}}, std::vector{mug.front(), mug.front()});
    EXPECT_TRUE(Configs().IsConfigActual());
    EXPECT_TRUE(resources.GetItem(10001));
    EXPECT_EQ(GameSettings::RateAppPopupLevel, 4);
    EXPECT_TRUE(GameSettings::LevelUpAuto);
    // The next start begins with the last whole one, and knows that there is a newer.
    game.reset();
    // The old game must be gone by now: the assignment alone would build the new one while the old
    // one still lives.
    game = std::make_unique<SyncGame>();
    EXPECT_TRUE(GameRegister::Get<ResourceManager>().GetItem(10001));
    EXPECT_EQ(Configs().AppliedConfigVersion(), "1");
    EXPECT_FALSE(Configs().IsConfigActual());
}

TEST_F(ConfigServiceTest, WhoeverComesLateHearsTheOneThatIsInForce) {
    std::string heard;
    const auto follow = [&] {
        Configs().Follow([&](const ConfigsPush& config) { heard += config.configVersion + " "; });
    };
    follow();
    EXPECT_EQ(heard, "");
    Push("1", {}, mug);
    game.reset();
    game = std::make_unique<SyncGame>();
    follow();
    EXPECT_EQ(heard, "1 1 ") << "also the one that the device has kept";
    Push("2", {});
    // There is one 2 only, as the follower of the first game has gone with that game.
    EXPECT_EQ(heard, "1 1 2 ");
}

TEST_F(SyncTest, BeforeARestartThatIsAskedForTheProgressIsSent) {
    SyncGame& play = Start();
    server->PushConfigs(ConfigUpdateType::FORCED);
    play.Merge(4 * 7 + 2);
    play.client.Send(MakeShared<ProfileNameRequest>());
    play.engine.RunFor(0.3);
    // Empty records mean that the merge in cell 30 has gone out within these 0.3 seconds.
    EXPECT_TRUE(play.records.IsEmpty());
    ExpectSameAsServer();
}

}  // namespace
}  // namespace hearth
