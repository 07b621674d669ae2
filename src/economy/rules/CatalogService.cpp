#include "economy/rules/CatalogService.h"

#include "core/GameRegister.h"
#include "core/collections/CollectionUtils.h"
#include "core/logging/MobileLogger.h"
#include "data/model/PlayerProfile.h"
#include "data/model/ServerClock.h"
#include "data/sync/ProgressSyncService.h"
#include "economy/rules/ShopScreens.h"
#include "engine/base/Log.h"
#include "net/NetworkMonitor.h"
#include "protocol/message/ShopMessages.h"

namespace hearth {

namespace {

constexpr float PollInterval = 60;  // seconds

void LogFailure(const std::string& what, ServerResultCode code, const std::string& message = {}) {
    MobileLogger::Error(what + " error: " + CollectionUtils::enumName(code) + (message.empty() ? "" : ", " + message),
                        true);
}

}  // namespace

void CatalogService::Tick(float deltaTime) {
    if (!isPolling_) return;
    untilPoll_ -= deltaTime;
    if (untilPoll_ > 0) return;
    untilPoll_ = PollInterval;
    const auto sale = profile_.GetCatalogSection(CatalogSectionId::FlashSale);
    if (!sale || sale->expiryTime == CatalogSectionStructure::never || isRequested_) return;
    if (sale->expiryTime <= GameRegister::Get<ServerClock>().Now()) SendCatalogRequest();
}

void CatalogService::RequestCatalog(Action onSuccess, Action onFail) {
    if (!GameRegister::Get<NetworkMonitor>().IsServerReachable()) return onFail();
    GameRegister::Get<ProgressSyncService>().SyncIfNeedAndThen([=, this] { SendCatalogRequest(onSuccess, onFail); },
                                                               [onFail](ServerResultCode) { onFail(); });
}

void CatalogService::SendCatalogRequest(Action onSuccess, Action onFail) {
    isRequested_ = true;
    const auto fail = [=, this](ServerResultCode code, const std::string& message) {
        isRequested_ = false;
        LogFailure("ProductsCatalogResponse", code, message);
        onFail();
    };
    client_.Send<ProductsCatalogResponse>(
        MakeShared<ProductsCatalogRequest>(),
        [=, this](const ProductsCatalogResponse& response) {
            if (!response.IsOk() || !response.productsCatalog) return fail(response.ResultCode(), response.errMessage);
            isRequested_ = false;
            Apply(*response.productsCatalog);
            onSuccess();
        },
        [fail](ServerResultCode code) { fail(code, {}); });
}

void CatalogService::Apply(const ProductsCatalogStructure& catalog) {
    GameRegister::Get<ServerClock>().SetServerTime(catalog.serverTime);
    profile_.ApplyProductsCatalog(catalog);
    GameRegister::Get<ShopScreens>().RefreshShop();
}

void CatalogService::RefreshCatalog(const std::string& reason, Action onSuccess, Action onFail) {
    const auto fail = [onFail](ServerResultCode code, const std::string& message) {
        LogFailure("RefreshCatalogResponse", code, message);
        onFail();
    };
    const auto request = MakeShared<RefreshCatalogRequest>();
    request->reason = reason;
    client_.Send<RefreshCatalogResponse>(
        request,
        [=, this](const RefreshCatalogResponse& response) {
            if (!response.IsOk() || !response.success || !response.productsCatalogStructure)
                return fail(response.ResultCode(), response.errMessage);
            Apply(*response.productsCatalogStructure);
            onSuccess();
        },
        [fail](ServerResultCode code) { fail(code, {}); });
}

void CatalogService::GetInstantOfferInfo(const std::string& offerGroup, Callback<void(int)> onDate, Action onFail) {
    const auto fail = [onFail](ServerResultCode code, const std::string& message) {
        LogFailure("GetInstantOfferInfoResponse", code, message);
        onFail();
    };
    const auto request = MakeShared<GetInstantOfferInfoRequest>();
    request->offerGroup = offerGroup;
    client_.Send<GetInstantOfferInfoResponse>(
        request,
        [=](const GetInstantOfferInfoResponse& response) {
            if (!response.IsOk()) return fail(response.ResultCode(), response.errMessage);
            onDate(response.availableDate);
        },
        [fail](ServerResultCode code) { fail(code, {}); });
}

}  // namespace hearth
