/*
 * Covers what ties a player to a phone and a server: signing in on each platform, the name a phone
 * goes by, the addresses a build talks to, and what the server and the attribution service are
 * told about the device. The sign-in tests play in a TestShell with a local account service. The
 * attribution tests run against a scripted server instead: replies are set before client.Init(),
 * and Settle() has to be called before `received` is read, since requests don't arrive at once.
 */
#include <openssl/evp.h>

#include <regex>
#include <set>

#include "data/platform/AndroidPlatformServices.h"
#include "data/platform/IosPlatformServices.h"
#include "data/sync/Session.h"
#include "engine/base/RandomInt.h"
#include "engine/base/Text.h"
#include "engine/system/Preferences.h"
#include "engine/system/outside/LocalServices.h"
#include "engine/system/outside/OutsideServices.h"
#include "protocol/StringScrambler.h"
#include "protocol/message/AccountMessages.h"
#include "protocol/record/AccountRecords.h"
#include "services/rules/MainServerData.h"
#include "services/rules/ads/AdvertisingIdProvider.h"
#include "services/rules/ads/TrackingConsent.h"
#include "services/rules/analytics/InstallAttributionBehaviour.h"
#include "services/screen/TestSignInBox.h"
#include "tests/net/ScriptedServer.h"
#include "tests/ui/TestShell.h"

