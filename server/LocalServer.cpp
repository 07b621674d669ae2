#include "server/LocalServer.h"

#include <algorithm>
#include <cctype>
#include <mutex>
#include <stop_token>

#include "engine/base/Files.h"
#include "engine/base/FolderLock.h"
#include "engine/base/Log.h"
#include "engine/base/PendingWork.h"
#include "engine/base/Text.h"
#include "server/Game.h"
#include "server/PrivateHttp.h"
#include "server/core/RandomKey.h"
#include "server/core/Statistics.h"

namespace hearth {

namespace {

constexpr std::size_t LargestBody = 16 << 20;
constexpr const char* Host = "127.0.0.1";

// It is a part of the address: a damaged one would lock the player out.
bool IsKey(std::string_view text) {
    return text.size() == 64 && std::ranges::all_of(text, [](unsigned char c) { return std::isalnum(c) != 0; });
}

// Of a server's address; none unless it is on this machine.
std::string_view KeyIn(std::string_view address) {
    const std::vector<std::string_view> parts = Split(address, '/');
    return parts.size() > 3 && parts[2].starts_with(std::string(Host) + ":") ? parts[3] : "";
}

// Times are told in 31 bits, which end in 2038. The last year of them is kept for what ends later: from then on twelve
// years less are told, on the same day of the week. To the game it is a clock that was ahead and is right again, which
// costs nobody anything.
int TimeInMessages(DateTime now) {
    constexpr std::int64_t Latest = INT32_MAX - 366 * 86400, Round = 626 * 7 * 86400;
    std::int64_t seconds = std::chrono::floor<std::chrono::seconds>(now).time_since_epoch().count();
    while (seconds > Latest) seconds -= Round;
    return static_cast<int>(seconds);
}

}  // namespace

class LocalServer::Door {
public:
    explicit Door(Options options)
        : options_(std::move(options)),
          lock_(options_.data),
          key_(KeptKey(options_)),
          game_(options_.content, options_.data / "players", options_.seed,
                {options_.device, options_.isDeviceCopyWanted, key_}, options_.takesSlips),
          http_(key_, LargestBody, [this](const PrivateHttp::Request& request) { return TakeRequest(request); }) {
        OpenPort();
    }

    ~Door() { stop_.request_stop(); }

    int Port() const { return port_; }
    std::string Url() const { return "http://" + std::string(Host) + ":" + std::to_string(port_) + "/" + key_ + "/"; }

    void Plan(Fault fault) {
        const std::lock_guard lock(faultMutex_);
        faults_.push_back(std::move(fault));
    }

    void FailPings(bool fails) { failsPings_ = fails; }

    template <class Action>
    void WithGame(Action action) {
        const std::lock_guard lock(gameMutex_);
        action(game_);
    }

private:
    // The game forgets its sign-in when the address changes, so key and port are kept.
    static std::string KeptKey(const Options& options) {
        const std::filesystem::path file = options.data / "key";
        std::string key = ReadOrLayAside(file).value_or("");
        if (IsKey(key)) return key;
        // By its key an old copy of the folder is known to be this server's, should it come back later. But where there
        // are players, the device may have come from another server.
        std::error_code isMissing;
        const bool hasPlayers = std::filesystem::directory_iterator(options.data / "players", isMissing) !=
                                std::filesystem::directory_iterator();
        if (options.device && !hasPlayers) key = KeyIn(options.device->server);
        if (!IsKey(key)) key = server::RandomKey();
        ReplaceFile(file, key);
        return key;
    }

    void OpenPort() {
        const std::filesystem::path file = options_.data / "port";
        const int last = options_.port ? options_.port : ParseInt(ReadOrLayAside(file).value_or("")).value_or(0);
        const bool isPort = last > 0 && last <= UINT16_MAX;
        if (isPort) port_ = http_.Listen(last);
        if (port_ == 0 && options_.port)
            throw Error("port " + std::to_string(last) +
                        (isPort ? " is taken or not allowed" : " doesn't exist: there are 1 to 65535"));
        if (port_ == 0) port_ = http_.Listen(0);
        if (port_ == 0) throw Error("no port to listen on");
        if (port_ != last || options_.port) ReplaceFile(file, std::to_string(port_));
    }

