/*
 * Leads the player through a wipe: StartWipe warns, AskForCode gets the code, SendWipe asks the
 * server, and AskToRestart ends the game. The device's own data is left alone until the server has
 * agreed and the game is about to end, so a refusal or a lost connection costs nothing.
 * AskToRestart can also be entered directly, without the steps before it.
 */
#include "ui/settings/ProgressWipeService.h"

#include "core/GameRegister.h"
#include "core/LocalizedText.h"
#include "data/model/PlayerProfile.h"
#include "data/store/PlayerProfileRepository.h"
#include "data/store/SyncRecordsTable.h"
#include "engine/system/Application.h"
#include "engine/system/Device.h"
#include "notices/LoadingOverlay.h"
#include "notices/MessageBoxService.h"
#include "notices/PurchaseErrorMessages.h"
#include "protocol/message/SyncMessages.h"
#include "protocol/record/ProfileRecords.h"
#include "ui/popups/CaptchaPopup.h"
#include "ui/popups/Windows.h"

namespace hearth {

namespace {

// Wipes before it asks the device to quit, so the data is gone by the time the game begins to end.
void WipeDeviceAndQuit() {
    ProgressWipeService::WipeDevice();
    Device::Get().Quit();
}

void OnFailed(ServerResultCode code) {
    GameRegister::Get<LoadingOverlay>().Hide();
    PurchaseErrorMessages::ShowError(code);
}

}  // namespace

void ProgressWipeService::StartWipe() {
    MessageBoxService& box = GameRegister::Get<MessageBoxService>();
    const std::string title = LocalizedText::Localize("Attention");
    // With no wipes left the player gets only a message, and neither the code window nor the
    // request follows.
    if (profile_.wipesRemaining <= 0) return box.ShowMessage(title, LocalizedText::Localize("WipeLimitExhausted"));
    const auto onResult = [this](bool isYes) {
        if (isYes) AskForCode();
    };
    box.Show({.title = title, .text = LocalizedText::Localize("WipeWarning"), .onResult = onResult, .takesAway = true});
}

void ProgressWipeService::AskForCode() {
    Windows::Find<CaptchaPopup>()->Show(LocalizedText::Localize("StartFromScratch"),
                                        {this, &ProgressWipeService::SendWipe});
}

void ProgressWipeService::SendWipe(const std::string& code) {
    const auto request = MakeShared<WipeProgressRequest>();
    request->confirmationCode = code;
    // What is bought or handed in until then would come to the new house.
    const auto waiting = std::make_shared<Holds::Hold>(GameRegister::Get<LoadingOverlay>().Hold());
    client_.Send<WipeProgressResponse>(
        request,
        [=, this](const WipeProgressResponse& response) {
            *waiting = nullptr;
            // An answer that arrives can still be a refusal; it is handled just like a request
            // that failed.
            if (!response.IsOk()) return OnFailed(response.ResultCode());
            AskToRestart("WipeRestartApplicationMessage");
        },
        [=](ServerResultCode code) {
            *waiting = nullptr;
            OnFailed(code);
        });
}

void ProgressWipeService::AskToRestart(std::string_view text) {
    // exchange returns the old value: false on the first call, which goes on, and true on later
    // ones, which stop here. Nothing sets the flag back, so the quit handler is added only once by
    // this object.
    if (std::exchange(hasAsked_, true)) return;
    // Also when the player closes the window in place of the box.
    Application::Get().Quitting.Add(&ProgressWipeService::WipeDevice);
    GameRegister::Get<MessageBoxService>().Show({.title = LocalizedText::Localize("AskRestartApplicationTitle"),
                                                 .text = LocalizedText::Localize(text),
                                                 .onOk = &WipeDeviceAndQuit,
                                                 .mustBeAnswered = true});
}

// Clears both the records table and the stored profile, so neither is left with the old progress
// while the other is empty.
void ProgressWipeService::WipeDevice() {
    GameRegister::Get<SyncRecordsTable>().Wipe();
    GameRegister::Get<PlayerProfileRepository>().Wipe();
}

}  // namespace hearth
