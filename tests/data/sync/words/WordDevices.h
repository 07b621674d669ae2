#pragma once

#include <sys/mman.h>
#include <sys/socket.h>
#include <sys/wait.h>

#include <atomic>
#include <list>

#include "WordPlayer.h"

namespace hearth {

// How things stand on a device.
struct DeviceReport {
    std::list<Deed> deeds;
    int losses = 0;  // of which the player was told
    std::vector<std::string> boxes, steps, problems;
    Counts belongings;
    std::map<std::string, std::string> sights;
};
BOOST_DESCRIBE_STRUCT(DeviceReport, (), (deeds, losses, boxes, steps, problems, belongings, sights))

// Time is one for both devices and for the server between them, although each device is a process.
class SharedCalendar {
public:
    DateTime Now() const { return DateTime(Ticks(ticks_)); }
    void Set(DateTime now) { ticks_ = now.time_since_epoch().count(); }

private:
    using Cell = std::atomic<std::int64_t>;
    Cell& ticks_ =
        *static_cast<Cell*>(mmap(nullptr, sizeof(Cell), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
};

// All runs of the game on one device, for as long as a word lasts.
class WordDevice {
public:
    WordDevice(SharedCalendar& calendar, std::string id) : calendar_(calendar), id_(std::move(id)) {}

    // A letter is an event. The rest:
    static constexpr char Install = '+', Rest = '.', Restart = '!';
    DeviceReport Do(char order, const std::string& text = {}) {
        if (player_) Clock::Get().Advance(std::chrono::duration<double>(calendar_.Now() - Clock::Get().Now()).count());
        report_.problems.clear();
        if (order == Install)
            BeginAnew(text);
        else if (order == Rest)
            ComeToRest(std::stoi(text));
        else if (order == Restart)
            Start();
        else
            Happen(order);
        return Report(!std::isalpha(order));
    }

private:
    void Happen(char letter);

    // For the player of this name, who may have begun on the other device: "/folder name http://server/".
    void BeginAnew(const std::string& text) {
        const std::vector<std::string_view> parts = Split(text, ' ');
        player_.reset();
        report_ = {};
        SetDataFolder(parts[0]);
        std::filesystem::remove_all(DataFolder());
        GameSettings::PlatformId = parts[1];
        const std::string server(parts[2]);
        GameSettings::MainServer = {.Name = "Local", .Url = server, .StatsUrl = server + "stats/"};
        Start();
        if (player_->profile.Exp() == 0) player_->Prepare();
    }
    // Also as after a crash.
    void Start() {
        if (player_) report_ = Report(false);
        for (Deed& deed : report_.deeds)
            if (deed.end == Deed::End::Awaited || (deed.end == Deed::End::Paid && !deed.outlivesGame))
                deed.end = Deed::End::Unheard;
        player_.reset();
        player_ = std::make_unique<WordPlayer>(id_);
        Clock::Get().SetNow(calendar_.Now());
        player_->engine.At(Phase::Input, [this] { calendar_.Set(Clock::Get().Now()); });
        player_->Begin();
    }
    // In each minute the game tells by itself what there is to tell, and so it meets all faults.
    void ComeToRest(int faults) {
        WordPlayer& player = *player_;
        for (int minute = 0, quiet = 0; minute < 20 && quiet <= faults; ++minute) {
            player.engine.RunFor(61, 1);
            if (player.IsBoardResting()) continue;
            player.sync.SetNeedsSync();
            player.sync.SyncNow();
            player.Settle();
            player.engine.RunFor(4, 0.5);  // what was news may be asked about
            quiet += player.IsAtRest();
        }
        const auto expect = [&](bool isSo, const std::string& problem) {
            if (!isSo) report_.problems.push_back(problem);
        };
        expect(!player.client.IsBusy(), "an exchange never ends");
        expect(!player.payments.HasUnsent(), "what was paid for is never asked for again");
        expect(!player.isLoginDue, "the log-in of the morning never comes");
        expect(!player.IsBoardResting(), "the board can't be touched any more");
        expect(player.Twins().empty(), "two things have one number");
        expect(player.records.IsEmpty() && !player.sync.HasPendingSync(), "what was played is never sent");
        const bool keepsReceipt = !GameRegister::Get<PaidPurchasesTable>().All().empty();
        for (Deed& deed : report_.deeds) {
            expect(deed.end != Deed::End::Awaited, "no answer: " + deed.what);
            // The other device was faster, and what was paid here buys the next one.
            if (deed.end == Deed::End::Paid && deed.brings.contains("PASS") && keepsReceipt)
                deed.end = Deed::End::Failed;
        }
    }

    DeviceReport Report(bool isWhole) {
        DeviceReport report = report_;
        report.losses += player_->losses;
        report.boxes.insert(report.boxes.end(), player_->boxes.begin(), player_->boxes.end());
        report.steps = std::exchange(player_->steps, {});
        if (!isWhole) return report;
        report.belongings = player_->Belongings();
        report.sights = player_->Sights();
        return report;
    }

    SharedCalendar& calendar_;
    const std::string id_;
    std::unique_ptr<WordPlayer> player_;
    DeviceReport report_;  // without the run that is on; its deeds stay where they are
};

// The player's other device, in a process of its own, as a process has one game.
class OtherDevice {
public:
    // Before there are other threads.
    OtherDevice(SharedCalendar& calendar, const std::string& id) {
        int ends[2];
        if (socketpair(AF_UNIX, SOCK_SEQPACKET | SOCK_CLOEXEC, 0, ends) != 0)
            throw Error("no road to the other device");
        process_ = fork();
        const bool isThere = process_ == 0;
        road_ = ends[isThere];
        close(ends[!isThere]);
        if (!isThere) return;
        WordDevice device(calendar, id);
        for (std::string order = Hear(); !order.empty(); order = Hear())
            Say(ToJson(device.Do(order.front(), order.substr(1))));
        _exit(0);
    }
    ~OtherDevice() {
        close(road_);
        waitpid(process_, nullptr, 0);
    }
    OtherDevice(const OtherDevice&) = delete;

    DeviceReport Do(char order, const std::string& text = {}) {
        Say(order + text);
        return FromJson<DeviceReport>(Hear());
    }

private:
    void Say(const std::string& text) const {
        if (send(road_, text.data(), text.size(), MSG_NOSIGNAL) < 0) throw Error("the other device is gone");
    }
    // Nothing when nobody is there any more.
    std::string Hear() const {
        std::string text(1 << 18, '\0');
        text.resize(static_cast<std::size_t>(std::max<ssize_t>(recv(road_, text.data(), text.size(), 0), 0)));
        return text;
    }

    pid_t process_ = 0;
    int road_ = -1;
};

}  // namespace hearth
