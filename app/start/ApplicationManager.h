#pragma once

#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "app/start/GamePlaceSwitch.h"
#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

struct GameRequest;
class IntroScreenHold;
class MainMenu;
class MessageBoxBehaviour;
class SceneObjectsContainer;
class TestMarker;
enum class ServerStatus : std::int32_t;
struct InitialSyncResponse;

// Turns the loaded content into a running game. The order in which the services come to life is written down once, in
// the table of steps; they make those that they need themselves. It ends with the first synchronisation: then the
// curtain rises over the board.
class ApplicationManager : public Component {
    BOOST_DESCRIBE_CLASS(ApplicationManager, (Component), (), (), ())

public:
    // Filled in by the loader before this object is first active.
    Ref<MainMenu> mainMenu;
    Ref<SceneObjectsContainer> sceneObjects;
    Ref<TestMarker> testMarker;
    Ref<MessageBoxBehaviour> msgBox;
    Ref<SceneObject> loadingPopup;
    GamePlaceSwitch gamePlaceSwitch;

    // One thing that the start does. What belongs to a feature that is not built yet has no operation and is skipped.
    struct Step {
        std::string_view name;
        void (*run)(ApplicationManager& self);
    };
    static std::span<const Step> Steps();
    // Those that have run, in their order.
    const std::vector<std::string_view>& StepsDone() const { return stepsDone_; }

    // All services stand, and the first synchronisation has begun.
    bool IsInitialized() const { return isInitialized_; }
    // The player can play.
    bool IsPlaying() const { return isPlaying_; }

protected:
    void OnStart() override;
    void OnFrame() override;

private:
    friend struct StartSteps;

    void InitializeServices();
    void StartAdvertising();
    void OnConsentHandled();
    void OnInitialSyncSucceeded(const InitialSyncResponse& response);
    void ShowFirstScreen();
    void OfferAccountLink();
    void OnServerStatus(const GameRequest& request, ServerStatus status, int elapsed, int frames);

    std::vector<std::string_view> stepsDone_;
    std::shared_ptr<IntroScreenHold> introHold_;
    bool isInitialized_ = false, isPlaying_ = false;
    bool hasServerFailed_ = false;
};

}  // namespace hearth
