/*
 * Signs the player in with Game Center and makes the key that goes with the player's id. SignIn
 * and SignInAgain both end in OnAnswer, which calls back only on success and otherwise just logs.
 */
#include "data/platform/IosPlatformServices.h"

#include "core/logging/MobileLogger.h"
#include "core/time/DurationFormatter.h"
#include "engine/base/Text.h"
#include "engine/system/outside/OutsideServices.h"
#include "protocol/StringScrambler.h"

namespace hearth {

namespace {

// The time and a random salt go in with the id, so keys for the same id differ from one call to
// the next.
SecretText KeyOf(const std::string& id) {
    return StringScrambler::Scramble(Format("gameCenterId:{0}\ntimestamp:{1}\nsalt:{2}", id,
                                            DurationFormatter::NowMilliseconds(),
                                            StringScrambler::RandomLetters(3, 16)));
}

// The length is checked first, so id[1] exists: "G:1" passes, "G1" doesn't.
bool IsPlayerId(std::string_view id) {
    return id.size() >= 3 && id[1] == ':';
}

}  // namespace

SecretText IosPlatformServices::KeyOfDevice(const std::string& id) const {
    return KeyOf(id);
}

void IosPlatformServices::SignIn(OnCredentials onCredentials) {
    if (IsLinked()) return;
    AskService([=, this](const AccountSignIn::Result& result) { OnAnswer(result, onCredentials); });
}

void IosPlatformServices::SignInAgain(OnCredentials onCredentials) {
    // Asks the service directly, without the check for a linked account that ends SignIn early.
    OutsideServices::Get().signIn->SignIn(
        true, [=, this](const AccountSignIn::Result& result) { OnAnswer(result, onCredentials); });
}

void IosPlatformServices::OnAnswer(const AccountSignIn::Result& result, const OnCredentials& onCredentials) const {
    if (result.outcome == AccountSignIn::Outcome::Success && IsPlayerId(result.accountId))
        onCredentials({.authKey = KeyOf(result.accountId), .accountId = result.accountId, .platformId = PlatformId()});
    else
        MobileLogger::Log("----- authorization in GameCenter FAILED");
}

}  // namespace hearth
