#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/base/Callback.h"

namespace hearth {

// The answer to an echo request.
struct EchoReply {
    enum class Outcome { Success, Error, Cancelled, SendError };
    Outcome outcome = Outcome::Error;
    std::string status;          // "Success", "TimedOut", "DestinationUnreachable"; empty when nothing was sent
    std::int64_t roundTrip = 0;  // milliseconds, as finely as the frames look
};

// The player's machine: what it is, and what the game may ask of it. A test puts a ScriptedDevice in its place.
class Device {
public:
    static Device& Get();
    static void Replace(std::unique_ptr<Device> other);
    virtual ~Device() = default;

    // Random, made at the first run with this data folder and kept there. Servers know the player by it: it is a
    // secret.
    virtual std::string UniqueId() = 0;
    virtual std::string Model() = 0;
    virtual std::string OperatingSystem() = 0;
    // In English: "Russian", "ChineseSimplified"; "Unknown" for what no table knows.
    virtual std::string SystemLanguage() = 0;
    virtual std::string Processor() = 0;
    virtual std::string Platform() = 0;
    virtual bool IsMobile() = 0;

    // Of this program: always three numbers, "2.0.44".
    virtual std::string ApplicationVersion() = 0;
    virtual bool IsDebugBuild() = 0;

    // Whether there is a network, or a server on this machine that needs none.
    virtual bool IsInternetReachable() = 0;
    virtual void UseServer(const std::string& url) = 0;

    // Asks another machine, by its IPv4 address, whether it is there. Answers exactly once and never inside the call.
    // Where echo requests are not allowed, as in many containers, that is a SendError.
    virtual void Ping(const std::string& address, int timeoutMilliseconds, Callback<void(const EchoReply&)> answer) = 0;

    // Shows a page in the player's browser. Only https; false when it can't.
    virtual bool OpenLink(const std::string& url) = 0;
    virtual void Quit() = 0;
};

}  // namespace hearth
