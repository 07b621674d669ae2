// The local server as a program of its own, for tests that end only one side.

#include <csignal>
#include <iostream>
#include <random>

#include "engine/base/ContentFolder.h"
#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "engine/record/Enum.h"
#include "server/LocalServer.h"

using namespace hearth;

namespace {

constexpr const char* Usage = R"(hearthfold-server [--data FOLDER] [--content FOLDER] [--port PORT] [--seed NUMBER]
                  [--fault KIND:EXCHANGE[:SECONDS]]...
    KIND is Delay, Fail, Drop, LoseAnswer or Repeat; EXCHANGE counts from 1.
Prints its address, and serves until it is interrupted.
)";

// "Delay:3:1.5" gives Delay, exchange 3 and 1.5 seconds; "Drop:2" gives Drop, exchange 2 and 0
// seconds.
Fault FaultFrom(const std::string& text) {
    // Without any colon first is npos, and first + 1 wraps around to 0. The second search then
    // covers the whole text again and finds nothing either.
    const std::size_t first = text.find(':'), second = text.find(':', first + 1);
    const auto kind = ParseEnum<Fault::Kind>(text.substr(0, first), Letters::AnyCase);
    // Without a second colon the length computed here is far too large, and substr stops at the
    // end of the text.
    const auto exchange =
        first == std::string::npos ? std::nullopt : ParseInt(text.substr(first + 1, second - first - 1));
    const auto seconds = second == std::string::npos ? 0.0 : ParseDouble(text.substr(second + 1));
    if (!kind || !exchange || !seconds) throw ArgumentError("no such fault: " + text);
    return {*kind, *exchange, *seconds};
}

}  // namespace

int main(int count, char** arguments) {
    try {
        // These hold unless an argument replaces them. The random seed makes each run different
        // until --seed fixes it.
        LocalServer::Options options{
            .content = ContentFolder() / "server", .data = HomeDataFolder() / "server", .seed = std::random_device{}()};
        std::vector<Fault> faults;
        // Names and values come in pairs, hence the step of two. A name at the end gets an empty
        // value.
        for (int i = 1; i < count; i += 2) {
            const std::string name = arguments[i], value = i + 1 < count ? arguments[i + 1] : "";
            if (name == "--data" && !value.empty())
                options.data = value;
            else if (name == "--content" && !value.empty())
                options.content = value;
            else if (name == "--port" && ParseInt(value))
                options.port = *ParseInt(value);
            else if (name == "--seed" && ParseLong(value))
                options.seed = static_cast<std::uint64_t>(*ParseLong(value));
            else if (name == "--fault")
                faults.push_back(FaultFrom(value));
            else {
                // Unknown names and values that don't fit end here with 2. A wrong --fault
                // doesn't: FaultFrom throws, and the program ends with 1, as when the server can't
                // start.
                std::cerr << Usage;
                return 2;
            }
        }
        // Blocked before the server starts its threads, so that none of them takes the signal instead of us.
        sigset_t end;
        sigemptyset(&end);
        sigaddset(&end, SIGINT);
        sigaddset(&end, SIGTERM);
        pthread_sigmask(SIG_BLOCK, &end, nullptr);

        LocalServer server(std::move(options));
        // Planned before the address is printed, so that a test which waits for the address finds
        // the faults in place.
        for (const Fault& fault : faults) server.Plan(fault);
        // endl flushes at once. Otherwise a reader at a pipe might wait for the address while the
        // program already sleeps in sigwait.
        std::cout << server.Url() << std::endl;
        int signal = 0;
        // sigwait takes the blocked signal without a handler, so main returns normally and the
        // server is destroyed in the usual way.
        sigwait(&end, &signal);
        return 0;
    } catch (const std::exception& error) {
        std::cerr << "hearthfold-server: " << error.what() << "\n";
        return 1;
    }
}
