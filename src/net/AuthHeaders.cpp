/*
 * Keeps the header values that identify the client and picks those to send. Take overwrites them
 * from a response, found by the table of names, and ForRequest shortens the list once there is a
 * user token. Table and enumeration are tied by position through casts, so a new entry must go at
 * the same place in both.
 */
#include "net/AuthHeaders.h"

#include <array>

#include "engine/system/Preferences.h"

namespace hearth {

namespace {

// In the order of the enumeration.
constexpr std::array<std::string_view, 9> names{
    "x-tarn-version",   "x-tarn-user-token", "x-tarn-device",        "x-tarn-device-platform", "x-tarn-device-model",
    "x-tarn-device-os", "x-tarn-platform",   "x-tarn-platform-user", "x-tarn-platform-token"};

}  // namespace

std::string_view HeaderName(AuthHeader header) {
    return names.at(static_cast<std::size_t>(header));
}

bool IsSecret(AuthHeader header) {
    switch (header) {
        case AuthHeader::USER_AUTH_TOKEN:
        case AuthHeader::DEVICE_ID:         // whoever knows it can sign in as this device
        case AuthHeader::PLATFORM_USER_ID:  // may be an e-mail address
        case AuthHeader::PLATFORM_AUTH_TOKEN:
            return true;
        // A header that is not listed above is shown in logs as it is.
        default:
            return false;
    }
}

const std::string* AuthHeaderStore::Find(AuthHeader header) const {
    const auto found = values_.find(header);
    return found == values_.end() ? nullptr : &found->second;
}

void AuthHeaderStore::Set(AuthHeader header, std::optional<std::string> value) {
    if (value)
        values_.insert_or_assign(header, std::move(*value));
    else
        values_.erase(header);
}

std::map<AuthHeader, std::string> AuthHeaderStore::ForRequest() const {
    std::map<AuthHeader, std::string> headers = values_;
    // Relies on the map being sorted by the enumeration's values: 3 to 8 go, 0 to 2 stay.
    if (HasUserToken()) headers.erase(headers.lower_bound(AuthHeader::DEVICE_PLATFORM), headers.end());
    return headers;
}

void AuthHeaderStore::Take(const HttpResponse& response, std::string_view tokenPreferenceKey) {
    const std::string* const token = Find(AuthHeader::USER_AUTH_TOKEN);
    // A copy, because Set below may overwrite or replace the text that the pointer leads to.
    const std::string tokenBefore = token ? *token : "";
    for (std::size_t i = 0; i < names.size(); ++i)
        if (const auto sent = response.headers.find(names[i]); sent != response.headers.end())
            Set(static_cast<AuthHeader>(i), sent->second);
    // An unchanged token is not written to the preferences again.
    if (const std::string* const now = Find(AuthHeader::USER_AUTH_TOKEN); now && *now != tokenBefore)
        Preferences::Get().SetText(tokenPreferenceKey, *now);
}

}  // namespace hearth
