/*
 * Starts the whole game with services that throw, stay silent, answer late or twice, or refuse,
 * and expects it to become playable each time. The replacements derive from local services and
 * override some of their calls, which consult one shared mood before they throw or answer. That
 * mood is static, so a single assignment governs all the spoiled services at once. The test first
 * spoils every listed service together, once for each mood, then one at a time with the mood in
 * which everything throws.
 */
#include <gtest/gtest.h>

#include "WholeGame.h"
#include "core/logging/AnalyticsService.h"
#include "engine/base/Error.h"
#include "engine/system/outside/FrameWatchdog.h"
#include "engine/system/outside/LocalAdMediation.h"
#include "engine/system/outside/LocalServices.h"
#include "engine/system/outside/OutsideServices.h"
#include "services/rules/analytics/SessionCounter.h"
#include "tests/engine/system/TestFolder.h"
#include "ui/popups/BackActionRegistry.h"

namespace hearth {
namespace {

// What can be wrong with a service that belongs to others.
enum class Mood { Fails, FailsOnceStarted, IsSilent, IsLate, AnswersTwice, AnswersWithinTheCall, SaysNo };
BOOST_DESCRIBE_ENUM(Mood, Fails, FailsOnceStarted, IsSilent, IsLate, AnswersTwice, AnswersWithinTheCall, SaysNo)

struct Moody {
    static inline Mood mood;

