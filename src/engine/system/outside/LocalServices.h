/*
 * In-memory back ends that either write down what they are told or answer with a result that a
 * test has set beforehand. Answers go through Later, so a caller gets them in a later frame and
 * has to cope with the time between. When the prepared result is read differs: analytics, cloud,
 * identity and store copy it at the call, the sign-in once it is decided who signs in.
 */
#pragma once

#include <functional>
#include <random>

#include "engine/system/outside/AccountSignIn.h"
#include "engine/system/outside/AdvertisingIdentity.h"
#include "engine/system/outside/Analytics.h"
#include "engine/system/outside/CloudServices.h"
#include "engine/system/outside/CrashReports.h"
#include "engine/system/outside/InstallAttribution.h"
#include "engine/system/outside/Later.h"
#include "engine/system/outside/PushMessages.h"
#include "engine/system/outside/SocialNetwork.h"
#include "engine/system/outside/StoreGateway.h"
#include "engine/system/outside/Vibrator.h"

// What stands in for the outside services on a machine that has none. They behave as the real ones do, keep what they
// were told for tests to read, and fail when a test wants it.
namespace hearth {

// An event that was sent somewhere.
struct SentEvent {
    std::string name;
    AnalyticsParameters parameters;
};

class LocalAnalytics : public Analytics {
public:
    std::string status = "available";
    std::vector<SentEvent> sent;

    // The status is copied now, so changing it before the answer arrives affects only the next
    // check.
    void Check(Callback<void(const std::string&)> answer) override {
        Later(0, [answer, now = status] { answer.CallIfAlive(now); });
    }
    void LogEvent(const std::string& name, const AnalyticsParameters& parameters) override {
        sent.push_back({name, parameters});
    }
};

class LocalCrashReports : public CrashReports {
public:
    std::string userId;
    std::vector<std::string> lines, reports;

    void SetUserId(const std::string& id) override { userId = id; }
    void Log(const std::string& line) override { lines.push_back(line); }
    // Keeps only the text, since the exception may be gone after the call.
    void Report(const std::exception& error) override { reports.emplace_back(error.what()); }
};

class LocalInstallAttribution : public InstallAttribution {
public:
    std::string customerUserId, uninstallToken;
    std::vector<std::pair<std::string, std::map<std::string, std::string>>> sent;

    // Nothing depends on it: events are recorded without a start as well. The conversion and link
    // events are not raised from here, but a test can raise them itself.
    void Start(const std::string&, const std::string&, bool) override {}
    void SetCustomerUserId(const std::string& id) override { customerUserId = id; }
    void SetUninstallToken(const std::string& token) override { uninstallToken = token; }
    std::string InstallId() override { return "local"; }
    void SendEvent(const std::string& name, const std::map<std::string, std::string>& parameters) override {
        sent.emplace_back(name, parameters);
    }
};

class LocalSocialNetwork : public SocialNetwork, public Tracked {
public:
    int activations = 0;
    std::optional<bool> isTrackingAllowed;  // none until it was told
    std::vector<SentEvent> sent;

    bool IsInitialized() override { return isInitialized_; }
    void Initialize(Action answer) override {
        // Owned by this object, so once it is gone neither the flag is written nor the answer
        // given. The flag is set first: whoever is answered already finds IsInitialized true,
        // while it is still false right after the call.
        Later(0, {this, [this, answer] {
                      isInitialized_ = true;
                      answer.CallIfAlive();
                  }});
    }
    bool SetTrackingAllowed(bool isAllowed) override {
        isTrackingAllowed = isAllowed;
        return true;
    }
    void ReportActivation() override { ++activations; }
    void LogEvent(const std::string& name, const AnalyticsParameters& parameters) override {
        sent.push_back({name, parameters});
    }

private:
    bool isInitialized_ = false;
};

class LocalCloudServices : public CloudServices {
public:
    // Has to be set before Initialize, which takes a copy for its answer.
    std::string error;

