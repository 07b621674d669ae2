/*
 * Names a phone, picks its store page and runs a sign-in during which the loading overlay takes
 * the taps. AskService puts up the overlay, starts a timer and then asks the outside service. The
 * answer, the timer and a failed start share one flag, so each request hides the overlay once at
 * most.
 */
#include "data/platform/PhonePlatformServices.h"

#include <openssl/rand.h>

#include <array>

#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "core/Wait.h"
#include "data/platform/UserSettings.h"
#include "engine/base/Error.h"
#include "engine/base/Guard.h"
#include "engine/system/Device.h"
#include "engine/system/outside/OutsideServices.h"
#include "notices/LoadingOverlay.h"
#include "protocol/framing/Hex.h"

namespace hearth {

namespace {

constexpr double LongestSignIn = 15;  // seconds without taps

std::string NewDeviceId() {
    std::array<std::uint8_t, 16> bytes{};
    if (RAND_bytes(bytes.data(), bytes.size()) != 1) throw Error("no randomness for the name of a device");
    return "2::" + ToHex(bytes);
}

}  // namespace

std::string PhonePlatformServices::DeviceId() const {
    const std::string id = Device::Get().UniqueId();
    return id == "n/a" ? NewDeviceId() : id;
}

const std::string& PhonePlatformServices::StoreUrl() const {
    const UserSettings& settings = UserSettings::Get();
    return GameSettings::MainServer.IsTest() ? settings.testStoreUrl : settings.storeUrl;
}

void PhonePlatformServices::AskService(Callback<void(const AccountSignIn::Result&)> onAnswer) {
    // Shared, because the lambdas outlive this call. After an answer at 4 seconds the flag is
    // false, and the timer at 15 finds nothing left to hide.
    const auto isBlocking = std::make_shared<bool>(true);
    const auto release = [isBlocking] {
        if (std::exchange(*isBlocking, false)) GameRegister::Get<LoadingOverlay>().Hide();
    };
    GameRegister::Get<LoadingOverlay>().Block();
    Wait::ForSeconds(LongestSignIn, release);
    const auto ask = [=] {
        OutsideServices::Get().signIn->SignIn(false, [=](const AccountSignIn::Result& result) {
            release();
            // An answer that comes after the timer still gets here: only the overlay has gone by
            // then.
            onAnswer(result);
        });
    };
    if (!Guard(ask, [] { return "sign-in"; })) release();
}

}  // namespace hearth
