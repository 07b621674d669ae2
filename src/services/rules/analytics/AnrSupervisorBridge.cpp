/*
 * Passes the watchdog's findings on to analytics: the calls for start, stop and test go straight
 * to the outside watchdog, and its report is logged there as an exception.
 */
#include "services/rules/analytics/AnrSupervisorBridge.h"

#include "core/GameRegister.h"
#include "core/logging/AnalyticsService.h"
#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/system/outside/OutsideServices.h"

namespace hearth {

void AnrSupervisorBridge::StartWatchdog() {
    OutsideServices::Get().watchdog->Start();
    LogMessage("$$$ Starting ANRSupervisor");
}

void AnrSupervisorBridge::StopWatchdog() {
    OutsideServices::Get().watchdog->Stop();
    LogMessage("$$$ Stoping ANRSupervisor");
}

void AnrSupervisorBridge::SendReport() {
    HangWatchdog& watchdog = *OutsideServices::Get().watchdog;
    const std::string report = watchdog.Report();
    // An empty report means there is nothing to tell.
    if (report.empty()) return;
    GameRegister::Get<AnalyticsService>().LogException(report, Error("Report from ANR Supervisor"));
    // Marked only after the logging call has returned, so a report whose logging throws is not
    // marked as sent.
    watchdog.MarkSent();
}

void AnrSupervisorBridge::GenerateTestAnr() {
    OutsideServices::Get().watchdog->TestHang();
    LogMessage("$$$ ANRSupervisor: ANR on main thread have been generated!");
}

}  // namespace hearth
