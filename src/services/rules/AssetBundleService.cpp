/*
 * Fetches content by key, but first waits until the list of what there is has been checked for
 * changes. WhenUpToDate is the gate: loads and existence checks pass through it, and it runs
 * BringUpToDate as a coroutine until one has ended. A failed load goes to ShowNetworkErrorOr,
 * which runs the caller's onFail at once or after the player has answered a box.
 */
#include "services/rules/AssetBundleService.h"

#include "core/GameRegister.h"
#include "core/LocalizedText.h"
#include "core/Wait.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/content/AssetReference.h"
#include "engine/content/Instantiate.h"
#include "engine/system/Device.h"
#include "notices/MessageBoxService.h"

namespace hearth {

namespace {

Routine BringUpToDate() {
    const auto changed = assets::CheckForUpdates();
    co_await Until([=] { return changed.IsDone(); });
    // A failed check ends the routine like an empty one, so the game goes on with the list it has.
    if (!changed.HasSucceeded() || changed.Result().empty()) co_return;
    const auto update = assets::Update();
    co_await Until([=] { return update.IsDone(); });
}

}  // namespace

void AssetBundleService::Init() {
    WhenUpToDate(nullptr);
}

// Several may begin side by side; looking twice harms nobody.
void AssetBundleService::WhenUpToDate(Action action) {
    if (isUpToDate_) return action.CallIfAlive();
    CoroutineManager::Start(BringUpToDate(), [this, action] {
        // Set when the routine has ended, also after a failed check; later calls then pass
        // straight through.
        isUpToDate_ = true;
        action.CallIfAlive();
    });
}

bool AssetBundleService::IsInternetReachable() const {
    return Device::Get().IsInternetReachable();
}

void AssetBundleService::InstantiateAssetBundle(const std::string& key, OnLoaded onSuccess, Action onFail) {
    const auto copy = [onSuccess](const Ref<SceneObject>& loaded) { onSuccess.CallIfAlive(&Instantiate(*loaded)); };
    Load("InstantiateAssetBundle", key, copy, std::move(onFail));
}

void AssetBundleService::LoadAssetBundle(const std::string& key, OnLoaded onSuccess, Action onFail) {
    Load("LoadAssetBundle", key, std::move(onSuccess), std::move(onFail));
}

void AssetBundleService::Load(const std::string& operation, const std::string& key, OnLoaded onSuccess, Action onFail) {
    // The key and both callbacks are copied, since the answer can come long after the caller's
    // arguments are gone.
    WhenUpToDate([=, this] {
        assets::Load(key).OnDone([=, this](const LoadOperation<Ref<SceneObject>>& load) {
            if (load.HasSucceeded()) return onSuccess.CallIfAlive(load.Result());
            LogError(Format("AssetBundleService, {0} Failed, key: {1}", operation, key));
            ShowNetworkErrorOr(onFail);
        });
    });
}

void AssetBundleService::CheckResourceExists(const std::string& key, Callback<void(bool)> callback) {
    WhenUpToDate([key, callback] { callback.CallIfAlive(assets::Has(key)); });
}

// With the network there, onContinue runs at once; without it, only when the box is answered.
void AssetBundleService::ShowNetworkErrorOr(Action onContinue) const {
    if (IsInternetReachable()) return onContinue.CallIfAlive();
    const std::string text = LocalizedText::Localize("NetworkError");
    GameRegister::Get<MessageBoxService>().Show(
        {.title = text, .text = text, .onOk = std::move(onContinue), .mustBeAnswered = true});
}

}  // namespace hearth
