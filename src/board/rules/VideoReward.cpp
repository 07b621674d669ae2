/*
 * Runs the chain from a sync through the video to the server's reward. EarnByVideo starts the
 * sync, Watch shows the video and Buy asks for the reward. A step that fails or is no longer
 * needed ends the chain with onEnd(false).
 */
#include "board/rules/VideoReward.h"

#include "board/rules/BoardShop.h"
#include "core/GameRegister.h"
#include "data/sync/ProgressSyncService.h"
#include "notices/LoadingOverlay.h"
#include "notices/MessageBoxService.h"
#include "notices/PurchaseErrorMessages.h"

namespace hearth {

namespace {

LoadingOverlay& Overlay() {
    return GameRegister::Get<LoadingOverlay>();
}

void Buy(const VideoReward& reward) {
    Overlay().ShowFaded(1, 1);
    // Captured by value, since the answer may come after the caller's reward is gone.
    const auto onAnswer = [reward](ServerResultCode code) {
        Overlay().Hide();
        if (code != ServerResultCode::OK) PurchaseErrorMessages::ShowError(code);
        reward.onEnd(code == ServerResultCode::OK);
    };
    GameRegister::Get<BoardShop>().BuyForVideo(reward.paymentKey, reward.placement, reward.itemUid, onAnswer);
}

void Watch(const VideoReward& reward) {
    BoardShop& shop = GameRegister::Get<BoardShop>();
    Overlay().Hide();
    // What came by itself during the sync spares the player the video.
    if (reward.hasComeAnyway()) return reward.onEnd(false);
    if (!shop.IsVideoAvailable()) {
        PurchaseErrorMessages::ShowErrorToast("AdsNotAvailable", true);
        return reward.onEnd(false);
    }
    shop.ShowVideo(reward.placement, [reward](bool isWatched) {
        // Asked again, as time went by during the video; then nothing is bought.
        if (!isWatched || reward.hasComeAnyway()) return reward.onEnd(false);
        Buy(reward);
    });
}

}  // namespace

void EarnByVideo(const VideoReward& reward) {
    Overlay().ShowFaded(1, 1);
    GameRegister::Get<ProgressSyncService>().SyncIfNeedAndThen(
        [reward] { Watch(reward); },
        [reward](ServerResultCode code) {
            Overlay().Hide();
            GameRegister::Get<MessageBoxService>().ShowServerProblem(code);
            reward.onEnd(false);
        });
}

}  // namespace hearth