namespace hearth {
namespace {

// As another program reads it.
std::string Unscramble(const std::string& text) {
    // The text is Base64 of a 1, four bytes of seed with the highest first, and the AES-128-CBC
    // ciphertext. Key and start vector aren't in it, but are drawn from a generator with that
    // seed.
    std::vector<std::uint8_t> bytes(text.size());
    const int padding = static_cast<int>(std::ranges::count(text, '='));
    // EVP_DecodeBlock counts the padding as bytes, so it is taken off. "gameCenterId:G:1234" has
    // 19 characters and fills two blocks: 5 + 32 = 37 bytes, written as 52 characters with two
    // "=", which decode to 39.
    const int size = EVP_DecodeBlock(bytes.data(), reinterpret_cast<const std::uint8_t*>(text.data()),
                                     static_cast<int>(text.size())) -
                     padding;
    // The least is 5 bytes in front and one block of 16, as even an empty text is padded to a
    // whole block. A failed decoding gives a negative size and ends here too. The seed's highest
    // byte stays below 128, so the seed is never negative.
    if (size < 21 || bytes[0] != 1 || bytes[1] > 127) return "(no scrambled text)";
    RandomInt random(bytes[1] << 24 | bytes[2] << 16 | bytes[3] << 8 | bytes[4]);
    std::uint8_t key[16], start[16], plain[256];
    // Key and start vector take turns drawing from the one generator. Filling one after the other
    // would give different bytes and decrypt nothing.
    for (int i = 0; i < 16; ++i) {
        key[i] = static_cast<std::uint8_t>(random.nextInt(256));
        start[i] = static_cast<std::uint8_t>(random.nextInt(256));
    }
    EVP_CIPHER_CTX* const context = EVP_CIPHER_CTX_new();
    int body = 0, end = 0;
    EVP_DecryptInit_ex(context, EVP_aes_128_cbc(), nullptr, key, start);
    EVP_DecryptUpdate(context, plain, &body, bytes.data() + 5, size - 5);
    // The last step checks the padding, so a wrong key or a cut text nearly always shows here.
    const bool isWhole = EVP_DecryptFinal_ex(context, plain + body, &end) == 1;
    EVP_CIPHER_CTX_free(context);
    return isWhole ? std::string(plain, plain + body + end) : "(damaged)";
}

TEST(StringScrambler, IsReadByOthersAndNeverTheSame) {
    std::set<std::string> all;
    // The last text fills a block exactly, so its padding needs a whole block more. Each text is
    // scrambled five times, and all 15 results have to differ.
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
    // First how long the service takes, then how long the taps are blocked: 3 seconds are waited
    // out, 60 are cut off at 15. The overlay is looked at half a second before and after that
    // moment.
    for (const auto& [seconds, blocked] : {std::pair(3.0, 3.0), std::pair(60.0, 15.0)}) {
        service.seconds = seconds;
        AndroidPlatformServices().SignIn(nullptr);
        shell.Run(blocked - 0.5);
        EXPECT_TRUE(overlay.IsShown());
        shell.Run(1);
        EXPECT_FALSE(overlay.IsShown());
        // Lets the slow sign-in come to its end, 75.5 seconds after it began, so that it can't
        // answer into what follows.
        shell.Run(60);
    }
    struct Broken : LocalAccountSignIn {
        void SignIn(bool, Callback<void(const Result&)>) override { throw Error("no such service"); }
    };
    OutsideServices::Get().signIn = std::make_unique<Broken>();
    // With a service that throws, the overlay must be gone as soon as SignIn returns, without
    // waiting for the limit.
    AndroidPlatformServices().SignIn(nullptr);
    EXPECT_FALSE(overlay.IsShown());
}

TEST(PlatformServicesTest, EachKindOfPhoneHasItsOwnAccounts) {
    TestShell shell;
    using Outcome = AccountSignIn::Outcome;
    // An iOS account counts only if something follows "G:", while Android takes the name as it is.
    // Nothing expected means that the callback must not be called, as after a sign-in that was
    // cancelled or failed.
    struct {
        bool isIos;
        Outcome outcome;
        const char *account, *expected;
    } const cases[] = {
        {false, Outcome::Success, "katy@example.org", "11 katy@example.org"},
        {false, Outcome::Cancelled, "", ""},
        {true, Outcome::Success, "G:1234", "14 G:1234"},
        {true, Outcome::Success, "G:", ""},
        {true, Outcome::Success, "G1234", ""},
        {true, Outcome::Failed, "G:1234", ""},
    };
    for (const auto& [isIos, outcome, account, expected] : cases) {
        SCOPED_TRACE(account);
        OutsideServices::Local<LocalAccountSignIn>().result = {.outcome = outcome, .accountId = account, .token = "t"};
        AndroidPlatformServices android;
        IosPlatformServices ios;
        std::string told, key;
        const PlatformServices::OnCredentials onCredentials = [&](const PlatformCredentials& credentials) {
            told = Format("{0} {1}", credentials.platformId, credentials.accountId);
            key = credentials.authKey;
        };
        isIos ? ios.SignIn(onCredentials) : android.SignIn(onCredentials);
        shell.Run(1);
        EXPECT_EQ(told, expected);
        if (told.empty()) continue;
        // Android passes the token on unchanged. The iOS key is scrambled and has more lines, so
        // only the first is compared: 19 characters and the line break make 20.
        EXPECT_EQ(isIos ? Unscramble(key).substr(0, 20) : key, isIos ? "gameCenterId:G:1234\n" : "t");
        told.clear();
        isIos ? ios.SignInAgain(onCredentials) : android.SignIn(onCredentials);
        EXPECT_FALSE(GameRegister::Get<LoadingOverlay>().IsShown()) << "nobody is asked twice";
        shell.Run(1);
        EXPECT_EQ(told, expected);
    }
}

TEST(PlatformServicesTest, APhoneThatHidesItsNameKeepsTheOneItGot) {
    TestShell shell;
    ScriptedDevice::Use().uniqueId = "n/a";
    const std::string id = AndroidPlatformServices().Credentials().accountId;
    EXPECT_TRUE(std::regex_match(id, std::regex("2::[0-9A-F]{32}"))) << id;
    // This is a new object, so the invented name has to be kept outside of it. Otherwise the phone
    // would be a stranger each time.
    EXPECT_EQ(AndroidPlatformServices().Credentials().accountId, id);
    EXPECT_NE(AndroidPlatformServices().DeviceId(), id);
}

// Any name will do where there is no real service.
TEST(PlatformServicesTest, APretendedSignInAsksWhoItIs) {
    TestShell shell;
    TestSignInBox::AskForTestAccounts();
    AndroidPlatformServices phone;
    std::string account;
    for (const std::string name : {"", "katy"}) {
        phone.SignIn([&](const PlatformCredentials& credentials) { account = credentials.accountId; });
        shell.Run(1);
        // The tap gives the field the focus, without which the typed name would go nowhere.
        shell.TapOn("TestSignInBox/Panel/Account");
        Input::Get().Type(name);
        shell.Run(0.1);
        shell.TapOn("TestSignInBox/Panel/Ok");
        shell.Run(2);
        EXPECT_EQ(account, name);
    }
}

TEST(MainServerData, LeadsEachBuildToItsServer) {
    const struct {
        MainServerData settings;
        PlatformKind platform;
        std::string addresses;
    } cases[] = {
        {{.productionHost = "https://all"},
         PlatformKind::Android,
         "https://all/hf/android/main/2.0.44/ https://all/hf/android/stats/2.0.44/"},
        {{.productionHost = "https://all"},
         PlatformKind::Ios,
         "https://all/hf/ios/main/2.0.44/ https://all/hf/ios/stats/2.0.44/"},
        {{.url = "https://own"}, PlatformKind::Ios, "https://own/ https://own/stats/"},
        {{.url = "https://own/"}, PlatformKind::Ios, "https://own/ https://own/stats/"},
        {{.url = "https://own", .statsUrl = "https://numbers"}, PlatformKind::Ios, "https://own/ https://numbers"},
    };
    // An address of its own beats the production host and is the same for each platform. It gets a
    // slash at its end if it has none, and the statistics go to "stats/" below it, unless they
    // have their own address, which is used exactly as written.
    for (const auto& [settings, platform, addresses] : cases) {
        const Maybe<MainServer> server = settings.Choose(platform);
        EXPECT_EQ(server->Url + " " + server->StatsUrl, addresses);
    }
}

struct AttributionTest : ScriptedServerTest, TestFolder {};

TEST_F(AttributionTest, TheServerHearsHowToCallThePlayerBack) {
    Reply([](const GameRequest&) { return Answer(); });
    client.Init();
    // The token has to be there before registering, which reads it and sends it on.
    Preferences::Get().SetText("NotifyToken", "left by the phone");
    PlatformServices().RegisterForNotifications();
    Settle();
    ASSERT_EQ(received.size(), 1u);
    EXPECT_EQ(std::dynamic_pointer_cast<PushTokenRequest>(received[0])->registrationId, "left by the phone");
}

TEST_F(AttributionTest, TheServerHearsByWhichWayThePlayerCame) {
    Reply([](const GameRequest& request) { return Answer{ResponseTo<TrackingInfoResponse>(request)}; });
    client.Init();
    GameRegister::Get<InstallAttributionBehaviour>().Start();
    // The link comes before the profile, so it must be kept. Once the profile is known, a single
    // request carries both the link and the attribution's own id.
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

TEST_F(AttributionTest, TheServerHearsByWhatNameAdvertisersKnowTheDevice) {
    Reply([](const GameRequest& request) -> Answer {
        if (dynamic_cast<const TrackingInfoRequest*>(&request)) return {ResponseTo<TrackingInfoResponse>(request)};
        return {ResponseTo<AdvertisingIdResponse>(request)};
    });
    client.Init();
    GameRegister::Get<Session>().OnProfileUpdated(true, true);
    // Forgets earlier requests, lets the event happen and lists what the server got from it, in
    // the order of arrival.
    const auto heardAfter = [&](const Action& event) {
        received.clear();
        event();
        Settle();
        std::string all;
        for (const auto& request : received) {
            if (const auto named = std::dynamic_pointer_cast<AdvertisingIdRequest>(request))
                all += "id " + named->advertisingId + " ";
            // A "-" would mean that no name was sent at all. An empty one is sent on purpose, and
            // shows as two spaces after "tracking".
            if (const auto tracked = std::dynamic_pointer_cast<TrackingInfoRequest>(request))
                all += "tracking " + tracked->trackingInfo->idfa.value_or("-") + " ";
        }
        return all;
    };
    const auto heard = [&](std::string id, bool isAllowed) {
        OutsideServices::Local<LocalAdvertisingIdentity>().result = {std::move(id), isAllowed};
        return heardAfter([] { GameRegister::Get<AdvertisingIdProvider>().Start(); });
    };
    const auto heardWhenPlayerSays = [&](bool isAllowed) {
        return heardAfter([&] { GameRegister::Get<TrackingConsent>().Decide(isAllowed); });
    };
    // These steps build on each other, because tracking is sent only when the name differs from
    // the one sent before. Moving or removing one changes what the next should give.
    EXPECT_EQ(heard("a-1", true), "tracking a-1 id a-1 ");
    EXPECT_EQ(heard("a-1", true), "id a-1 ") << "at each start, the rest only when it is new";
    EXPECT_EQ(heard("a-2", false), "tracking a-2 ");
    EXPECT_EQ(heard("00000000-0000-0000-0000-000000000000", false), "tracking  ") << "the player keeps it";

    EXPECT_EQ(heard("a-3", true), "tracking a-3 id a-3 ");
    // Taking the permission back sends an empty name in place of a-3, and giving it again sends
    // both requests without a new start.
    EXPECT_EQ(heardWhenPlayerSays(false), "tracking  ");
    EXPECT_EQ(heard("a-3", true), "") << "the device would tell it";
    EXPECT_EQ(heardWhenPlayerSays(true), "tracking a-3 id a-3 ");
}

// Whoever knows the name of a device can open its account.
TEST_F(AttributionTest, OthersHearOnlyTheNameOfASignedInAccount) {
    const std::string& told = OutsideServices::Local<LocalInstallAttribution>().customerUserId;
    InstallAttributionBehaviour().Start();
    EXPECT_EQ(told, "");
    // With an iOS account saved, its name may go out. Before that Start() must tell nothing, and
    // the key never appears in what is told.
    GameRegister::Get<PlatformServices>().SaveCredentials(
        {.authKey = "secret", .accountId = "G:1234", .platformId = IosPlatformServices().PlatformId()});
    InstallAttributionBehaviour().Start();
    EXPECT_EQ(told, "G:1234");
}

}  // namespace
}  // namespace hearth
