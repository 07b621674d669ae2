#include <openssl/evp.h>

#include <set>

#include "core/random/RandomInt.h"
#include "data/sync/Session.h"
#include "engine/system/outside/LocalServices.h"
#include "engine/system/outside/OutsideServices.h"
#include "protocol/message/AccountMessages.h"
#include "protocol/record/AccountRecords.h"
#include "services/rules/PlatformServices.h"
#include "services/rules/StringScrambler.h"
#include "services/rules/analytics/InstallAttributionBehaviour.h"
#include "tests/net/ScriptedServer.h"
#include "tests/ui/TestShell.h"

namespace hearth {
namespace {

// As another program reads it.
std::string Unscramble(const std::string& text) {
    std::vector<std::uint8_t> bytes(text.size());
    const int padding = static_cast<int>(std::ranges::count(text, '='));
    const int size = EVP_DecodeBlock(bytes.data(), reinterpret_cast<const std::uint8_t*>(text.data()),
                                     static_cast<int>(text.size())) -
                     padding;
    if (size < 21 || bytes[0] != 1 || bytes[1] > 127) return "(no scrambled text)";
    RandomInt random(bytes[1] << 24 | bytes[2] << 16 | bytes[3] << 8 | bytes[4]);
    std::uint8_t key[16], start[16], plain[256];
    for (int i = 0; i < 16; ++i) {
        key[i] = static_cast<std::uint8_t>(random.nextInt(256));
        start[i] = static_cast<std::uint8_t>(random.nextInt(256));
    }
    EVP_CIPHER_CTX* const context = EVP_CIPHER_CTX_new();
    int body = 0, end = 0;
    EVP_DecryptInit_ex(context, EVP_aes_128_cbc(), nullptr, key, start);
    EVP_DecryptUpdate(context, plain, &body, bytes.data() + 5, size - 5);
    const bool isWhole = EVP_DecryptFinal_ex(context, plain + body, &end) == 1;
    EVP_CIPHER_CTX_free(context);
    return isWhole ? std::string(plain, plain + body + end) : "(damaged)";
}

TEST(StringScrambler, IsReadByOthersAndNeverTheSame) {
    std::set<std::string> all;
    for (const std::string text : {"", "gameCenterId:G:1234", "exactly 16 bytes"})
        for (int i = 0; i < 5; ++i) {
            const std::string scrambled = StringScrambler::Scramble(text);
            EXPECT_EQ(Unscramble(scrambled), text);
            EXPECT_TRUE(all.insert(scrambled).second);
        }
}

TEST(PlatformServicesTest, ASignInTakesTheTapsButNotForEver) {
    TestShell shell;
    LoadingOverlay& overlay = GameRegister::Get<LoadingOverlay>();
    LocalAccountSignIn& service = OutsideServices::Local<LocalAccountSignIn>();
    for (const auto& [seconds, blocked] : {std::pair(3.0, 3.0), std::pair(60.0, 15.0)}) {
        service.seconds = seconds;
        GameRegister::Get<PlatformServices>().SignIn(nullptr);
        shell.Run(blocked - 0.5);
        EXPECT_TRUE(overlay.IsShown());
        shell.Run(1);
        EXPECT_FALSE(overlay.IsShown());
        shell.Run(60);
    }
}

struct AttributionTest : ScriptedServerTest, TestFolder {};

TEST_F(AttributionTest, TheServerHearsByWhichWayThePlayerCame) {
    Reply([](const GameRequest& request) { return Answer{ResponseTo<TrackingInfoResponse>(request)}; });
    client.Init();
    GameRegister::Get<InstallAttributionBehaviour>().Start();
    OutsideServices::Get().attribution->OpenedByLink.Raise(R"({"deep_link_value": "hearth://gift"})");
    Settle();
    EXPECT_TRUE(received.empty()) << "it doesn't know the player yet";
    GameRegister::Get<Session>().OnProfileUpdated(true, true);
    Settle();
    ASSERT_EQ(received.size(), 1u);
    const auto& info = *std::dynamic_pointer_cast<TrackingInfoRequest>(received[0])->trackingInfo;
    EXPECT_EQ(info.referenceLink, "hearth://gift");
    EXPECT_EQ(info.appsFlyerId, "local");
}

}  // namespace
}  // namespace hearth
