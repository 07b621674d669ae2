/*
 * Joins the outside attribution service to the game and its server. Events handed in before
 * Start() wait in a list and go out once the service runs. Links and advertising ids that come in
 * lead to one request, sent when the session's profile is ready, and the answer may bring a new
 * products catalog for the shop. Start() does its work once; later calls return at once.
 */
#include "services/rules/analytics/InstallAttributionBehaviour.h"

#include <boost/json.hpp>

#include "core/GameRegister.h"
#include "core/Wait.h"
#include "core/logging/MobileLogger.h"
#include "data/model/PlayerProfile.h"
#include "data/platform/PlatformServices.h"
#include "data/platform/UserSettings.h"
#include "data/sync/GameServerClient.h"
#include "data/sync/Session.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/system/Preferences.h"
#include "engine/system/outside/OutsideServices.h"
#include "notices/LoadingOverlay.h"
#include "notices/PurchaseErrorMessages.h"
#include "notices/ShopScreens.h"
#include "protocol/message/AccountMessages.h"
#include "protocol/record/AccountRecords.h"
#include "protocol/record/CatalogRecords.h"
#include "services/rules/ServiceKeys.h"

namespace hearth {

namespace {

constexpr const char* AdvertisingIdKey = "ADVERTISING_ID_PREF";

}  // namespace

void InstallAttributionBehaviour::Start() {
    if (isReady_) return;
    InstallAttribution& service = *OutsideServices::Get().attribution;
    // The handlers are added before the service starts, so that an answer given during its start
    // finds them. Conversion data is taken as the link itself, while an opening link comes as JSON
    // and is unpacked first.
    service.ConversionDataReceived.Add(this, &InstallAttributionBehaviour::SetReferenceLink);
    service.ConversionDataFailed.Add([](const std::string& error) { LogWarning("no conversion data: " + error); });
    service.OpenedByLink.Add(this, &InstallAttributionBehaviour::OnOpenedByLink);
    service.OpenedByLinkFailed.Add([](const std::string& error) { LogWarning("the opening link: " + error); });

    const ServiceKeys& keys = ServiceKeys::Get();
    service.Start(keys.attributionKey, keys.storeApplicationId, UserSettings::Get().isAttributionDebug);
    service.SetCustomerUserId(GameRegister::Get<PlatformServices>().ShownAccountId());
    AttributionId = service.InstallId();
    // There it can call, to learn whether the game is still installed.
    if (UserSettings::Get().platform == PlatformKind::Android)
        GameRegister::Get<PlatformServices>().WhenTokenReady([](const std::string& token) {
            // Asks for the service anew, because the token may come after Start() has returned and
            // its local reference is gone.
            OutsideServices::Get().attribution->SetUninstallToken(token);
            MobileLogger::Log("install attribution knows the token for uninstalls");
        });
    // Must be set before the held events run: each of them calls SendEvent() again, which would
    // otherwise put it back into the list. The list is emptied by the exchange before the first
    // one runs.
    isReady_ = true;
    for (const Action& action : std::exchange(held_, {})) Guard(action, [] { return "install attribution"; });
}

// Before the start, the held call keeps its own copies of name and parameters, since the caller's
// may be gone by the time it runs.
void InstallAttributionBehaviour::SendEvent(const std::string& name,
                                            const std::map<std::string, std::string>& parameters) {
    if (isReady_)
        OutsideServices::Get().attribution->SendEvent(name, parameters);
    else
        held_.push_back([=, this] { SendEvent(name, parameters); });
}

// Parses without throwing. Broken JSON, something other than an object, or a missing or non-text
// "deep_link_value" leaves the known link as it was.
void InstallAttributionBehaviour::OnOpenedByLink(const std::string& json) {
    boost::system::error_code error;
    const boost::json::value data = boost::json::parse(json, error);
    const boost::json::object* const fields = error ? nullptr : data.if_object();
    const boost::json::value* const link = fields ? fields->if_contains("deep_link_value") : nullptr;
    if (link && link->is_string()) SetReferenceLink(std::string(link->get_string()));
}

void InstallAttributionBehaviour::SetReferenceLink(const std::string& link) {
    ReferenceLink = link;
    TellServer();
}

void InstallAttributionBehaviour::SetAdvertisingId(const std::string& id) {
    // The id is compared with the stored one, so handing in the same id again asks nothing of the
    // server.
    if (Preferences::Get().Text(AdvertisingIdKey) == id) return;
    Preferences::Get().SetText(AdvertisingIdKey, id);
    TellServer();
}

// Each call waits on its own and sends its own request. The values are read when the wait is over,
// so a request carries what is known by then, not what was known at the call.
void InstallAttributionBehaviour::TellServer() const {
    Wait::While([] { return !GameRegister::Get<Session>().IsProfileReady(); }, [this] { SendTrackingInfo(); });
}

void InstallAttributionBehaviour::SendTrackingInfo() const {
    const auto request = MakeShared<TrackingInfoRequest>();
    request->trackingInfo = MakeShared(TrackingInfoStructure{.idfa = Preferences::Get().Text(AdvertisingIdKey),
                                                             .appsFlyerId = AttributionId,
                                                             .referenceLink = ReferenceLink});
    request->quiet = true;
    // Shared by both ways to fail: an exchange that did not succeed, and an answer that arrived
    // with a bad result code.
    const auto onError = [](ServerResultCode code) {
        GameRegister::Get<LoadingOverlay>().Hide();
        PurchaseErrorMessages::ShowError(code);
    };
    GameRegister::Get<GameServerClient>().Send<TrackingInfoResponse>(
        request,
        [=](const TrackingInfoResponse& response) {
            if (!response.IsOk()) return onError(response.ResultCode());
            // The catalog is optional in the answer. It is applied before the shop is refreshed,
            // so that the shop shows the new products; without one the shop is refreshed all the
            // same.
            if (response.productsCatalog)
                GameRegister::Get<PlayerProfile>().ApplyProductsCatalog(*response.productsCatalog);
            GameRegister::Get<ShopScreens>().RefreshShop();
        },
        onError);
}

}  // namespace hearth
