/*
 * Sends each event as a JSON body in its own POST, from a routine that nobody waits for. The body
 * is put together at the call, so it names the player of that moment. The outcome is also handed
 * to the network monitor, which makes every event a sample of how the connection is doing.
 */
#include "services/rules/analytics/StatsEventReporter.h"

#include <boost/json.hpp>

#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "core/Wait.h"
#include "core/logging/ShownUrl.h"
#include "data/model/PlayerProfile.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/record/Enum.h"
#include "engine/system/Device.h"
#include "engine/system/Http.h"
#include "net/HttpResult.h"
#include "net/NetworkMonitor.h"

namespace hearth {

namespace {

constexpr int UnprocessableContent = 422;

// The fixed fields are written first, so a parameter of the same name would replace one of them.
// The profile id travels as text, like the parameters.
std::string BodyOf(std::string_view type, const StatsEventReporter::Parameters& parameters) {
    boost::json::object body{{"deviceId", Device::Get().UniqueId()},
                             {"profileId", std::to_string(GameRegister::Get<PlayerProfile>().Id())},
                             {"eventType", type}};
    for (const auto& [key, value] : parameters)
        if (!value.IsNone()) body[key] = value.ToText();
    return boost::json::serialize(body);
}

// Takes its texts by value: the routine goes on after SendEvent() has returned, and references to
// the caller's texts would then point to nothing. The address is copied into the request because
// the log line below still needs it, while the body can be moved.
Routine Post(std::string url, std::string type, std::string body) {
    const double start = Clock::Get().RealTime();
    HttpRequest request({.method = HttpMethod::Post,
                         .url = url,
                         .connectTimeout = GameSettings::HttpConnectTimeout,
                         .timeout = GameSettings::HttpTimeout,
                         .body = std::move(body)});
    co_await request.Send();

    const HttpResult result(request);
    // An event that the server finds wrong says nothing against the connection.
    const bool isDelivered =
        result.IsOk() || (request.Response() && request.Response()->status == UnprocessableContent);
    const double elapsed = (Clock::Get().RealTime() - start) * 1000;
    // Elapsed time is in milliseconds here. An event refused with 422 counts as a success and
    // brings no error text.
    GameRegister::Get<NetworkMonitor>().SetResult(isDelivered, elapsed, isDelivered ? "" : result.errorText,
                                                  PingSource::External);
    if (!Device::Get().IsDebugBuild()) co_return;
    // Not the body: by it one could play as this player.
    const std::string what = Format(" in {0} ms: event {1} to {2}", static_cast<int>(elapsed), type, ShownUrl(url));
    if (isDelivered)
        LogMessage("SUCCESS" + what);
    else
        LogWarning(Format("FAILED{0} because of {1} ({2})", what, EnumName(result.status), result.errorText));
}

}  // namespace

void StatsEventReporter::SendEvent(std::string_view type, const Parameters& parameters) {
    std::string url = GameSettings::MainServer.StatsUrl;
    // The path is appended directly, so a base address with or without a slash at its end gives
    // the same result.
    if (!url.ends_with('/')) url += '/';
    CoroutineManager::Start(Post(url + "record-event/", std::string(type), BodyOf(type, parameters)));
}

}  // namespace hearth
