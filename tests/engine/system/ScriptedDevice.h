/*
 * Plays the device for tests: answers come from public fields that a test may change at any time,
 * and requests are written down for it to check. Use puts a new one in place through Device's
 * Replace and hands back a reference for the test to steer it by.
 */
#pragma once

#include <vector>

#include "engine/system/Device.h"
#include "engine/system/MainThread.h"

namespace hearth {

// A machine that is what a test says it is.
//
//     auto& device = ScriptedDevice::Use();
//     device.isOnline = false;
class ScriptedDevice : public Device {
public:
    static ScriptedDevice& Use() {
        auto device = std::make_unique<ScriptedDevice>();
        // Taken before the move, which leaves the pointer empty. Ownership goes to Replace.
        ScriptedDevice& used = *device;
        Replace(std::move(device));
        return used;
    }

    std::string uniqueId = "0123456789abcdef0123456789abcdef", model = "Test machine", operatingSystem = "Test OS",
                language = "English", processor = "x86_64", platform = "Linux", version = "1.0.0";
    bool isMobile = false, isDebugBuild = true, isOnline = true;
    EchoReply echo{EchoReply::Outcome::Success, "Success", 12};

    std::vector<std::string> pinged, openedLinks;
    bool hasQuit = false;

    std::string UniqueId() override { return uniqueId; }
    std::string Model() override { return model; }
    std::string OperatingSystem() override { return operatingSystem; }
    std::string SystemLanguage() override { return language; }
    std::string Processor() override { return processor; }
    std::string Platform() override { return platform; }
    bool IsMobile() override { return isMobile; }
    std::string ApplicationVersion() override { return version; }
    bool IsDebugBuild() override { return isDebugBuild; }
    bool IsInternetReachable() override { return isOnline; }
    void UseServer(const std::string&) override {}
    void Ping(const std::string& address, int, Callback<void(const EchoReply&)> answer) override {
        pinged.push_back(address);
        // The reply is copied at the time of the call, so changing echo later doesn't alter an
        // answer that is under way. The answer goes through MainThread and isn't called directly
        // from here.
        MainThread::Run([answer, reply = echo] { answer.CallIfAlive(reply); });
    }
    // Reports success for whatever link it gets, and opens nothing.
    bool OpenLink(const std::string& url) override {
        openedLinks.push_back(url);
        return true;
    }
    void Quit() override { hasQuit = true; }
};

}  // namespace hearth
