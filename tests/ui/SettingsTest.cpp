#include <gtest/gtest.h>

#include "TestShell.h"
#include "core/GameSettings.h"
#include "engine/system/Preferences.h"
#include "engine/system/outside/LocalServices.h"
#include "engine/system/outside/OutsideServices.h"
#include "engine/ui/Toggle.h"
#include "tests/engine/system/ScriptedDevice.h"
#include "ui/settings/GraphicsPanel.h"
#include "ui/settings/SettingsMenu.h"
#include "ui/settings/SoundPanel.h"
#include "ui/settings/VibrationFeedback.h"

namespace hearth {
namespace {

struct SettingsTest : testing::Test {
    SettingsTest() {
        sound = &Scene::Get().Make("sounds");
        music = &Scene::Get().Make("music");
        settings->Sound()->SetControllers(sound, music);
    }
    void Open() {
        settings->Init();
        settings->Show();
        shell.Run(0.4);
    }
    std::string Stored(const char* key) const { return preferences.Text(key, "-"); }

    TestShell shell{{540, 960}};
    ScriptedDevice& device = ScriptedDevice::Use();
    Preferences& preferences = Preferences::Get();
    SettingsMenu* settings = Windows::Find<SettingsMenu>().Get();
    SceneObject *sound, *music;
};

TEST_F(SettingsTest, TheFirstStartWritesWhatTheDeviceSays) {
    struct Case {
        const char *device, *language;
    };
    for (const Case& c : {Case{"Russian", "Russian"}, Case{"Klingon", "English"}}) {
        preferences.Delete("Language");
        device.language = c.device;
        settings->Init();
        EXPECT_EQ(Localization::Get().Current(), c.language);
        EXPECT_EQ(Stored("Language"), c.language);
    }
    EXPECT_EQ(Stored("VibrationSettings"), "on");
    EXPECT_EQ(Stored("GraphicsSettings"), "medium");
    EXPECT_EQ(Stored("SoundSettings") + Stored("MusicSettings"), "--");
    EXPECT_TRUE(sound->IsActive() && music->IsActive());
}

TEST_F(SettingsTest, SwitchesActAtOnceAndAreRemembered) {
    Open();
    settings->Init();  // a new configuration
    GameRegister::Get<VibrationFeedback>().Vibrate();
    EXPECT_EQ(std::exchange(OutsideServices::Local<NoVibrator>().asked, {}),
              (std::vector<std::vector<std::int64_t>>{{0, 25}}));
    for (const char* row : {"Sound", "Vibration"}) shell.TapOn(std::string(row) + "/Switch");
    EXPECT_FALSE(sound->IsActive());
    EXPECT_TRUE(music->IsActive());
    GameRegister::Get<VibrationFeedback>().Vibrate();
    EXPECT_TRUE(OutsideServices::Local<NoVibrator>().asked.empty());
    EXPECT_EQ(Stored("SoundSettings") + Stored("MusicSettings") + Stored("VibrationSettings"), "off-off");
    EXPECT_EQ(Preferences().Text("SoundSettings"), "off") << "also after a crash";
    int changes = 0;
    settings->Graphics()->GraphicsSettingsChanged.Add([&] { ++changes; });
    shell.TapOn("High");
    EXPECT_TRUE(settings->Graphics()->High());
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(Stored("GraphicsSettings"), "high");
    settings->Init();
    EXPECT_FALSE(sound->IsActive());
    EXPECT_TRUE(settings->Graphics()->High());
}

TEST_F(SettingsTest, AnAdvertisementMutesWithoutTouchingTheChoice) {
    preferences.SetText("MusicSettings", "off");
    settings->Init();
    AdMediation& ads = *OutsideServices::Get().ads;
    ads.rewarded.Displayed.Raise({});
    ads.interstitial.Displayed.Raise({});  // the first one was never ended
    settings->Init();
    EXPECT_FALSE(sound->IsActive() || music->IsActive());
    ads.interstitial.Hidden.Raise({});
    EXPECT_TRUE(sound->IsActive());
    EXPECT_FALSE(music->IsActive());
    EXPECT_EQ(Stored("SoundSettings") + Stored("MusicSettings"), "-off");

    ads.rewarded.Displayed.Raise({});
    EXPECT_FALSE(sound->IsActive());
    ads.rewarded.DisplayFailed.Raise({});  // it broke off
    EXPECT_TRUE(sound->IsActive());
}

TEST_F(SettingsTest, AnotherLanguageIsSpokenAtOnce) {
    GameSettings::IsSocialNetworkButtonsEnabled = true;
    Open();
    EXPECT_TRUE(Scene::Get().Find("Pictures"));
    shell.TapOn("Language");
    shell.Run(0.4);
    EXPECT_FALSE(Scene::Get().Find("Sounds"));
    const auto& rows = Scene::Get().Find("LanguageRows")->Children();
    ASSERT_EQ(rows.size(), 2u);
    EXPECT_EQ(rows[0]->GetBelow<Text>()->GetText(), Localization::Get().Translate("English"));
    shell.Tap(rows[1]->GetTransform().Position().Flat());
    EXPECT_EQ(Stored("Language"), "Russian");
    shell.TapOn("CloseLanguages");
    shell.Run(1);
    EXPECT_EQ(shell.TextOf("Wipe"), Localization::Get().Translate("StartFromScratch", {}, true, "Russian"));
    EXPECT_FALSE(Scene::Get().Find("Pictures"));
    EXPECT_TRUE(Scene::Get().Find("RussianCommunity"));
    shell.TapOn("Terms");
    EXPECT_EQ(device.openedLinks.size(), 1u);
}

}  // namespace
}  // namespace hearth
