/*
 * Provides a real HTTP server on the loopback address and a fixture that runs the game's client
 * against it. A PUT to the root is decoded into a GameRequest, recorded, and answered by whatever
 * handler the test has installed; a GET is recorded and gets the status in getStatus. The server
 * runs on threads of its own, so a test installs its answer first, lets frames run until the
 * client is idle, and then looks at what was recorded.
 */
#pragma once

#include <gtest/gtest.h>
#include <httplib.h>

#include <functional>
#include <thread>

#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "data/sync/GameServerClient.h"
#include "protocol/framing/CommandCodec.h"
#include "tests/core/KeptSettings.h"
#include "tests/engine/frame/TestEngine.h"
#include "tests/engine/system/ScriptedDevice.h"

namespace hearth {

using Answer = std::vector<std::shared_ptr<NetMessage>>;

// An answer to this request.
template <class Response>
std::shared_ptr<Response> ResponseTo(const GameRequest& request, ServerResultCode code = ServerResultCode::OK) {
    auto response = std::make_shared<Response>();
    // The response has to carry the id of the request it answers, so a test builds it from the
    // request that its Reply callback receives.
    response->requestId = request.id;
    response->errCode = static_cast<int>(code);
    return response;
}

// A server that says what a test tells it to, as the one that the game is set up with.
struct ScriptedServer {
    // The handlers are registered before the server listens, and the settings are pointed at it
    // last, once the port is known and the server runs.
    ScriptedServer() {
        http.Put("/", [this](const httplib::Request& request, httplib::Response& response) {
            const std::shared_ptr<GameRequest> asked = Read(request.body);
            received.push_back(asked);
            headers.push_back(request.headers);
            response.set_header("x-tarn-user-token", "token");
            // Calling an empty std::function throws, so Reply must have been called, or handle
            // assigned, before the first PUT arrives.
            handle(*asked, response);
        });
        http.Get(".*", [this](const httplib::Request& request, httplib::Response& response) {
            response.status = getStatus;
            got.push_back(request.target);
        });
        http.set_tcp_nodelay(true);
        // The system picks a free port, so test processes running side by side don't collide.
        const int port = http.bind_to_any_port("127.0.0.1");
        thread = std::jthread([this] { http.listen_after_bind(); });
        while (!http.is_running()) std::this_thread::yield();
        const std::string url = "http://127.0.0.1:" + std::to_string(port) + "/";
        // The url ends in a slash, so StatsUrl has the path "/stats" and a ping shows up in got as
        // "/stats/ping/".
        GameSettings::MainServer = {.Name = "Scripted", .Url = url, .StatsUrl = url + "stats"};
    }
    // Stopping makes listen_after_bind return. Without it the join in the destructor of thread,
    // which is destroyed first, would wait forever.
    ~ScriptedServer() { http.stop(); }

    // From now on every request is answered so.
    void Reply(std::function<Answer(const GameRequest&)> answer) {
        // The callback runs on a server thread while the game waits for the answer. The messages
        // it returns are packed in order into a single body.
        handle = [answer = std::move(answer)](const GameRequest& request, httplib::Response& response) {
            std::vector<CommandEnvelope> commands;
            for (const auto& message : answer(request)) commands.push_back(CommandEnvelope::Pack(*message));
            HeapByteBuf buf(0);
            const Bytes body = CommandCodec::EncodeCommands(commands, buf);
            response.set_content(reinterpret_cast<const char*>(body.data()), body.size(), "application/octet-stream");
        };
    }

    static std::shared_ptr<GameRequest> Read(const std::string& body) {
        std::vector<CommandEnvelope> commands;
        std::size_t position = 0;
        CommandCodec::DecodeCommands({reinterpret_cast<const std::uint8_t*>(body.data()), body.size()}, position,
                                     commands);
        // Looks at the first command alone: at(0) throws if the body holds no whole command, and
        // the cast gives null if the command is not a GameRequest.
        return std::dynamic_pointer_cast<GameRequest>(commands.at(0).Unpack());
    }

    // The server's thread writes these; it is at rest whenever no request is under way.
    std::vector<std::shared_ptr<GameRequest>> received;
    std::vector<httplib::Headers> headers;
    std::vector<std::string> got;
    std::function<void(const GameRequest&, httplib::Response&)> handle;
    int getStatus = 200;

    // Declared ahead of http and thread, so it exists before the constructor changes MainServer
    // and is destroyed after the server's thread has ended.
    const KeptSettings settings;
    httplib::Server http;
    std::jthread thread;
};

// The client alone, on a held clock.
struct ScriptedServerTest : testing::Test, ScriptedServer {
    // Frames until nothing is sent or awaited any more.
    void Settle() {
        // Runs at least one step before asking, and then goes on for as long as the client is
        // busy.
        do game.engine.RunFor(0.1);
        while (client.IsBusy());
    }

    // The ScriptedServer base is complete before these members are, so the engine and the client
    // start with the scripted address in place.
    TestEngine game;
    ScriptedDevice& device = ScriptedDevice::Use();
    GameServerClient& client = GameRegister::Get<GameServerClient>();
};

}  // namespace hearth
