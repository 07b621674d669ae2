/*
 * Joins the push and analytics services to the game. Events and exceptions go through WhenReady,
 * which runs an action at once or puts it in held_; OnChecked opens the way when the status is
 * "available" and runs what was held.
 */
#include "core/logging/AnalyticsService.h"

#include "core/GameRegister.h"
#include "core/logging/ErrorReporter.h"
#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/system/outside/OutsideServices.h"

namespace hearth {

AnalyticsService::AnalyticsService() {
    OutsideServices::Get().push->TokenReceived.Add([this](const std::string& token) {
        // Raised only when the token differs from the last one: A, A, B tells the listeners twice.
        if (std::exchange(token_, token) != token) tokenReceived_.Raise(token);
    });
    Guard([] { OutsideServices::Get().push->Register(); }, [] { return "start of push messages"; });
    Guard([this] { OutsideServices::Get().analytics->Check({this, &AnalyticsService::OnChecked}); },
          [] { return "start of analytics"; });
}

void AnalyticsService::OnChecked(const std::string& status) {
    if (status != "available") {
        LogError("The analytics service can't start: " + status);
        ErrorReporter::SendReport("FirebaseDependenciesFailure", status, true);
        return;
    }
    isReady_ = true;
    // isReady_ is already true, so an action that itself calls WhenReady runs there and then, and
    // isn't held again.
    for (const Action& action : std::exchange(held_, {})) WhenReady(action);
}

void AnalyticsService::WhenReady(Action action) {
    if (isReady_)
        Guard(action, [] { return "analytics"; });
    else
        held_.push_back(std::move(action));
}

void AnalyticsService::LogEvent(const std::string& name, const AnalyticsParameters& parameters) {
    WhenReady([=] { OutsideServices::Get().analytics->LogEvent(name, parameters); });
}

void AnalyticsService::LogException(const std::string& message, const std::exception& error) {
    // The action may run when the caller's error is long gone, so its text is kept in an Error of
    // its own.
    WhenReady([message, kept = Error(error.what())] {
        OutsideServices::Get().crashes->Log(message);
        OutsideServices::Get().crashes->Report(kept);
    });
}

void AnalyticsService::WhenTokenReady(Callback<void(const std::string&)> callback) {
    tokenReceived_.Add(callback);
    if (!token_.empty()) callback(token_);
}

}  // namespace hearth
