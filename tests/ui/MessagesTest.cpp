#include <gtest/gtest.h>
#include <sys/mount.h>

#include "TestShell.h"
#include "core/LocalizedText.h"
#include "engine/ui/TextField.h"
#include "notices/PurchaseErrorMessages.h"
#include "notices/Toast.h"
#include "tests/AskApart.h"
#include "ui/popups/AdvertisingRewardsPopup.h"
#include "ui/popups/CaptchaPopup.h"
#include "ui/popups/ConfirmationPopup.h"

namespace hearth {
namespace {

struct MessagesTest : testing::Test {
    TestShell shell{{540, 960}};
    MessageBoxService& box = GameRegister::Get<MessageBoxService>();
    std::string told;
    Action Tell(std::string what) {
        return [this, what] { told += what; };
    }
};

TEST_F(MessagesTest, BoxesComeOneAfterAnother) {
    box.ShowWithAction("First", "1", Tell("1"), "Go");
    box.ShowChoice("Second", "2", [this](bool yes) { told += yes ? "y" : "n"; });
    box.ShowMessage("Third", "3");
    shell.Run(0.3);
    EXPECT_EQ(shell.TextOf("Title"), "First");
    EXPECT_EQ(shell.TextOf("Ok"), "Go");
    shell.TapOn("Ok");
    EXPECT_EQ(told, "1") << "at once, not when the box is gone";
    shell.Run(1.5);
    EXPECT_EQ(shell.TextOf("Title"), "Second");
    EXPECT_EQ(shell.TextOf("Cancel"), LocalizedText::Localize("cancel"));
    shell.TapOn("Cancel");
    shell.Run(1.5);
    EXPECT_EQ(told, "1n");
    EXPECT_EQ(shell.TextOf("Title"), "Third");
    EXPECT_EQ(shell.TextOf("Cancel"), "(not there)");
    shell.TapOn("Ok");
    shell.Run(2);
    EXPECT_FALSE(box.IsShown());
}

TEST_F(MessagesTest, WhileABoxMovesItsButtonsDoNothing) {
    box.ShowChoice("?", "", [this](bool yes) { told += yes ? "y" : "n"; });
    shell.Run(0.1);
    shell.TapOn("Ok");
    shell.Back();
    EXPECT_EQ(told, "");
    shell.Run(0.3);
    shell.TapOn("Ok");
    shell.Back();
    shell.Run(1);
    EXPECT_EQ(told, "y") << "the answer is given once";
    EXPECT_FALSE(box.IsShown());
}

TEST_F(MessagesTest, BackClosesABoxWithoutItsActionUnlessItMustBeAnswered) {
    box.ShowWithAction("News", "", Tell("a"));
    shell.Run(0.3);
    shell.Back();
    shell.Run(1.5);
    EXPECT_FALSE(box.IsShown());
    box.Show({.title = "Start again", .text = "", .onOk = Tell("b"), .mustBeAnswered = true});
    shell.Run(0.3);
    shell.Back();
    shell.Run(1);
    EXPECT_TRUE(box.IsShown());
    shell.TapOn("Ok");
    EXPECT_EQ(told, "b");
}

TEST_F(MessagesTest, ATapBesideAQuestionDismissesItAndTheNextBoxIsNotLost) {
    const Vector2 outside{270, 900};
    box.ShowMessage("News", "");
    shell.Run(0.3);
    shell.Tap(outside);
    EXPECT_TRUE(box.IsShown());
    shell.TapOn("Ok");
    shell.Run(1.5);

    box.ShowChoice("?", "", [this](bool) { told += "answered"; });
    shell.Run(0.3);
    box.Hide();
    shell.Tap(outside);  // gone in the middle of its closing
    EXPECT_FALSE(box.IsShown());
    box.ShowMessage("Important", "");
    shell.Run(2);
    EXPECT_EQ(shell.TextOf("Title"), "Important");
    EXPECT_EQ(told, "");

    shell.TapOn("Ok");
    shell.Run(1.5);
    box.ShowMessage("Anywhere", "", true);
    shell.Run(0.3);
    EXPECT_EQ(shell.TextOf("Ok"), "(not there)");
    shell.Tap(outside);
    shell.Run(1);
    EXPECT_FALSE(box.IsShown());
}

TEST_F(MessagesTest, ServerProblemsNameTheirNumber) {
    box.ShowServerProblem(ServerResultCode::ALREADY_WIPED);
    shell.Run(0.3);
    EXPECT_FALSE(box.IsShown()) << "of this the game tells by itself";
    box.ShowServerProblem(ServerResultCode::NET_CONNECT_ERROR);
    shell.Run(0.3);
    EXPECT_NE(shell.TextOf("Message").find("(23)"), std::string::npos);
}

TEST_F(MessagesTest, AFullDiskIsNamedInPlaceOfTheServer) {
    const auto fillDisk = [] {
        return unshare(CLONE_NEWUSER | CLONE_NEWNS) == 0 &&
               mount("none", DataFolder().c_str(), "tmpfs", 0, "size=64k") == 0;
    };
    const auto isNamed = AskApart(fillDisk, [this] {
        box.ShowServerProblem(ServerResultCode::NET_CONNECT_ERROR);
        return shell.TextOf("Message") == LocalizedText::Localize("DiskFull");
    });
    if (!isNamed) GTEST_SKIP() << "this machine doesn't lend a disk";
    EXPECT_TRUE(*isNamed);
}

struct ToastsTest : MessagesTest {
    PopupMessage& toasts = GameRegister::Get<PopupMessage>();

