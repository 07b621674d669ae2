/*
 * Asks for asset bundles that exist and for one that doesn't, and gathers every answer in `told`.
 * Answers come only while the shell runs, so nothing may be heard right after a request. Loading
 * hands out the inactive template, instantiating an active copy.
 */
#include "services/rules/AssetBundleService.h"
#include "tests/engine/system/ScriptedDevice.h"
#include "tests/ui/TestShell.h"

namespace hearth {
namespace {

TEST(AssetBundles, AreLoadedByKeyAndMissedOnlyWithThePlayersWord) {
    TestShell shell;
    ScriptedDevice& device = ScriptedDevice::Use();
    AssetBundleService& assets = GameRegister::Get<AssetBundleService>();
    std::string told;
    const auto loaded = [&](const Ref<SceneObject>& object) {
        told += object->Name() + (object->IsActive() ? " copy " : " template ");
    };
    const auto failed = [&] { told += "failed "; };
    assets.LoadAssetBundle("green_button", loaded, failed);  // both begin before the list is up to date
    assets.InstantiateAssetBundle("green_button", loaded, failed);
    assets.CheckResourceExists("nowhere", [&](bool exists) { told += exists ? "there " : "not there "; });
    EXPECT_EQ(told, "");
    shell.Run(0.5);
    EXPECT_EQ(told, "not there green_button template green_button copy ");

    told.clear();
    PrintLog(false);
    assets.LoadAssetBundle("nowhere", loaded, failed);
    shell.Run(0.5);
    EXPECT_EQ(told, "failed ");
    device.isOnline = false;
    // Offline, a missing bundle isn't given up at once: the failure waits behind a message box.
    assets.InstantiateAssetBundle("nowhere", loaded, failed);
    shell.Run(0.5);
    PrintLog(true);
    EXPECT_EQ(told, "failed ");
    EXPECT_TRUE(GameRegister::Get<MessageBoxService>().IsShown());
    // The box has to outlast the back key, since its Ok is tapped next. The second "failed " comes
    // after that.
    shell.Back();
    shell.TapOn("Ok");
    shell.Run(0.5);
    EXPECT_EQ(told, "failed failed ");
}

}  // namespace
}  // namespace hearth
