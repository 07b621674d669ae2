#pragma once

#include <array>

#include "engine/content/AssetReference.h"
#include "engine/frame/Routine.h"
#include "engine/record/Record.h"

namespace hearth {

class ApplicationManager;
class IntroBehaviour;

// The first thing that runs: it lowers the curtain, loads what is heard and seen, hands the parts to the application
// manager and wakes that. What can't be loaded is named on the curtain, which then stays.
class AssetLoader : public Component {
    BOOST_DESCRIBE_CLASS(AssetLoader, (Component), (), (), (introBehaviour_, applicationManager_))

protected:
    void OnStart() override;
    void OnDestroyed() override;

private:
    Routine LoadContent();
    void OnLoadCompleted(const LoadOperation<Ref<SceneObject>>& load);

    Ref<IntroBehaviour> introBehaviour_;
    Ref<ApplicationManager> applicationManager_;
    AssetReference audio_{"audio"}, home_{"home"}, interface_{"interface"};
};

}  // namespace hearth