    // The words on the screen, the newest last.
    std::string Seen() const {
        std::string seen;
        for (const Ref<SceneObject>& toast : shell.menu->popupMessage->pool->ActiveObjects())
            seen += toast->GetBelow<Text>()->GetText();
        return seen;
    }
};

TEST_F(ToastsTest, SayNothingTwiceAtOnce) {
    for (const char* text : {"A", "b", "A", "b"}) toasts.Show(text);
    shell.Run(2);
    EXPECT_EQ(Seen(), "Ab");
    shell.Run(2);
    toasts.Show("A");
    EXPECT_EQ(Seen(), "AbA") << "it is no answer to what was done now";
}

TEST_F(ToastsTest, WhoShallTryAgainLaterIsToldTheNumberUnlessTheConnectionIsToBlame) {
    PurchaseErrorMessages::ShowRetryLater(ServerResultCode::NET_CONNECT_ERROR, true);
    EXPECT_EQ(Seen(), "");
    PurchaseErrorMessages::ShowRetryLater(ServerResultCode::NET_CONNECT_ERROR, false);
    EXPECT_NE(Seen().find("(23)"), std::string::npos);
}

TEST_F(ToastsTest, WaitUntilTheOneBeforeCouldBeRead) {
    toasts.Show("A\nA");
    toasts.Show("b");
    toasts.Show("c");
    toasts.Show("H", PopupTextColors::Red, ToastPriority::High);
    toasts.Show("I", PopupTextColors::Red, ToastPriority::High);
    toasts.ShowFixed("!", PopupTextColors::White, 0.5);
    EXPECT_EQ(Seen(), "A\nA!");
    Clock::Get().SetTimeScale(0.5);  // only the fixed one keeps the game's time
    shell.Run(0.9);
    EXPECT_EQ(Seen(), "A\nA!");
    shell.Run(0.5);
    EXPECT_EQ(Seen(), "A\nA");
    shell.Run(0.2);
    EXPECT_EQ(Seen(), "A\nAH");
    shell.Run(0.8);
    EXPECT_EQ(Seen(), "A\nAHI");
    shell.Run(1.6);
    EXPECT_EQ(Seen(), "A\nAHIbc");
    shell.Run(6.5);
    EXPECT_EQ(Seen(), "");
}

TEST_F(MessagesTest, TheCaptchaTakesTheRightCodeOnly) {
    CaptchaPopup& captcha = *Windows::Find<CaptchaPopup>();
    const auto type = [&](const std::string& text) {
        captcha.Show("Sure?", [this](const std::string& code) { told += code; });
        shell.Run(0.3);
        const std::string code = shell.TextOf("Code");
        EXPECT_EQ(code.size(), 4u);
        EXPECT_NE(shell.TextOf("Hint"), "(not there)");
        shell.TapOn("Input");
        EXPECT_EQ(shell.TextOf("Hint"), "(not there)");
        Input::Get().Type(text.empty() ? code + "5" : text);
        shell.Run(0.1);
        shell.TapOn("Ok");
        shell.Run(1);
        EXPECT_FALSE(captcha.IsActiveAndEnabled());
        return code;
    };
    const std::string code = type("");
    EXPECT_EQ(told, code) << "what goes beyond four digits isn't taken";
    type(" ");
    EXPECT_FALSE(box.IsShown());
    type("42");
    EXPECT_EQ(told, code);
    EXPECT_TRUE(box.IsShown());
}

TEST_F(MessagesTest, BackSaysNoToAConfirmation) {
    ConfirmationPopup& popup = *Windows::Find<ConfirmationPopup>();
    const auto ask = [&](auto answer) {
        popup.Show("TutorialSkipTitle", "cancel", "TutorialSkipButton",
                   [&] { told += popup.IsCancel() ? "no " : "yes "; });
        shell.Run(0.3);
        answer();
        shell.Run(1);
    };
    ask([&] { shell.Back(); });
    ask([&] { shell.TapOn("Accept"); });
    ask([&] { shell.TapOn("Cancel"); });
    EXPECT_EQ(told, "no yes no ");
}

TEST_F(MessagesTest, WhatWasWatchedForIsTakenOnce) {
    AdvertisingRewardsPopup& popup = *Windows::Find<AdvertisingRewardsPopup>();
    const auto show = [&](bool hasNext) {
        popup.Show({.productType = BankProductType::CREDITS_ADS,
                    .hasNext = hasNext,
                    .onWatch = Tell("watch "),
                    .onCollect = Tell("collect "),
                    .onLeft = Tell("left ")});
        shell.Run(0.3);
    };
    show(false);
    EXPECT_EQ(shell.TextOf("Watch"), "(not there)");
    popup.OnCollect();
    popup.OnCollect();
    shell.Run(1);
    show(true);
    EXPECT_EQ(shell.TextOf("Collect"), "(not there)");
    EXPECT_EQ(shell.TextOf("Timer/Caption"), LocalizedText::Localize("AdvertisingRewardsTimerTitle") + " 4 " +
                                                 LocalizedText::Localize("SecondsShort"));
    shell.Run(4);
    shell.TapOn("Watch");  // there is no video yet
    shell.Run(1);
    EXPECT_TRUE(popup.IsActiveAndEnabled());
    popup.OnWatch();
    EXPECT_EQ(told, "collect ");
    shell.Run(1);
    show(true);
    shell.Back();
    shell.Run(1);
    EXPECT_EQ(told, "collect watch left ");
}

TEST_F(MessagesTest, TheOverlayTakesTheTapsBeforeItIsSeen) {
    LoadingOverlay& overlay = GameRegister::Get<LoadingOverlay>();
    ConfirmationPopup& popup = *Windows::Find<ConfirmationPopup>();
    popup.Show("", "", "", nullptr);
    shell.Run(0.3);
    overlay.ShowFaded(2, 1);
    shell.TapOn("Accept");
    shell.Run(1);
    EXPECT_TRUE(popup.IsActiveAndEnabled());
    EXPECT_EQ(shell.root->Get<GuiInfo>()->loadingPopup->Get<CanvasGroup>()->Alpha(), 0);
    overlay.Hide();
    shell.TapOn("Accept");
    shell.Run(1);
    EXPECT_FALSE(popup.IsActiveAndEnabled());
}

}  // namespace
}  // namespace hearth
