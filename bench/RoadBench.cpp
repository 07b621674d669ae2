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
BENCHMARK(Exchange)->Unit(benchmark::kMicrosecond)->UseRealTime();

void BareHttp(benchmark::State& state) {
    Road road;
    HeapByteBuf buf(0);
    const Bytes body = CommandCodec::EncodeCommand(CommandEnvelope::Pack(ProfileNameRequest()), buf);
    httplib::Client http("127.0.0.1", road.server.Port());
    const std::string url = road.server.Url(), path = url.substr(url.find('/', std::string_view("http://").size()));
    http.set_keep_alive(true);
    http.set_tcp_nodelay(true);
    httplib::Headers headers{
        {"x-tarn-platform", "10"}, {"x-tarn-platform-user", "bench"}, {"x-tarn-platform-token", "key"}};
    const auto send = [&] {
        return http.Put(path, headers, reinterpret_cast<const char*>(body.data()), body.size(), "");
    };
    headers = {{"x-tarn-user-token", send()->get_header_value("x-tarn-user-token")}};
    for (auto _ : state) benchmark::DoNotOptimize(send());
    state.SetItemsProcessed(state.iterations());
}
BENCHMARK(BareHttp)->Unit(benchmark::kMicrosecond)->UseRealTime();

}  // namespace
}  // namespace hearth
