/*
 * Asks the device for its advertising id, passes it to the install attribution and, where allowed,
 * to the game server. Ask runs at the start and again on the player's decision, so a refusal
 * replaces the id given before with an empty one.
 */
#include "services/rules/ads/AdvertisingIdProvider.h"

#include "core/GameRegister.h"
#include "core/Wait.h"
#include "data/sync/GameServerClient.h"
#include "data/sync/Session.h"
#include "engine/system/outside/OutsideServices.h"
#include "protocol/message/AccountMessages.h"
#include "services/rules/ads/TrackingConsent.h"
#include "services/rules/analytics/InstallAttributionBehaviour.h"

namespace hearth {

void AdvertisingIdProvider::Start() {
    GameRegister::Get<TrackingConsent>().Decided.AddOnce(this, &AdvertisingIdProvider::Ask);
    Ask();
}

void AdvertisingIdProvider::Ask() {
    OutsideServices::Get().identity->Ask({this, &AdvertisingIdProvider::OnKnown});
}

void AdvertisingIdProvider::OnKnown(const AdvertisingIdentity::Result& identity) {
    // An id of nothing but zeros and dashes, such as "00-00", counts as none, while "0a-00" is
    // taken as an id. No answer yet is not a refusal: an empty optional doesn't equal false.
    const bool isKept = identity.id.find_first_not_of("0-") == identity.id.npos ||
                        GameRegister::Get<TrackingConsent>().Answer() == false;
    const std::string id = isKept ? "" : identity.id;
    GameRegister::Get<InstallAttributionBehaviour>().SetAdvertisingId(id);
    if (isKept || !identity.isTrackingAllowed) return;
    // The request waits until the player's profile is ready; the id is copied for that time.
    Wait::While([] { return !GameRegister::Get<Session>().IsProfileReady(); },
                [id] {
                    const auto request = MakeShared<AdvertisingIdRequest>();
                    request->advertisingId = id;
                    request->quiet = true;
                    GameRegister::Get<GameServerClient>().Send(request);
                });
}

}  // namespace hearth