    std::vector<Fault> NextFaults(const PrivateHttp::Request& request) {
        const auto device = request.headers.find("x-tarn-device");
        const std::lock_guard lock(faultMutex_);
        std::vector<Fault> now, later;
        for (Fault& fault : faults_) {
            const bool isMeant =
                fault.device.empty() || (device != request.headers.end() && device->second == fault.device);
            const bool isEach = fault.exchange == 0;
            const bool isDue = isMeant && (isEach || --fault.exchange == 0);
            if (isDue) now.push_back(fault);
            if (!isDue || isEach) later.push_back(std::move(fault));
        }
        faults_ = std::move(later);
        return now;
    }

    PrivateHttp::Answer TakeRequest(const PrivateHttp::Request& request) {
        if (request.method == "PUT") {
            const std::vector<Fault> faults = NextFaults(request);
            const auto exchange = [this, &request, faults] { return Exchange(request, faults); };
            const bool isLate = std::ranges::find(faults, Fault::Kind::Delay, &Fault::kind) != faults.end();
            return isLate ? PrivateHttp::Answer{.later = exchange} : exchange();
        }
        const std::string what = request.method + " " + request.path + (request.path.ends_with('/') ? "" : "/");
        if (what == "GET /stats/ping/") return {.status = failsPings_ ? 503 : 200};
        if (what == "POST /stats/record-event/") return {.status = server::TakeEvent(request.body) ? 200 : 422};
        return {.status = what == "GET /error/" ? 200 : 404};
    }

    PrivateHttp::Answer Exchange(const PrivateHttp::Request& request, const std::vector<Fault>& faults) {
        const auto has = [&](Fault::Kind kind) {
            return std::ranges::find(faults, kind, &Fault::kind) != faults.end();
        };
        for (const Fault& fault : faults)
            if (fault.kind == Fault::Kind::Delay && !PendingWork::Sleep(fault.seconds, stop_.get_token()))
                return {.isLost = true};
        if (has(Fault::Kind::Drop)) return {.isLost = true};
        if (has(Fault::Kind::Fail)) return {.status = 503};
        server::Answer answer = Play(request);
        if (has(Fault::Kind::Repeat)) answer = Play(request);
        if (has(Fault::Kind::LoseAnswer)) return {.isLost = true};

        PrivateHttp::Answer whole{.status = answer.isUnderstood ? 200 : 400, .body = std::move(answer.body)};
        if (!answer.newToken.empty()) whole.headers = {{"x-tarn-user-token", answer.newToken}};
        return whole;
    }

    server::Answer Play(const PrivateHttp::Request& request) {
        const int now = TimeInMessages(options_.now());
        const std::lock_guard lock(gameMutex_);
        try {
            return game_.Handle(request.body, request.headers, now);
        } catch (const std::exception& error) {
            // Such as a full disk: an answer would promise what is not kept.
            LogException(error, "server");
            return {.isUnderstood = false};
        }
    }

    const Options options_;
    const FolderLock lock_;
    const std::string key_;
    std::mutex gameMutex_;
    server::Game game_;

    std::mutex faultMutex_;
    std::vector<Fault> faults_;
    std::atomic<bool> failsPings_ = false;

    std::stop_source stop_;
    int port_ = 0;
    PrivateHttp http_;  // the last one: what it answers with must outlive it
};

LocalServer::LocalServer(Options options) : door_(std::make_unique<Door>(std::move(options))) {}
LocalServer::~LocalServer() = default;

int LocalServer::Port() const {
    return door_->Port();
}
std::string LocalServer::Url() const {
    return door_->Url();
}
std::string LocalServer::StatsUrl() const {
    return Url() + "stats/";
}

void LocalServer::Plan(Fault fault) {
    door_->Plan(fault);
}
void LocalServer::FailPings(bool fails) {
    door_->FailPings(fails);
}
void LocalServer::PushConfigs(ConfigUpdateType type) {
    door_->WithGame([=](server::Game& game) { game.PushConfigs(type); });
}
void LocalServer::PushVersion(int lowest) {
    door_->WithGame([=](server::Game& game) { game.PushVersion(lowest); });
}
void LocalServer::RefuseNextSync() {
    door_->WithGame([](server::Game& game) { game.RefuseNextSync(); });
}

}  // namespace hearth
