#pragma once

#include <cstdint>
#include <exception>
#include <functional>
#include <string>
#include <typeinfo>

#include "engine/base/Log.h"
#include "engine/base/TypeName.h"

namespace hearth {

// Sends the game's makers a report of what went wrong on a player's device: the first two failures of a run, so that
// one that comes back every frame costs no more. It hears every exception and assertion of the console by itself, and
// may be told from any thread; the report is made and sent on the main thread, in the next frame.
class ErrorReporter {
public:
    // Who plays, and on what.
    struct Player {
        int platformId = 0;  // of the account that the player signed in with
        std::string platformUserId;
        std::int64_t id = 0;
        std::string deviceModel;
    };
    using AskPlayer = std::function<Player()>;
    using SendToServer = std::function<void(std::string subject, std::string body)>;

    // Both are called on the main thread. Before this call, and after one without arguments, nothing is reported.
    static void Init(AskPlayer askPlayer = nullptr, SendToServer send = nullptr);

    static void ReportException(const std::exception& error, bool logToFile);
    // Made to be added to AssertUtils::OnFailure.
    static void ReportAssert(const std::string& trace, const std::string& message);
    // An uncounted report goes out however many there were.
    static void SendReport(std::string title, std::string body, bool isCounted);

    // The report's text with everything that is known about player and build before it.
    static std::string BuildReportText(const Player& player, const std::string& text);

    // "EXCEPTION at: Board.cpp:120", from the first line of the road of calls.
    static std::string Title(const std::string& kind, const std::string& trace);
    static std::string Body(const std::string& kind, const std::string& message, const std::string& trace);

    template <class Object>
    static std::string QualifiedName(const Object& object, const std::string& name) {
        return TypeName(typeid(object)) + "." + name;
    }

private:
    static void HandleLog(const LogLine& line);
};

}  // namespace hearth
