/*
 * Keeps the shop's catalogue current: it asks the server on request, and from a one-minute poll
 * when the flash sale is over or the last answer was already behind. A full request first lets
 * ProgressSyncService send what was played and then goes on to the catalogue request itself. The
 * answers of both catalogue messages end in Apply, which updates the clock, the profile and the
 * shop screens in that order. `isRequested_` spans synchronisation and request and holds back only
 * the poll, not direct calls.
 */
#include "economy/rules/CatalogService.h"

#include "core/GameRegister.h"
#include "core/collections/CollectionUtils.h"
#include "core/logging/MobileLogger.h"
#include "data/model/PlayerProfile.h"
#include "data/model/ServerClock.h"
#include "data/sync/ProgressSyncService.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/system/Device.h"
#include "net/NetworkMonitor.h"
#include "notices/ShopScreens.h"
#include "protocol/message/MessageTypes.h"
#include "protocol/message/ShopMessages.h"

namespace hearth {

namespace {

constexpr float PollInterval = 60;  // seconds

// How it went is logged; an answer of which `take` makes nothing has failed too.
template <class Response>
void Ask(GameServerClient& client, const std::string& name, const Shared<GameRequest>& request, auto take,
         auto onFail) {
    // Both ways to fail meet here, so `onFail` runs once per request; a failure without a message
    // is logged by its code alone.
    const auto fail = [=](ServerResultCode code, const std::string& message) {
        MobileLogger::Error(
            name + " error: " + CollectionUtils::enumName(code) + (message.empty() ? "" : ", " + OneLine(message)),
            true);
        onFail();
    };
    client.Send<Response>(
        request,
        [=](const Response& response) {
            // `take` sees only answers that are OK, and must return false before it calls its
            // success callback, or the caller would hear both.
            if (!response.IsOk() || !take(response)) return fail(response.ResultCode(), response.errMessage);
            if (Device::Get().IsDebugBuild()) LogMessage(Format("{0}, SUCCESS, {0}: {1}", name, MessageText(response)));
        },
        [=](ServerResultCode code) { fail(code, {}); });
}

}  // namespace

void CatalogService::Tick(float deltaTime) {
    if (!isPolling_) return;
    untilPoll_ -= deltaTime;
    if (untilPoll_ > 0) return;
    // Restarts also when nothing is asked below, so a sale that ends just after a poll is noticed
    // up to a minute later.
    untilPoll_ = PollInterval;
    const auto sale = profile_.GetCatalogSection(CatalogSectionId::FlashSale);
    // No flash sale, or one that never ends, means no request from the poll, even with
    // `isOutdated_` set.
    if (!sale || sale->expiryTime == CatalogSectionStructure::never || isRequested_) return;
    // Without what was played since, the counts of this day would fall back.
    if (isOutdated_ || sale->expiryTime <= GameRegister::Get<ServerClock>().Now()) RequestCatalog();
}

void CatalogService::RequestCatalog(Action onSuccess, Action onFail) {
    if (!GameRegister::Get<NetworkMonitor>().IsServerReachable()) return onFail();
    isRequested_ = true;
    GameRegister::Get<ProgressSyncService>().SyncIfNeedAndThen([=, this] { SendCatalogRequest(onSuccess, onFail); },
                                                               [=, this](ServerResultCode) {
                                                                   isRequested_ = false;
                                                                   onFail();
                                                               });
}

void CatalogService::SendCatalogRequest(Action onSuccess, Action onFail) {
    isRequested_ = true;
    const auto take = [=, this](const ProductsCatalogResponse& response) {
        if (!response.productsCatalog) return false;
        // Cleared before the callback, which may itself ask for the catalogue again.
        isRequested_ = false;
        // What is still waiting to be synchronised now isn't counted in this answer, so the next
        // poll may ask again before the sale ends.
        isOutdated_ = GameRegister::Get<ProgressSyncService>().HasPendingSync();
        Apply(*response.productsCatalog);
        onSuccess();
        return true;
    };
    const auto fail = [=, this] {
        isRequested_ = false;
        onFail();
    };
    Ask<ProductsCatalogResponse>(client_, "ProductsCatalogResponse", MakeShared<ProductsCatalogRequest>(), take, fail);
}

void CatalogService::Apply(const ProductsCatalogStructure& catalog) {
    // The clock goes first, so that whatever reacts to the new sections compares their expiry with
    // the time in the same answer.
    GameRegister::Get<ServerClock>().SetServerTime(catalog.serverTime);
    profile_.ApplyProductsCatalog(catalog);
    GameRegister::Get<ShopScreens>().RefreshShop();
}

void CatalogService::RefreshCatalog(const std::string& reason, Action onSuccess, Action onFail) {
    const auto request = MakeShared<RefreshCatalogRequest>();
    request->reason = reason;
    const auto take = [=, this](const RefreshCatalogResponse& response) {
        if (!response.success || !response.productsCatalogStructure) return false;
        Apply(*response.productsCatalogStructure);
        onSuccess();
        return true;
    };
    Ask<RefreshCatalogResponse>(client_, "RefreshCatalogResponse", request, take, onFail);
}

void CatalogService::GetInstantOfferInfo(const std::string& offerGroup, Callback<void(int)> onDate, Action onFail) {
    const auto request = MakeShared<GetInstantOfferInfoRequest>();
    request->offerGroup = offerGroup;
    const auto take = [onDate](const GetInstantOfferInfoResponse& response) {
        onDate(response.availableDate);
        return true;
    };
    Ask<GetInstantOfferInfoResponse>(client_, "GetInstantOfferInfoResponse", request, take, onFail);
}

}  // namespace hearth
