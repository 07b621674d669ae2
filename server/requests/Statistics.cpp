/*
 * Registers handlers for requests that carry reports; just the error report leaves a trace, in the
 * log, and the others change nothing themselves. Those registered without a response type get no
 * answer, while the last two get one that Requests completes.
 */
#include "engine/base/Log.h"
#include "protocol/message/AccountMessages.h"
#include "protocol/message/ShopMessages.h"
#include "server/requests/Requests.h"

// What the game reports and nobody answers.
namespace hearth::server {

namespace {

// Limits subject and body separately: of a body of 5000 characters the first 4096 are logged, a
// shorter one whole.
constexpr std::size_t LongestReport = 4096;

void LogReport(Session& session, const ErrorReportRequest& request) {
    LogWarning("server: profile " + std::to_string(session.Profile().id) + " reports " +
               request.subject.substr(0, LongestReport) + "\n" + request.body.substr(0, LongestReport));
}

template <class Request>
void Take(Session&, const Request&) {}

void TakeAdvertisingId(Session&, const AdvertisingIdRequest&, AdvertisingIdResponse&) {}

// The answer is the catalogue, which is put in by itself.
void TakeTrackingInfo(Session&, const TrackingInfoRequest&, TrackingInfoResponse&) {}

}  // namespace

void AddStatistics(Requests& requests) {
    requests.On<ErrorReportRequest>(LogReport);
    requests.On<PushTokenRequest>(Take);
    requests.On<AdImpressionRequest>(Take);
    requests.On<ProductShownRequest>(Take);
    requests.On<AdvertisingIdRequest, AdvertisingIdResponse>(TakeAdvertisingId);
    requests.On<TrackingInfoRequest, TrackingInfoResponse>(TakeTrackingInfo);
}

}  // namespace hearth::server
