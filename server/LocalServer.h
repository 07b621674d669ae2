#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/base/Clock.h"
#include "server/core/DeviceCopy.h"

namespace hearth {

enum class ConfigUpdateType : std::int32_t;

// What can happen to an exchange between game and server, for tests of how the game comes back from it.
struct Fault {
    enum class Kind {
        Delay,       // the answer comes `seconds` of game time later
        Fail,        // HTTP status 503; nothing was done
        Drop,        // the connection breaks before the request is read
        LoseAnswer,  // all is done, then the connection breaks
        Repeat       // the request arrives twice; the second answer goes out
    };
    BOOST_DESCRIBE_NESTED_ENUM(Kind, Delay, Fail, Drop, LoseAnswer, Repeat)
    Kind kind = Kind::Fail;
    int exchange = 1;  // 1 is the next one from now on, 0 each; statistics and pings don't count
    double seconds = 0;
    std::string device = {};  // whose exchanges are counted and hit; everybody's when it is empty
};

// The game server that belongs to the game: real, small, and only for this machine. It runs on threads of its own,
// either within the game or as the program hearthfold-server. What it keeps of the players survives any end.
class LocalServer {
public:
    struct Options {
        std::filesystem::path content;  // with the tables, content/server
        std::filesystem::path data;     // of the players; nobody else may use it meanwhile
        int port = 0;                   // 0: the one that it had last time, or any at first
        // The server's calendar. It is asked from the server's threads.
        std::function<DateTime()> now = [] { return Clock::Get().Now(); };
        std::uint64_t seed = 0;
        // For what the server has lost of the player whose device this is. Where a save can't be read, the player may
        // be asked whether to go on from there.
        std::optional<DeviceCopy> device = std::nullopt;
        std::function<bool()> isDeviceCopyWanted = nullptr;
        // For tests: what a server of another version sends, the game may not be able to read.
        bool takesSlips = false;
    };

    // Reads everything and opens the port. Throws when the tables don't fit together or the folder is taken.
    explicit LocalServer(Options options);
    // Lets go of waiting requests without an answer.
    ~LocalServer();

    int Port() const;
    std::string Url() const;       // for the game's requests
    std::string StatsUrl() const;  // for statistics and pings

    // These may be called from any thread.
    void Plan(Fault fault);
    void FailPings(bool fails);
    // With the next answer the game gets the tables under a new version, or hears which version of it is the lowest.
    void PushConfigs(ConfigUpdateType type);
    void PushVersion(int lowest);
    // The next synchronisation is refused: the game must take the server's state.
    void RefuseNextSync();

private:
    class Door;
    std::unique_ptr<Door> door_;
};

}  // namespace hearth
