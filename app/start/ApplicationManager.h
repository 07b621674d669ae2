#pragma once

#include <memory>

#include "app/start/GamePlaceSwitch.h"
#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

struct GameRequest;
class IntroScreenHold;
class MainMenu;
class MessageBoxView;
class SceneObjectsContainer;
class TestMarker;
enum class ServerStatus : std::int32_t;
struct InitialSyncResponse;

// Turns the loaded content into a running game. The order in which the services come to life is written down once, in
// StartSteps.cpp; they make those that they need themselves. It ends with the first synchronisation: then the curtain
// rises over the board or the home.
class ApplicationManager : public Component {
    BOOST_DESCRIBE_CLASS(ApplicationManager, (Component), (), (), ())

public:
    // Filled in by the loader before this object is first active.
    Ref<MainMenu> mainMenu;
    Ref<SceneObjectsContainer> sceneObjects;
    Ref<TestMarker> testMarker;
    Ref<MessageBoxView> msgBox;
    Ref<SceneObject> loadingPopup;
    GamePlaceSwitch gamePlaceSwitch;

    // All services stand, and the first synchronisation has begun.
    bool IsInitialized() const { return isInitialized_; }
    // The player can play.
    bool IsPlaying() const { return isPlaying_; }

protected:
    void OnStart() override;
    void OnFrame() override;

private:
    void OnCloudAnswer(const std::string& error);
    void InitializeServices();  // at the first call only
    void StartAdvertising();
    void OnConsentHandled();
    void OnInitialSyncSucceeded(const InitialSyncResponse& response);
    void ShowFirstScreen();
    void OfferAccountLink();
    void OnServerStatus(const GameRequest& request, ServerStatus status, int elapsed, int frames);

    std::shared_ptr<IntroScreenHold> introHold_;
    bool hasServices_ = false, isInitialized_ = false, isPlaying_ = false;
    bool hasServerFailed_ = false;
};

}  // namespace hearth
