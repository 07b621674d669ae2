#include <gtest/gtest.h>

#include "../engine/frame/TestEngine.h"
#include "app/start/ApplicationManager.h"
#include "board/screen/MergeMenu.h"
#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "data/model/PlayerProfile.h"
#include "engine/base/ContentFolder.h"
#include "engine/base/Files.h"
#include "engine/content/Instantiate.h"
#include "engine/content/Templates.h"
#include "engine/draw/Screen.h"
#include "engine/system/Localization.h"
#include "server/LocalServer.h"

namespace hearth {
namespace {

struct StartTest : testing::Test {
    TestEngine test;
    std::filesystem::path folder = DataFolder() / "start-test";
    LocalServer server{{.content = ContentFolder() / "server", .data = folder}};
    Ref<ApplicationManager> application;

    StartTest() {
        Localization::Get().Load(ContentFolder() / "texts");
        GameSettings::MainServer = {"Local", server.Url(), server.StatsUrl(), true};
    }
    void Start() {
        application = Instantiate(*Templates::Get().Find("start")).GetBelow<ApplicationManager>(true);
    }
    bool WaitUntilPlaying(double seconds) {
        for (double waited = 0; waited < seconds && !application->IsPlaying(); waited += 0.1) test.engine.RunFor(0.1);
        return application->IsPlaying();
    }
};

TEST_F(StartTest, BringsTheServicesToLifeInTheirOrderAndOpensTheBoard) {
    Start();
    ASSERT_TRUE(WaitUntilPlaying(15));
    std::vector<std::string_view> expected;
    for (const ApplicationManager::Step& step : ApplicationManager::Steps())
        if (step.run) expected.push_back(step.name);
    EXPECT_EQ(application->StepsDone(), expected);
    test.engine.RunFor(2);
    EXPECT_TRUE(MergeMenu::Get().IsActiveAndEnabled());
    EXPECT_GT(GameRegister::Get<PlayerProfile>().Id(), 0);
}

}  // namespace
}  // namespace hearth
