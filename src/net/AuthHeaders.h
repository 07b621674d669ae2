#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "engine/system/Http.h"

namespace hearth {

// By what the server knows who is asking: the game, the player, the device, the account.
enum class AuthHeader : std::int32_t {
    VERSION,
    USER_AUTH_TOKEN,
    DEVICE_ID,
    DEVICE_PLATFORM,
    DEVICE_MODEL,
    DEVICE_OS,
    PLATFORM_ID,
    PLATFORM_USER_ID,
    PLATFORM_AUTH_TOKEN
};

// As it is called in HTTP: "x-tarn-user-token".
std::string_view HeaderName(AuthHeader header);
// Whether its value must not be shown in a log.
bool IsSecret(AuthHeader header);

// The values that hold now.
class AuthHeaderStore {
public:
    const std::string* Find(AuthHeader header) const;
    // None removes it.
    void Set(AuthHeader header, std::optional<std::string> value);
    bool HasUserToken() const { return Find(AuthHeader::USER_AUTH_TOKEN) != nullptr; }

    // For one request. Whoever has a user token needs to say no more than version, token and device; else the server
    // finds the player by all that there is, and answers with a token.
    std::map<AuthHeader, std::string> ForRequest() const;
    // Takes over what the server has set, and notes a new user token in the preferences.
    void Take(const HttpResponse& response, std::string_view tokenPreferenceKey);

private:
    std::map<AuthHeader, std::string> values_;
};

}  // namespace hearth
