/*
 * Every line passes through Write(), which prints it to stderr and then hands it to the listeners.
 * One mutex guards the switches, the list of listeners and the printing, so a line and its trace
 * stay together when several threads write. The switches touch only the printing. LogException()
 * first adds the type and the trace that the engine's own errors carry.
 */
#include "engine/base/Log.h"

#include <cstdio>
#include <map>
#include <memory>
#include <mutex>

#include "engine/base/Error.h"

namespace hearth {

namespace {

struct Console {
    std::mutex mutex;
    // Kept by rising id, so listeners hear a line in the order in which they came. The shared_ptr
    // lets Write() copy the map without copying the functions.
    std::map<int, std::shared_ptr<std::function<void(const LogLine&)>>> listeners;
    int nextId = 1;
    bool isPrinting = true, printsMessages = true;
};

Console& TheConsole() {
    static Console& console = *new Console;  // worker threads may still write while the program ends
    return console;
}

const char* Prefix(LogKind kind) {
    switch (kind) {
        case LogKind::Warning:
            return "WARNING: ";
        case LogKind::Error:
            return "ERROR: ";
        case LogKind::Exception:
            return "EXCEPTION: ";
        case LogKind::Assertion:
            return "ASSERTION: ";
        case LogKind::Message:
            break;
    }
    return "";
}

void Write(LogKind kind, std::string_view message, std::string trace = {}) {
    Console& console = TheConsole();
    const LogLine line{kind, std::string(message), std::move(trace)};
    std::map<int, std::shared_ptr<std::function<void(const LogLine&)>>> listeners;
    {
        std::lock_guard lock(console.mutex);
        if (console.isPrinting && (console.printsMessages || kind != LogKind::Message)) {
            std::fprintf(stderr, "%s%s\n", Prefix(kind), line.message.c_str());
            if (!line.trace.empty()) std::fprintf(stderr, "%s\n", line.trace.c_str());
        }
        // The copy keeps each function alive during its call, even if it lets go of its own
        // LogListener.
        listeners = console.listeners;
    }
    // Without the lock: a listener may write lines itself.
    for (const auto& [id, heard] : listeners) (*heard)(line);
}

}  // namespace

void LogMessage(std::string_view text) {
    Write(LogKind::Message, text);
}
void LogWarning(std::string_view text) {
    Write(LogKind::Warning, text);
}
void LogError(std::string_view text) {
    Write(LogKind::Error, text);
}
void LogAssertion(std::string_view text) {
    Write(LogKind::Assertion, text);
}

void LogException(const std::exception& error, std::string_view where) {
    std::string message, trace;
    // Other exceptions have no type name or trace to give. An IndexError becomes "IndexError:
    // index 5 of 3 [place]", the place only when one is given.
    if (const auto* ours = dynamic_cast<const Error*>(&error)) {
        message = ours->Type() + ": ";
        trace = ours->Trace();
    }
    message += error.what();
    if (!where.empty()) message += " [" + std::string(where) + "]";
    Write(LogKind::Exception, message, std::move(trace));
}

LogListener::LogListener(std::function<void(const LogLine&)> heard) {
    Console& console = TheConsole();
    std::lock_guard lock(console.mutex);
    id_ = console.nextId++;
    console.listeners[id_] = std::make_shared<std::function<void(const LogLine&)>>(std::move(heard));
}

LogListener::~LogListener() {
    Console& console = TheConsole();
    std::lock_guard lock(console.mutex);
    console.listeners.erase(id_);
}

void PrintOnlyProblems() {
    Console& console = TheConsole();
    std::lock_guard lock(console.mutex);
    // Nothing here turns this on again: after it, PrintLog(true) brings back warnings and errors,
    // but no plain messages.
    console.printsMessages = false;
}

void PrintLog(bool print) {
    Console& console = TheConsole();
    std::lock_guard lock(console.mutex);
    console.isPrinting = print;
}

}  // namespace hearth