    void Initialize(const std::string&, Callback<void(const std::string&)> answer) override {
        Later(0, [answer, now = error] { answer.CallIfAlive(now); });
    }
};

class LocalAdvertisingIdentity : public AdvertisingIdentity {
public:
    // A test that plays a player who refuses tracking changes this before Ask.
    Result result{"local", true};

    void Ask(Callback<void(const Result&)> answer) override {
        Later(0, [answer, now = result] { answer.CallIfAlive(now); });
    }
};

// Lets in whoever knows a name, so it is for trying out only. Without somebody to ask, `result` is the answer; a quiet
// sign-in repeats the last one.
class LocalAccountSignIn : public AccountSignIn {
public:
    double seconds = 0.5;
    // Starts as Cancelled, so without `ask` a sign-in is cancelled until a test puts something
    // else here.
    Result result;
    std::function<void(Callback<void(const std::string& name)> decide)> ask;

    void SignIn(bool isQuiet, Callback<void(const Result&)> answer) override {
        // Copies the result when it is called, not when the wait is over; the wait therefore
        // begins only after the player has decided.
        const auto end = [this, answer] { Later(seconds, [answer, now = result] { answer.CallIfAlive(now); }); };
        if (isQuiet || !ask) return end();
        ask([this, end](const std::string& name) {
            // The name "abc" gives the account "abc" with the token "local-abc". An empty name
            // counts as cancelled, and replaces an earlier success for quiet sign-ins too.
            result = name.empty() ? Result() : Result{Outcome::Success, name, "local-" + name, ""};
            end();
        });
    }
};

class LocalPushMessages : public PushMessages, public Tracked {
public:
    void Register() override {
        // Put off so that a listener added right after Register still gets the token.
        Later(0, {this, [this] { TokenReceived.Raise("local"); }});
    }
};

// Nobody pays here. The game may have the player asked whether the pretended purchase goes through.
class LocalStoreGateway : public StoreGateway {
public:
    double seconds = 0.5;
    Result result{Outcome::Paid, "", ""};
    std::vector<std::string> receipts;  // of what was paid for
    std::function<void(const std::string& product, const std::string& name, Callback<void(bool)> decide)> ask;

    void Start() override {}
    void MarkKept(const std::string&) override {}
    // There is no price to show here, so callers must manage without one.
    std::optional<Price> PriceOf(const std::string&) override { return std::nullopt; }
    void Buy(const std::string& product, const std::string& name, Callback<void(const Result&)> answer) override {
        // Shared by all copies of `decide`, so that only the first decision counts, as when a
        // button is pressed twice. Without it one purchase could be answered two times and leave
        // two receipts.
        const auto isAnswered = std::make_shared<bool>(false);
        // Wait and result are fixed when Buy is called; a test that changes them while the player
        // is still being asked affects only the next purchase.
        const auto decide = [this, answer, isAnswered, seconds = seconds, result = result](bool isAccepted) {
            if (std::exchange(*isAnswered, true)) return;
            Later(seconds, [this, answer, end = isAccepted ? result : Result{}]() mutable {
                // The receipt is made when the wait is over, takes the place of one set in
                // `result`, and is in the list before the buyer hears of it. Outcomes other than
                // Paid leave none.
                if (end.outcome == Outcome::Paid) receipts.push_back(end.receipt = NewReceipt());
                answer.CallIfAlive(end);
            });
        };
        if (ask)
            ask(product, name, decide);
        else
            decide(true);
    }

private:
    // Not from Random: a run with the same seed must not repeat it.
    static std::string NewReceipt() {
        std::random_device chance;
        return "local-" + std::to_string(chance()) + "-" + std::to_string(chance());
    }
};

// Says that it doesn't exist, yet writes down each pattern it is given, so tests can see what was
// asked for. Cancel leaves that list as it is.
class NoVibrator : public Vibrator {
public:
    std::vector<std::vector<std::int64_t>> asked;

    bool Exists() override { return false; }
    void Vibrate(const std::vector<std::int64_t>& pattern, int) override { asked.push_back(pattern); }
    void Cancel() override {}
};

}  // namespace hearth
