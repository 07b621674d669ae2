/*
 * Shows the intro, loads three bundles side by side, builds the scene from them and wakes the
 * application manager with its references filled in. LoadContent is a routine spread over many
 * frames; OnLoadCompleted hears of each bundle separately and puts failures on the curtain. The
 * handles belong to the component and are released with it.
 */
#include "app/start/AssetLoader.h"

#include "app/start/ApplicationManager.h"
#include "core/GameRegister.h"
#include "engine/base/Log.h"
#include "engine/content/ComponentType.h"
#include "engine/content/Instantiate.h"
#include "engine/sound/PlaylistController.h"
#include "hub/GuiInfo.h"
#include "hub/MainMenu.h"
#include "location/scene/SceneObjectsContainer.h"
#include "ui/curtain/IntroBehaviour.h"
#include "ui/curtain/IntroScreenLock.h"
#include "ui/popups/MessageBoxBehaviour.h"
#include "ui/popups/Windows.h"
#include "ui/settings/SettingsMenu.h"
#include "ui/settings/SoundPanel.h"
#include "ui/widgets/TestMarker.h"

namespace hearth {

HEARTHFOLD_COMPONENT(AssetLoader);

void AssetLoader::OnStart() {
    // The intro has to be active and bound to the lock before ShowIntro, and all this before
    // LoadContent takes its hold.
    introBehaviour_->Object().SetActive(true);
    GameRegister::Get<IntroScreenLock>().Bind(introBehaviour_);
    GameRegister::Get<IntroScreenLock>().ShowIntro();
    StartRoutine(LoadContent());
}

void AssetLoader::OnDestroyed() {
    audio_.Release();
    home_.Release();
    interface_.Release();
}

Routine AssetLoader::LoadContent() {
    const auto curtain = GameRegister::Get<IntroScreenLock>().Hold();
    co_await NextFrame();  // many desktops enlarge a new window, and loading would hold up the picture that fills it
    const auto audio = audio_.Load(), home = home_.Load(), interface = interface_.Load();
    for (const auto& load : {audio, home, interface})
        load.OnDone({this, [this](const LoadOperation<Ref<SceneObject>>& done) { OnLoadCompleted(done); }});
    co_await Until([=] { return audio.IsDone() && home.IsDone() && interface.IsDone(); });
    // One failure is enough to end here: nothing is instantiated, the manager stays asleep and
    // Release is not reached. OnLoadCompleted has the task of naming the cause.
    if (audio.Failure() || home.Failure() || interface.Failure()) co_return;

    SceneObject& sounds = Instantiate(*audio.Result());
    const Ref<GuiInfo> gui = Instantiate(*interface.Result()).Get<GuiInfo>();

    // These references must all be set before SetActive below, since InitializeServices uses them
    // without testing for null.
    applicationManager_->sceneObjects = Instantiate(*home.Result()).Get<SceneObjectsContainer>();
    applicationManager_->sceneObjects->DrawWhatStays();
    applicationManager_->mainMenu = gui->mainMenu;
    applicationManager_->testMarker = gui->testMarker;
    applicationManager_->msgBox = gui->msgBox;
    applicationManager_->loadingPopup = gui->loadingPopup;
    Windows::Find<SettingsMenu>()->Sound()->SetControllers(sounds.Find("soundController"),
                                                           sounds.Find("musicController"));
    applicationManager_->gamePlaceSwitch.mainThemeController =
        sounds.Find("musicController/MainThemeController")->Get<PlaylistController>();
    // What is destroyed are the loaded originals; the instances made from them above live on.
    for (const auto& load : {audio, home, interface}) load.Result()->Destroy();  // each of them is needed once only
    applicationManager_->Object().SetActive(true);
    // From then on the application holds it, until the player is known.
    co_await Until([this] { return applicationManager_->IsInitialized(); });
    // By now InitializeServices has taken introHold_, so the two holds overlap and the curtain
    // doesn't rise in between.
    curtain->Release();
}

void AssetLoader::OnLoadCompleted(const LoadOperation<Ref<SceneObject>>& load) {
    if (!load.Failure()) return;
    std::string message;
    try {
        // Called only to have the failure thrown, so that the catch clauses can tell a LoadError,
        // which knows its source, from other exceptions.
        load.Result();
    } catch (const LoadError& error) {
        message = "Unable to load asset bundle from: \n" + error.Source() + "\n" + error.Message();
    } catch (const std::exception& error) {
        message = error.what();
    }
    LogError(message);
    introBehaviour_->AddMessage(message);
}

}  // namespace hearth