    static void Act() {
        // FailsOnceStarted throws here but not in Reply, so calls that owe an answer still give
        // it, and the failure comes from the plain calls around them.
        if (mood == Mood::Fails || mood == Mood::FailsOnceStarted) throw Error("this service is out of order");
    }
    // Shared path of the calls that owe an answer. Fails throws out of the call itself, IsSilent
    // drops the answer, and AnswersWithinTheCall runs it before the caller has got control back;
    // the other moods hand it to Later.
    static void Reply(const Action& answer) {
        if (mood == Mood::Fails) Act();
        if (mood == Mood::IsSilent) return;
        if (mood == Mood::AnswersWithinTheCall) return answer();
        // The late 30 lies beyond the 25 that the test waits for play, so the game must have begun
        // without this answer.
        Later(mood == Mood::IsLate ? 30 : 0, answer);
        if (mood == Mood::AnswersTwice) Later(1, answer);
    }
    static std::string Refusal() { return mood == Mood::SaysNo ? "no" : ""; }
};

struct Cloud : LocalCloudServices {
    void Initialize(const std::string&, Callback<void(const std::string&)> answer) override {
        // The callback is captured by value because Later may run it after Initialize has
        // returned; the refusal is looked up only then.
        Moody::Reply([answer] { answer(Moody::Refusal()); });
    }
};
struct Ads : LocalAdMediation {
    void Start(const std::string&, bool) override {
        Moody::Reply([this] { Started.Raise(); });
    }
    void SetUserId(const std::string&) override { Moody::Act(); }
    void Load(AdKind kind, const std::string& unit) override {
        // Whatever answers here reports a failed load, and IsReady below returns false at best, so
        // no mood ever offers an advertisement.
        Moody::Reply([this, kind, unit] { Events(kind).LoadFailed.Raise({.unit = unit}); });
    }
    bool IsReady(AdKind, const std::string&) override {
        Moody::Act();
        return false;
    }
};
struct Counting : LocalAnalytics {
    void Check(Callback<void(const std::string&)> answer) override {
        Moody::Reply([answer] { answer(Moody::mood == Mood::SaysNo ? "missing" : "available"); });
    }
    void LogEvent(const std::string&, const AnalyticsParameters&) override { Moody::Act(); }
};
struct Crashes : LocalCrashReports {
    void SetUserId(const std::string&) override { Moody::Act(); }
    void Log(const std::string&) override { Moody::Act(); }
    void Report(const std::exception&) override { Moody::Act(); }
};
struct Push : LocalPushMessages {
    void Register() override {
        Moody::Reply([this] { TokenReceived.Raise("token"); });
    }
};
struct Attribution : LocalInstallAttribution {
    void Start(const std::string&, const std::string&, bool) override {
        Moody::Reply([this] { ConversionDataReceived.Raise(Moody::Refusal()); });
    }
    void SetCustomerUserId(const std::string&) override { Moody::Act(); }
    void SendEvent(const std::string&, const std::map<std::string, std::string>&) override { Moody::Act(); }
};
struct Identity : LocalAdvertisingIdentity {
    void Ask(Callback<void(const Result&)> answer) override {
        Moody::Reply([answer] { answer({}); });
    }
};
struct Social : LocalSocialNetwork {
    bool IsInitialized() override {
        // Stays false even after Initialize has answered, so the game also meets a network that
        // claims success and is still not ready.
        Moody::Act();
        return false;
    }
    void Initialize(Action answer) override { Moody::Reply(answer); }
    void ReportActivation() override { Moody::Act(); }
};
struct Shop : LocalStoreGateway {
    void Start() override { Moody::Act(); }
    std::optional<Price> PriceOf(const std::string&) override {
        Moody::Act();
        return std::nullopt;
    }
};
struct Watchdog : FrameWatchdog {
    void Start() override { Moody::Act(); }
    void Stop() override { Moody::Act(); }
    std::string Report() override {
        Moody::Act();
        return "";
    }
};
struct Motor : NoVibrator {
    bool Exists() override {
        Moody::Act();
        return false;
    }
};

// The pointer to a member picks the slot to refill, and Place is deduced from it, so one template
// serves slots of different types.
template <class Service, class Place>
void Spoil(Place OutsideServices::* place) {
    OutsideServices::Get().*place = std::make_unique<Service>();
}

// The game needs none of them to be played.
TEST(OutsideServices, HoldUpNoStartWhateverIsWrongWithThem) {
    using All = OutsideServices;
    const std::pair<const char*, void (*)()> services[] = {
        {"cloud", [] { Spoil<Cloud>(&All::cloud); }},
        {"ads", [] { Spoil<Ads>(&All::ads); }},
        {"analytics", [] { Spoil<Counting>(&All::analytics); }},
        {"crashes", [] { Spoil<Crashes>(&All::crashes); }},
        {"push", [] { Spoil<Push>(&All::push); }},
        {"attribution", [] { Spoil<Attribution>(&All::attribution); }},
        {"identity", [] { Spoil<Identity>(&All::identity); }},
        {"social", [] { Spoil<Social>(&All::social); }},
        {"store", [] { Spoil<Shop>(&All::store); }},
        {"watchdog", [] { Spoil<Watchdog>(&All::watchdog); }},
        {"vibrator", [] { Spoil<Motor>(&All::vibrator); }},
    };
    // Each run has its own folder and game, so nothing saved under one mood reaches the next. The
    // folder is declared first and therefore outlives the game that uses it.
    const auto expectStart = [](Mood mood, const std::function<void()>& spoil) {
        const TestFolder folder;
        WholeGame game;
        // Set before the replacements are installed, and both happen before the game is first
        // waited for, so its start already meets the spoiled services.
        Moody::mood = mood;
        spoil();
        EXPECT_TRUE(game.WaitUntilPlaying(mood == Mood::IsSilent || mood == Mood::IsLate ? 25 : 5));
        // For IsLate these 35 carry the game past the 30 at which answers arrive, so the checks
        // below also cover an answer that comes in the middle of play.
        game.Run(mood == Mood::IsLate ? 35 : 4);
        EXPECT_FALSE(Scene::Get().Find("Curtain"));
        EXPECT_EQ(GameRegister::Get<SessionCounter>().Count(), 1) << "the services began once";
        // Whoever has survived something reports it, and goes on.
        EXPECT_NO_THROW(GameRegister::Get<AnalyticsService>().LogException("survived", Error("anything")));
        // Either the board or the home may be in front by now, so the test only demands that Back
        // changes which one it is.
        const bool isBoardOpen = MergeMenu::Get().IsActiveAndEnabled();
        Input::Get().PressKey(Key::Back);
        game.Run(2);
        EXPECT_NE(MergeMenu::Get().IsActiveAndEnabled(), isBoardOpen);
    };
    for (const Mood mood : {Mood::Fails, Mood::FailsOnceStarted, Mood::IsSilent, Mood::IsLate, Mood::AnswersTwice,
                            Mood::AnswersWithinTheCall, Mood::SaysNo}) {
        SCOPED_TRACE(EnumName(mood));
        expectStart(mood, [&] {
            for (const auto& [name, spoil] : services) spoil();
        });
    }
    // With everything broken at once, one failure could keep another service from being called at
    // all; spoiling them singly reaches those calls too.
    for (const auto& [name, spoil] : services) {
        SCOPED_TRACE(name);
        expectStart(Mood::Fails, spoil);
    }
}

}  // namespace
}  // namespace hearth
