/*
 * Times one small request to a server that runs in the same process. Exchange builds a Road of its
 * own and runs engine frames until the client is no longer busy, so those frames are part of its
 * time. BareHttp sends the same kind of message as bytes encoded beforehand, over a plain HTTP
 * client. The bare runs use one shared Road, which must stand before their threads begin and is
 * taken down after they end.
 */
#include <benchmark/benchmark.h>
#include <httplib.h>

#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "data/sync/GameServerClient.h"
#include "engine/base/ContentFolder.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/PendingWork.h"
#include "engine/frame/Engine.h"
#include "protocol/framing/CommandCodec.h"
#include "protocol/message/AccountMessages.h"
#include "server/LocalServer.h"

// A message to the game's own server and its answer: through the whole road, and through HTTP alone.
namespace hearth {
namespace {

struct Road {
    Road() {
        PrintLog(false);
        Clock::Get().Hold(std::chrono::sys_days(std::chrono::year(2026) / 6 / 1));
        // The port and the key in these addresses are settled while the server member is built, so
        // they can be read here, before a client starts.
        GameSettings::MainServer = {.Url = server.Url(), .StatsUrl = server.StatsUrl()};
    }
    LocalServer server{{.content = ContentFolder() / "server", .data = DataFolder() / "server"}};
    Engine engine;
};

void Exchange(benchmark::State& state) {
    Road road;
    GameServerClient& client = GameRegister::Get<GameServerClient>();
    client.Init();
    const auto request = MakeShared<ProfileNameRequest>();
    for (auto _ : state) {
        client.Send(request);
        while (client.IsBusy()) {
            PendingWork::AwaitTurn(0);
            road.engine.RunFrame(0.001);
        }
    }
    state.SetItemsProcessed(state.iterations());
}
// The server answers on other threads, whose work the CPU time of this one would leave out.
BENCHMARK(Exchange)->Unit(benchmark::kMicrosecond)->UseRealTime();

std::optional<Road> sharedRoad;

// Each thread is a client with a connection of its own.
void BareHttp(benchmark::State& state) {
    const std::string url = sharedRoad->server.Url();
    // The search begins behind the seven characters of the scheme, whose own slashes would be
    // found first. What is left is the key between two slashes.
    const std::string path = url.substr(url.find('/', std::string_view("http://").size()));
    HeapByteBuf buf(0);
    const Bytes body = CommandCodec::EncodeCommand(CommandEnvelope::Pack(ProfileNameRequest()), buf);
    httplib::Client http("127.0.0.1", sharedRoad->server.Port());
    // Otherwise a request could pay for a new connection, or wait while small packets are
    // gathered.
    http.set_keep_alive(true);
    http.set_tcp_nodelay(true);
    httplib::Headers headers{{"x-tarn-platform", "10"},
                             {"x-tarn-platform-user", "bench" + std::to_string(state.thread_index())},
                             {"x-tarn-platform-token", "key"}};
    const auto send = [&] {
        return http.Put(path, headers, reinterpret_cast<const char*>(body.data()), body.size(), "");
    };
    headers = {{"x-tarn-user-token", send()->get_header_value("x-tarn-user-token")}};
    for (auto _ : state) benchmark::DoNotOptimize(send());
    state.SetItemsProcessed(state.iterations());
}

// The server handles one request at a time under a lock, so the time here includes waiting for the
// other threads.
void SixteenAtOnce(benchmark::State& state) {
    BareHttp(state);
}

void Share(const benchmark::State&) {
    sharedRoad.emplace();
}
void EndShared(const benchmark::State&) {
    sharedRoad.reset();
}
BENCHMARK(BareHttp)->Setup(Share)->Teardown(EndShared)->Unit(benchmark::kMicrosecond)->UseRealTime();
BENCHMARK(SixteenAtOnce)->Threads(16)->Setup(Share)->Teardown(EndShared)->Unit(benchmark::kMicrosecond)->UseRealTime();

}  // namespace
}  // namespace hearth
