/*
 * Checks what the engine learns from the machine it runs on: a lasting id, the language, the
 * network, echo replies and which links it opens. The tests start a TestEngine and ask
 * Device::Get(), after arranging the files, environment variables or network that the answer
 * depends on. Echo answers come through a callback while frames run, so that test has to advance
 * the engine.
 */
#include "engine/system/Device.h"

#include <gtest/gtest.h>

#include <cstdlib>

#include "TestFolder.h"
#include "tests/AskApart.h"
#include "tests/engine/frame/TestEngine.h"

namespace hearth {
namespace {

// Servers know the player by this: it outlives everything, and a seed must not lead to somebody else's.
TEST(Device, TheIdIsKeptAndNobodyCanGuessIt) {
    std::string first, other;
    {
        const TestFolder folder;
        {
            const TestEngine run;
            first = Device::Get().UniqueId();
        }
        // Leaves 20 bytes, too few for the 32 characters of the id.
        std::filesystem::resize_file(DataFolder() / "device-id", 20);  // the other copy is whole
        const TestEngine run;
        EXPECT_EQ(Device::Get().UniqueId(), first);
        EXPECT_EQ(first.size(), 32u);
    }
    // A new folder holds no earlier id, so a different one must be made.
    const TestFolder folder;
    const TestEngine run;
    EXPECT_NE(Device::Get().UniqueId(), first);
}

TEST(Device, KnowsThePlayersLanguageByItsEnglishName) {
    const TestEngine run;
    const struct {
        const char *locale, *name;
    } cases[] = {{"en_US.UTF-8", "English"},     {"ru_RU.UTF-8", "Russian"}, {"zh_TW.UTF-8", "ChineseTraditional"},
                 {"zh_CN", "ChineseSimplified"}, {"xx_YY", "Unknown"},       {"C", "Unknown"}};
    const std::string before = std::getenv("LANG") ? std::getenv("LANG") : "";
    // LANGUAGE takes precedence over LANG in GNU gettext, so a value left there could hide the
    // cases below.
    unsetenv("LANGUAGE");
    for (const auto& each : cases) {
        setenv("LANG", each.locale, 1);
        EXPECT_EQ(Device::Get().SystemLanguage(), each.name) << each.locale;
    }
    setenv("LANG", before.c_str(), 1);
}

TEST(Device, NeedsNoNetworkForAServerOnThisMachine) {
    const TestEngine run;
    // A new network namespace starts without a usable connection, and the new user namespace lets
    // an ordinary user create it.
    const auto beWithoutNetwork = [] { return unshare(CLONE_NEWUSER | CLONE_NEWNET) == 0; };
    const auto isReached = AskApart(beWithoutNetwork, [] {
        Device& device = Device::Get();
        const bool hasNetwork = device.IsInternetReachable();
        device.UseServer("http://127.0.0.1:5000/key/");
        return !hasNetwork && device.IsInternetReachable();
    });
    // No value means that the question couldn't be asked in such surroundings, which says nothing
    // about Device.
    if (!isReached) GTEST_SKIP() << "this machine doesn't lend another one";
    EXPECT_TRUE(*isReached);
}

TEST(Device, EchoRequestsAnswerOnceAndNeverInsideTheCall) {
    TestEngine run;
    int answers = 0;
    EchoReply reply;
    const auto ping = [&](const char* address) {
        answers = 0;
        Device::Get().Ping(address, 3000, [&](const EchoReply& got) {
            ++answers;
            reply = got;
        });
        EXPECT_EQ(answers, 0) << address;
        run.engine.RunFor(4, 0.1);
        EXPECT_EQ(answers, 1) << address;
    };
    ping("127.0.0.1");  // where such sockets are forbidden, that is the answer
    EXPECT_TRUE(reply.outcome == EchoReply::Outcome::Success || reply.outcome == EchoReply::Outcome::SendError);
    ping("not an address");
    EXPECT_EQ(reply.outcome, EchoReply::Outcome::SendError);
}

TEST(Device, OpensOnlySafePages) {
    const TestEngine run;
    // The last two are no proper addresses: one reads like a command-line option, the other lacks
    // a slash.
    for (const char* url : {"http://example.org", "file:///etc/passwd", "--help", "https:/x"})
        EXPECT_FALSE(Device::Get().OpenLink(url)) << url;
}

}  // namespace
}  // namespace hearth
