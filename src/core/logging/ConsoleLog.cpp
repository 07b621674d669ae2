/*
 * Sends each message on to the engine's log if its level's switch is on. Trace and debug lines go
 * out as plain messages, just as info does, so a prefix tells them apart.
 */
#include "core/logging/ConsoleLog.h"

#include <string>

#include "engine/base/Log.h"

namespace hearth {

void ConsoleLog::Trace(std::string_view message) {
    if (isTraceEnabled) LogMessage("TRACE " + std::string(message));
}
void ConsoleLog::Debug(std::string_view message) {
    if (isDebugEnabled) LogMessage("DEBUG " + std::string(message));
}
void ConsoleLog::Info(std::string_view message) {
    if (isInfoEnabled) LogMessage(message);
}
void ConsoleLog::Warn(std::string_view message) {
    LogWarning(message);
}
void ConsoleLog::Error(std::string_view message) {
    if (isErrorEnabled) LogError(message);
}
void ConsoleLog::Error(std::string_view message, const std::exception& error) {
    if (!isErrorEnabled) return;
    LogError(message);
    LogException(error);
}

ConsoleLog& LogFactory::GetLogger(std::string_view name) {
    // Made at the first call, and only once even if several threads come together.
    static ConsoleLog log;
    return log;
}

}  // namespace hearth
