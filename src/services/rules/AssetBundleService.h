#pragma once

#include <string>

#include "engine/content/LoadOperation.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

// Content that is loaded by its key while the game runs. Before the first piece it brings the list of what there is up
// to date. When something is missing and the network too, the player hears of it before the game goes on without.
class AssetBundleService {
public:
    using OnLoaded = Callback<void(const Ref<SceneObject>&)>;

    void Init();
    bool IsInternetReachable() const;

    // Gives a copy in the scene, or the template to be copied.
    void InstantiateAssetBundle(const std::string& key, OnLoaded onSuccess, Action onFail = nullptr);
    void LoadAssetBundle(const std::string& key, OnLoaded onSuccess, Action onFail = nullptr);
    void CheckResourceExists(const std::string& key, Callback<void(bool)> callback);

private:
    void Load(const std::string& operation, const std::string& key, OnLoaded onSuccess, Action onFail);
    void WhenUpToDate(Action action);
    void ShowNetworkErrorOr(Action onContinue) const;

    bool isUpToDate_ = false;
};

}  // namespace hearth
