/*
 * Runs a purchase paid for by watching a video, in a shop whose video ends at once but whose
 * server answer is held back, so that the waiting popup can be looked at both before and after an
 * error arrives.
 */
#include "board/rules/VideoReward.h"

#include "board/rules/BoardShop.h"
#include "tests/ui/TestShell.h"

namespace hearth {
namespace {

TEST(VideoReward, WhoWatchedForNothingIsTold) {
    struct Shop : BoardShop {
        bool IsVideoAvailable() const override { return true; }
        void ShowVideo(AdPlacementKind, Callback<void(bool)> onEnd) override { onEnd(true); }
        void BuyForVideo(const std::string&, AdPlacementKind, int, Callback<void(ServerResultCode)> onEnd) override {
            // Kept instead of called, so the purchase stays open until the test gives the answer
            // itself.
            answer = std::move(onEnd);
        }
        Callback<void(ServerResultCode)> answer;
    };
    TestShell shell;
    Shop shop;
    GameRegister::SetUnowned<BoardShop>(shop);
    EarnByVideo({.paymentKey = "RechargeGenerator.ads"});
    const Ref<SceneObject>& waiting = shell.root->Get<GuiInfo>()->loadingPopup;
    EXPECT_TRUE(waiting->IsActive());
    EXPECT_EQ(waiting->Get<CanvasGroup>()->Alpha(), 0) << "most answers are there before it is worth a look";
    shop.answer(ServerResultCode::ADVERTISING_VALIDATION_ERROR);
    EXPECT_FALSE(waiting->IsActive());
    EXPECT_TRUE(GameRegister::Get<MessageBoxService>().IsShown());
}

}  // namespace
}  // namespace hearth
