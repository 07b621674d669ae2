#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "protocol/ServerResultCode.h"
#include "protocol/record/AwardRecords.h"

namespace hearth {

// Tells the player why something could not be bought: in red over the screen when something is missing, in a box when
// there is more to it. What the connection is to blame for says itself elsewhere.
namespace PurchaseErrorMessages {

std::string GetErrorTitle();
// Empty for what the connection is to blame for.
std::string GetErrorText(ServerResultCode code);
std::string GetNotEnoughText(AssetKind kind);

// `argument`, unless it is empty, goes into the text's "{0}". `onText` is told what the player reads.
void ShowError(ServerResultCode code, const std::string& argument = {},
               const Callback<void(const std::string&)>& onText = nullptr);
void ShowErrorToast(const std::string& text, bool localize);
void ShowErrorBox(const std::string& title, const std::string& text);
void ShowNotEnough(AssetKind kind);
void ShowInternetRequired();
void ShowRetryLater(ServerResultCode code, bool skipNetworkCodes);

// Whether its message is a toast.
bool IsToastCode(ServerResultCode code);

}  // namespace PurchaseErrorMessages

}  // namespace hearth
