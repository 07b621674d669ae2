/*
 * Turns exceptions, assertions and lines of the console into reports with a title and a body.
 * These three pass HasRoom first and then go to SendReport, which does the counting and moves the
 * rest to the main thread, where the player's details are added and the report leaves through
 * send. Init has to come before them, since it sets the functions and starts the listener.
 */
#include "core/logging/ErrorReporter.h"

#include <atomic>
#include <memory>
#include <utility>

#include "core/GameSettings.h"
#include "core/logging/MobileLogger.h"
#include "core/logging/ShownUrl.h"
#include "engine/base/Clock.h"
#include "engine/base/Error.h"
#include "engine/base/Text.h"
#include "engine/system/MainThread.h"

namespace hearth {

namespace {

constexpr int MostReports = 2;

std::atomic<bool> isReporting = false;
std::atomic<int> reportCount = 0;
ErrorReporter::AskPlayer askPlayer;
ErrorReporter::SendToServer send;
std::unique_ptr<LogListener> listener;

// Only spares the work of building a text. Two threads may both pass here; the count in SendReport
// decides.
bool HasRoom() {
    return isReporting && reportCount < MostReports;
}

std::string TraceOf(const std::exception& error) {
    const auto* ours = dynamic_cast<const Error*>(&error);
    return ours ? ours->Trace() : std::string();
}

}  // namespace

void ErrorReporter::Init(AskPlayer newAskPlayer, SendToServer newSend) {
    askPlayer = std::move(newAskPlayer);
    send = std::move(newSend);
    reportCount = 0;
    isReporting = send != nullptr;
    // Comes last, so that a line heard at once finds send and the count ready.
    listener = isReporting ? std::make_unique<LogListener>(HandleLog) : nullptr;
}

void ErrorReporter::ReportException(const std::exception& error, bool logToFile) {
    if (!HasRoom()) return;
    const std::string trace = TraceOf(error);
    SendReport(Title("EXCEPTION", trace), Body("EXCEPTION", error.what(), trace), true);
    if (logToFile) MobileLogger::Error("", error);
}

void ErrorReporter::ReportAssert(const std::string& trace, const std::string& message) {
    if (!HasRoom()) return;
    // The road's first line reads "at function (file:line)".
    const std::string place = trace.substr(0, trace.find('\n'));
    SendReport("ASSERT at: " + (place.starts_with("at ") ? place.substr(3) : place), Body("ASSERT", message, trace),
               true);
    MobileLogger::Error("ASSERT FAILED: " + message + "\n" + trace);
}

void ErrorReporter::HandleLog(const LogLine& line) {
    if ((line.kind != LogKind::Exception && line.kind != LogKind::Assertion) || !HasRoom()) return;
    const std::string kind = line.kind == LogKind::Exception ? "EXCEPTION" : "ASSERT";
    const std::string trace = line.trace.empty() ? Error(line.message).Trace() : line.trace;
    // The title takes the line's own trace, even when it is empty: the substitute was made here,
    // not where the failure was, and would name the wrong place.
    SendReport(Title(kind, line.trace), Body(kind, line.message, trace), true);
    // Not to the console: that line would come back here.
    MobileLogger::Error(line.message + "\n" + trace);
}

void ErrorReporter::SendReport(std::string title, std::string body, bool isCounted) {
    // The old count decides: 0 and 1 pass, the third report finds 2 and is dropped. Reading and
    // raising it are one atomic step, so two threads can't both take the last place. An uncounted
    // report leaves the count alone.
    if (!isReporting || (isCounted && reportCount++ >= MostReports)) return;
    MainThread::Run([title = std::move(title), body = std::move(body)]() mutable {
        // Init may have been called without arguments since the report was queued.
        if (!send) return;
        try {
            if (askPlayer) body = BuildReportText(askPlayer(), body);
        } catch (const std::exception&) {
            // What went wrong may be the very thing that is asked here. The bare text is better than none.
        }
        send(std::move(title), std::move(body));
    });
}

std::string ErrorReporter::BuildReportText(const Player& player, const std::string& text) {
    return Format(
        "SocialNetwork: {0}, SocialUserId: {1}, UserId: {2}, MainServer: {3}, DeviceModel: {4}, Version: {5}, "
        "GameId: 0, Scene: Main, Stage: 0, UtcNow: {6:yyyy-MM-dd-HH:mm:ss.fff}, ------, {7}",
        player.platformId, player.platformUserId, player.id, ShownUrl(GameSettings::MainServerUrl()),
        player.deviceModel, GameSettings::AppVersion(), Clock::Get().Now(), text);
}

std::string ErrorReporter::Title(const std::string& kind, const std::string& trace) {
    if (trace.empty()) return kind;
    std::string place = trace.substr(0, trace.find_first_of("\r\n"));
    // Of "at Foo (src/Board.cpp:120)" this leaves "Board.cpp:120)". Without a slash find_last_of
    // gives npos, which plus 1 is 0, so nothing is erased.
    place.erase(0, place.find_last_of("/\\") + 1);
    if (!place.empty()) place.pop_back();  // the closing bracket after the line's number
    return kind + " at: " + place;
}

std::string ErrorReporter::Body(const std::string& kind, const std::string& message, const std::string& trace) {
    return Format("{2}: {0}\n\nStacktrace:\n{1}\n", message, trace, kind);
}

}  // namespace hearth
