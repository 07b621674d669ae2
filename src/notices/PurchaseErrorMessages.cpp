/*
 * Turns the code of a failed purchase into words and chooses how the player sees them.
 * GetErrorText() gives a translated text, or an empty one where nothing should be said here;
 * ShowError() passes it to the caller's callback and then to a red toast or a message box. Both
 * services are fetched from GameRegister at each call, so they must be registered by then.
 */
#include "notices/PurchaseErrorMessages.h"

#include "core/GameRegister.h"
#include "core/LocalizedText.h"
#include "core/collections/EnumText.h"
#include "core/logging/MobileLogger.h"
#include "engine/base/Text.h"
#include "notices/MessageBoxService.h"
#include "notices/PopupMessage.h"
#include "protocol/ResultCodes.h"

namespace hearth {

using Code = ServerResultCode;
using ResultCodes::IsNetworkError, ResultCodes::IsNotEnough;

std::string PurchaseErrorMessages::GetErrorTitle() {
    return LocalizedText::Localize("error");
}

std::string PurchaseErrorMessages::GetErrorText(Code code) {
    // Of these the game tells by itself.
    if (IsNetworkError(code) || code == Code::ALREADY_WIPED) return {};
    // A code without a case of its own gets the general text.
    switch (code) {
        case Code::NOT_ENOUGH_STARS:
            return GetNotEnoughText(AssetKind::STARS);
        case Code::NOT_ENOUGH_CREDITS:
            return GetNotEnoughText(AssetKind::CREDITS);
        case Code::ALREADY_PURCHASED:
            return LocalizedText::Localize("AlredyPurchasedError");
        case Code::GAME_EVENT_VALIDATION_ERROR:
            return LocalizedText::Localize("EventIsOver");
        case Code::PURCHASE_CANCELED:
            return LocalizedText::Localize("PurchaseCancel");
        case Code::WIPE_LIMIT_REACHED:
            return LocalizedText::Localize("WipeLimitExhausted");
        default:
            return LocalizedText::Localize("PurchaseError");
    }
}

std::string PurchaseErrorMessages::GetNotEnoughText(AssetKind kind) {
    // The keys are looked up as they are spelled, so a change here needs the same change in the
    // translations.
    const char* const what = kind == AssetKind::CREDITS ? "NotEnoughCrystalls"
                             : kind == AssetKind::STARS ? "NotEnoughCoins"
                                                        : "";
    // Two lookups: the sentence, and the name of what is missing, which is put into it.
    return FormatOrPlain(LocalizedText::Localize("BankNotEnoughResources"), LocalizedText::Localize(what));
}

void PurchaseErrorMessages::ShowError(Code code, const std::string& argument,
                                      const Callback<void(const std::string&)>& onText) {
    std::string text = GetErrorText(code);
    // For a silent code `onText` isn't called either, so a caller can't take it as a sign that
    // ShowError() has run.
    if (text.empty()) return;
    if (!argument.empty()) text = FormatOrPlain(text, argument);
    // Called after the argument was filled in, so the callback gets the very text that the player
    // sees.
    onText.CallIfAlive(text);
    MobileLogger::Log("BankMessage.ShowError($" + EnumText(code));
    if (IsNotEnough(code))
        ShowErrorToast(text, false);
    else
        ShowErrorBox(GetErrorTitle(), text);
}

void PurchaseErrorMessages::ShowErrorToast(const std::string& text, bool localize) {
    // With `localize` the text is a key. What is already translated must come with false, or it
    // would be looked up again.
    GameRegister::Get<PopupMessage>().Show(localize ? LocalizedText::Localize(text) : text, PopupTextColors::Red);
}

void PurchaseErrorMessages::ShowErrorBox(const std::string& title, const std::string& text) {
    GameRegister::Get<MessageBoxService>().ShowMessage(title, text);
}

void PurchaseErrorMessages::ShowNotEnough(AssetKind kind) {
    ShowErrorToast(GetNotEnoughText(kind), false);
}

void PurchaseErrorMessages::ShowInternetRequired() {
    ShowErrorToast("InternetConnectionRequired", true);
}

void PurchaseErrorMessages::ShowRetryLater(Code code, bool skipNetworkCodes) {
    // Without the flag, network errors are shown as well, with their number like any other code.
    if (skipNetworkCodes && IsNetworkError(code)) return;
    ShowErrorToast(LocalizedText::Localize("ErrorRetryLater", std::to_string(static_cast<int>(code))), false);
}

bool PurchaseErrorMessages::IsToastCode(Code code) {
    // Wider than the choice in ShowError(), where network codes never get as far as a toast
    // because their text is empty.
    return IsNetworkError(code) || IsNotEnough(code);
}

}  // namespace hearth
