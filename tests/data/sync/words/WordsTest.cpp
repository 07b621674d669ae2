/*
 * Plays words of events on two devices with one server, and judges whether what was played and
 * paid for is there at the end. Letters ties each sign to a deed of the player, a turn of time or
 * a fault; WordDevice::Happen carries out the first two, and Words::Play plans faults on the
 * server. Play installs the devices, takes stock, goes through the word, lets the devices rest and
 * starts the phone again. Judge then compares the gain with what the deeds should bring. Those
 * amounts rest on the tables made by Words, so both must be changed together.
 */
#include <cctype>
#include <iostream>

#include "WordDevices.h"
#include "engine/record/ImplementRecord.h"
#include "tests/server/TestTables.h"

// What the player does and what happens to them, in every order. Each event is a letter, so an order is a word; a
// capital letter happens on the player's other device. After each word both devices and the server must agree, and the
// player must have all that they played and paid for. The ordinary run plays all words of two letters.
//
//     HEARTHFOLD_WORD=mbE build/release/test_game --gtest_filter='*Words.*'       tells each step of one word
//     HEARTHFOLD_LETTERS=3 build/release/test_game --gtest_filter='*Words.*'      plays all words of three
//     HEARTHFOLD_LETTERS=5 HEARTHFOLD_SAMPLE=100 HEARTHFOLD_SEED=2 ...            a hundred for each first letter
namespace hearth {

IMPLEMENT_RECORD(Deed)
IMPLEMENT_RECORD(DeviceReport)

namespace {

// Each constructor fills one of act, turn and fault, and the code that handles a letter goes by
// which of them is set.
struct Letter {
    using Act = bool (WordPlayer::*)(Deed&);
    using Turn = void (WordPlayer::*)();

    // Something that the player does, and what it brings.
    Letter(char sign, const char* what, const char* brings, Act act)
        : sign(sign), what(what), brings(brings), act(act) {}
    // Something that time does.
    Letter(char sign, const char* what, Turn turn) : sign(sign), what(what), turn(turn) {}
    // Something that happens to the device's next exchange.
    Letter(char sign, const char* what, Fault fault) : sign(sign), what(what), fault(fault) {}

    char sign;
    // In the form that ReadCounts reads. Empty for a deed that changes no count.
    const char *what, *brings = "";
    Act act = nullptr;
    Turn turn = nullptr;
    std::optional<Fault> fault;
};

using Player = WordPlayer;
using enum Fault::Kind;
// Signs are small letters, each used once: Find takes the first match, capitals stand for the
// tablet, and the sign is also the name of the test. The amounts follow the tables: test.box costs
// 10 credits and holds 5 energy and a SPLIT_BOOSTER_1, hence the three counts of 'b'. The sequence
// matters for samples, as the same seed picks other words once it changes.
const Letter Letters[] = {
    {'b', "buys for crystals", "CREDITS:-10, ENERGY:5, SPLIT_BOOSTER_1:1", &Player::Buy},
    {'u', "buys what is there once", "CREDITS:-10, CLONE_ITEM_BOOSTER_1:1", &Player::BuyTheLastOne},
    {'v', "watches a video", "ADD_ITEM_BOOSTER_1:1", &Player::BuyForVideo},
    {'p', "pays for crystals", "CREDITS:80", &Player::BuyCrystals},
    {'f', "pays for the event's pass", "PASS:1", &Player::BuyPass},
    {'o', "hands in an order", "TOOLS_2:-1, STARS:2", &Player::HandIn},
    {'r', "repairs something", "STARS:-5, EXPERIENCE:5, COINS_2:1, REPAIRS:1", &Player::Repair},
    {'l', "reaches a level", "EXPERIENCE:-10, LEVEL:1, PLANTER_2:1", &Player::ReachLevel},
    {'a', "takes the award for a new thing", "CREDITS:1", &Player::TakeAward},
    {'m', "merges", "FLOWERS_1:-2, FLOWERS_2:1", &Player::Merge},
    {'i', "moves an item", "", &Player::Move},
    {'g', "taps a generator", "ENERGY:-1, TOOLS_1:1", &Player::TapGenerator},
    {'d', "begins to open a chest", "OPENED:1", &Player::OpenChest},
    {'j', "goes to the event's board and back", "", &Player::VisitEvent},
    {'e', "energy comes back", &Player::RestoreEnergy},
    {'c', "a craft is ready", &Player::FinishCraft},
    {'h', "a hive gives honey", &Player::FillHive},
    {'q', "a bubble bursts", &Player::BurstBubble},
    {'s', "turns to the game", &Player::TurnToGame},
    {'t', "a minute passes", &Player::PassMinute},
    {'n', "a night passes", &Player::PassNight},
    {'k', "is killed and started again", &Player::Kill},
    {'x', "the next request is lost", {Drop}},
    {'y', "the next answer is lost", {LoseAnswer}},
    {'w', "the next request comes twice", {Repeat}},
    {'z', "the next answer is late", {.kind = Delay, .seconds = 5}},
};

// GoogleTest finds this by its name and uses it to print the parameter.
void PrintTo(const Letter& letter, std::ostream* out) {
    *out << letter.what;
}
// Takes small and capital letters alike. There is no answer for a sign that isn't in the table, so
// words may hold only those.
const Letter& Find(char sign) {
    return *std::ranges::find(Letters, std::tolower(sign), &Letter::sign);
}
bool IsTablets(char sign) {
    return std::isupper(sign);
}

// "CREDITS:-10, CHEST_1:1"
Counts ReadCounts(std::string_view text) {
    // The example gives CREDITS -10 and CHEST_1 1; Trim takes off the blank after the comma. A
    // piece without a colon is passed over, so an empty text gives no counts. A number that can't
    // be read throws.
    Counts counts;
    for (const std::string_view each : Split(text, ','))
        if (const std::size_t colon = each.find(':'); colon != each.npos)
            counts[std::string(Trim(each.substr(0, colon)))] = ParseInt(each.substr(colon + 1)).value();
    return counts;
}
// A name that is missing counts as 0, and what comes to 0 is erased: {A: 3} less {A: 3, B: 2}
// leaves {B: -2}. So a result with nothing in it means that both sides agree, which CanBring
// relies on.
void Subtract(Counts& counts, const Counts& others) {
    for (const auto& [what, count] : others)
        if ((counts[what] -= count) == 0) counts.erase(what);
}

}  // namespace

// Gets deeds and turns of time; faults stay with Words::Play, which gives them to the server.
void WordDevice::Happen(char sign) {
    const Letter& letter = Find(sign);
    if (letter.turn) (player_.get()->*letter.turn)();
    // Start puts a new player in place of the killed one, so neither a deed nor a last frame
    // follows.
    if (player_->isKilled) return Start();
    if (letter.act) {
        // The same again at once would only be a second tap.
        int pause = std::ranges::count(report_.deeds, letter.what, &Deed::what) > 0;
        // Gives up after 100 frames. While the board rests, the pause isn't used up, so the
        // additional frame for a repeated deed comes after the wait.
        for (int i = 0; i < 100 && (player_->IsBoardResting() || pause-- > 0); ++i) player_->Frame();
        // The deed goes into the list before the act, because callbacks keep a reference to it. An
        // act that returns false has handed none out, so its deed can be taken away again.
        Deed& deed = report_.deeds.emplace_back(Deed{.what = letter.what, .brings = ReadCounts(letter.brings)});
        if (!(player_.get()->*letter.act)(deed)) report_.deeds.pop_back();
    }
    player_->Frame();
}

namespace {

// What is saved here needn't outlive the machine, and a disk would take most of the time.
struct InMemory {
    // The member before is initialized ahead of this body, so it holds the old folder. Being the
    // first base of Words, this also takes effect before SyncTest is built.
    InMemory() {
        if (std::filesystem::is_directory("/dev/shm")) setenv("TMPDIR", "/dev/shm", true);
    }
    ~InMemory() { setenv("TMPDIR", before.c_str(), true); }
    const std::string before = std::filesystem::temp_directory_path();
};

// The calendar comes first, as both devices refer to it. The tablet forks in its constructor, when
// the phone has no game yet, and the child stays there until it exits, so it never builds the rest
// of Words. On the way down the server goes before the devices.
struct Devices {
    SharedCalendar calendar;
    WordDevice phone{calendar, "phone"};
    OtherDevice tablet{calendar, "tablet"};
};

struct Words : InMemory, Devices, SyncTest, testing::WithParamInterface<Letter> {
    Words() {
        // Assigning alone would build the new server while the old one still lives, and both would
        // have the same data folder.
        server.reset();
        server = std::make_unique<LocalServer>(LocalServer::Options{.content = MakeTables(folder.path / "tables"),
                                                                    .data = serverFolder,
                                                                    .now = [this] { return calendar.Now(); },
                                                                    .seed = seed});
    }
    // Installing the phone sets this for the whole process, so it is cleared for other tests.
    ~Words() override { GameSettings::PlatformId.clear(); }

    // Whatever a letter gives or takes has a name of its own here.
    static std::filesystem::path MakeTables(const std::filesystem::path& folder) {
        // Changes are made to a copy. One event is left, as the player's methods take the first
        // event's board.
        const std::filesystem::path tables = CopyTables(folder);
        LeaveOneEvent(tables, 1);
        ReplaceFile(tables / "rules/gifts.json", "[]");
        // None rises by itself.
        ReplaceFile(tables / "configs/bubles.json", R"([{"id": 1, "minLevel": 99, "expireSeconds": 18000,
            "burstAwardStr": "COINS_1", "concurrentGroup": 1, "concurrentLimit": 1}])");
        // Five hours instead of three minutes. Coming to rest alone may take 20 rounds of about 65
        // seconds each, in which a short recharge would run out by itself.
        ChangeTable(tables, "configs/items.json", R"("maxStoredItems": 2, "rechargeTimeArray": [180])",
                    R"("maxStoredItems": 2, "rechargeTimeArray": [18000])");
        ChangeTable(tables, "configs/items.json", R"("rechargeTimeMin": 10, "speedUpPrice": 8)",
                    R"("rechargeTimeMin": 1, "speedUpPrice": 8)");
        // One order at a time, and at every level the same one, so handing in costs one TOOLS_2
        // and brings 2 stars whichever order it is.
        ReplaceFile(tables / "rules/orders.json", R"({"atOnce": 1, "opening": [], "later": [
            {"fromLevel": 1, "toLevel": 99, "complexity": 0, "items": "TOOLS_2", "awards": "STARS:2"}]})");
        std::string levels;
        // Levels 1 to 19 each take 10 experience and give a PLANTER_2, which is what the letter
        // 'l' expects.
        for (int level = 1; level < 20; ++level)
            levels += (level > 1 ? ", " : "") + ToJson(LevelConfigRecord{level, 10, "PLANTER_2"}, JsonForm::Store);
        ReplaceFile(tables / "configs/levels.json", "[" + levels + "]");
        ChangeTable(tables, "configs/parameters.json", R"(period": "240")", R"(period": "60")");
        // It is kept for the next day, and after a night energy isn't counted.
        ChangeTable(tables, "rules/shop.json", R"("CHEST_1", "prices": "FREE")", R"("ENERGY:1", "prices": "FREE")");
        // Puts three products at the head of the list, under the names by which the player's
        // methods look for them. The comma at the end joins them to what follows.
        ChangeTable(tables, "rules/shop.json", R"("products": [)", R"("products": [
            {"section": 1, "type": 11, "name": "test.box", "content": "ENERGY:5, SPLIT_BOOSTER_1",
             "prices": "CREDITS:10", "limit": 99},
            {"section": 2, "type": 0, "name": "test.rarity", "content": "CLONE_ITEM_BOOSTER_1",
             "prices": "CREDITS:10", "limit": 1},
            {"section": 2, "type": 0, "name": "test.video", "content": "ADD_ITEM_BOOSTER_1", "prices": "ADVERTISING",
             "limit": 99, "adPlacement": 4},)");
        // The eight FLOWERS_1 are enough for four merges, the four TOOLS_2 for four orders, and
        // 100 credits for ten purchases at 10. HARVEST_2 and HONEY_1 go into the stove in Prepare.
        // There is one chest for each device.
        ReplaceFile(tables / "rules/newPlayer.json", R"({
            "level": 3, "energy": 50, "stars": 100, "credits": 100, "inventorySlots": 5, "wipesPerDay": 3, "board": [
                ["FLOWERS_1", "FLOWERS_1", "FLOWERS_1", "FLOWERS_1", "FLOWERS_1", "FLOWERS_1", "FLOWERS_1"],
                ["FLOWERS_1", "TOOLS_2", "TOOLS_2", "TOOLS_2", "TOOLS_2", "TOOL_BOX_3", "PAINT_1"],
                ["HARVEST_2", "HONEY_1", "STOVE_3", "", "", "", ""],
                ["", "", "", "", "", "", ""],
                ["", "", "", "HIVE_3", "", "", ""],
                ["", "", "", "", "", "", ""],
                ["", "", "", "", "", "", ""],
                ["", "", "", "", "", "", ""],
                ["", "", "", "", "", "CHEST_2", "CHEST_1"]]})");
        return tables;
    }

    // Answers what is wrong afterwards, line by line.
    std::string Play(const std::string& word, bool isTold = false);

    // Gives each word a player with a new name, as one server serves all words of a test.
    int players = 0;
};

// What a word has come to: the devices at rest, and the phone's game before and after it, each as just started.
struct Judge {
    // The phone is first, and the tablet second if it took part. Devices are told apart by their
    // address in here, so the methods below must be given references into this vector and no
    // copies.
    std::vector<DeviceReport> devices;
    Counts before;
    DeviceReport after;
    bool wasCutOff = false;  // something was lost on the way

    std::string Problems() {
        for (const DeviceReport& device : devices) {
            for (const std::string& problem : device.problems) Tell(device, problem);
            LookAt(device);
            // A box or a refusal is all right if an exchange was cut off, the other device did
            // something, or a deed that was paid for is still on its way. Without any of these the
            // player was bothered for nothing.
            const auto isAny = [](const Deed&) { return true; };
            const auto cameLate = [](const Deed& deed) { return deed.end == Deed::End::Paid; };
            const bool hasReason = wasCutOff || HasOther(device, isAny) || std::ranges::any_of(device.deeds, cameLate);
            for (const std::string& box : device.boxes)
                if (!hasReason) Tell(device, "a box without a reason: " + box);
            for (const Deed& deed : device.deeds)
                if (!hasReason && deed.end == Deed::End::Failed) Tell(device, "refused without a reason: " + deed.what);
            if (device.losses == 0) continue;
            // Moves may give way only to play on the other device, not to a purchase there or to a
            // fault.
            if (!HasOther(device, &Deed::isPlay)) Tell(device, "moves got lost, and nobody has played elsewhere");
            // Where both have lost some, a move that is there may be the other one's.
            const auto hasLost = [](const DeviceReport& each) { return each.losses > 0; };
            // Takes the device's lost moves as done after all. If the sums come out even then,
            // they are there, and the player was told something untrue.
            if (!std::ranges::all_of(devices, hasLost) && IsExplained(&device))
                Tell(device, "moves are told as lost, and are there");
        }
        if (!IsExplained(nullptr)) {
            problems += "  too much or too little:";
            // Shows what the sure deeds leave over. Unsure ones aren't taken off, so the amounts
            // may include some of theirs.
            for (const auto& [what, count] : Gained(nullptr).first) problems += Format(" {0} {1}", what, count);
            problems += "\n";
        }
        return problems;
    }

    // After hours there is enough, wherever it came from.
    void ForgetEnergy() {
        // Must go from both counts and from the deeds as well, or a tap's ENERGY:-1 would be left
        // without a counterpart.
        for (Counts* const counts : {&before, &after.belongings}) counts->erase("ENERGY");
        for (DeviceReport& device : devices)
            for (Deed& deed : device.deeds) deed.brings.erase("ENERGY");
    }

private:
    void Tell(const DeviceReport& device, const std::string& problem) {
        problems += Format("  {0}: {1}\n", &device == &devices[0] ? "phone" : "tablet", problem);
    }
    template <class Test>
    bool HasOther(const DeviceReport& device, Test test) const {
        // With a single device there is no other one, and this is false. The test may be a
        // function or a member such as isPlay.
        return std::ranges::any_of(devices, [&](const DeviceReport& other) {
            return &other != &device && std::ranges::any_of(other.deeds, test);
        });
    }
    // It shows what a game shows that has just been started.
    void LookAt(const DeviceReport& device) {
        auto shown = device.sights, known = after.sights;
        for (auto& [what, text] : known) {
            // A name that the device doesn't show becomes an empty text here, and so is told as a
            // difference.
            const std::string& old = shown[what];
            // Long texts are cut to 90 characters around the first difference: if they part at
            // 100, both are shown from 60 on. The place is within both texts, so substr can't go
            // past an end.
            const auto from = std::ranges::mismatch(old, text).in1 - old.begin();
            const std::size_t begin = static_cast<std::size_t>(std::max<std::ptrdiff_t>(from - 40, 0));
            if (old != text)
                Tell(device,
                     Format("shows {0}: {1}, and there is: {2}", what, old.substr(begin, 90), text.substr(begin, 90)));
            shown.erase(what);
        }
        for (const auto& [what, text] : shown) Tell(device, Format("still shows {0}: {1}", what, text.substr(0, 90)));
    }

    // What is left when all is taken off that must have come, and the deeds that may have. Losses on this device are
    // not believed.
    std::pair<Counts, std::vector<const Deed*>> Gained(const DeviceReport* liar) const {
        // If credits fell by 10 and a booster came, and the one sure deed says the same, nothing
        // is left.
        Counts left = after.belongings;
        Subtract(left, before);
        std::vector<const Deed*> unsure;
        for (const DeviceReport& device : devices)
            for (const Deed& deed : device.deeds) {
                // Board play is sure only on a device without losses, as the report doesn't say
                // which of its moves were lost. For the liar it counts as sure nevertheless.
                const bool isSure = deed.end == Deed::End::Done || deed.end == Deed::End::Paid;
                if (isSure && (!deed.isPlay || device.losses == 0 || &device == liar))
                    Subtract(left, deed.brings);
                else
                    unsure.push_back(&deed);
            }
        return {left, unsure};
    }
    bool IsExplained(const DeviceReport* liar) const {
        const auto [left, unsure] = Gained(liar);
        return CanBring(unsure, left);
    }
    // Each of these deeds brings all that it brings, or nothing.
    static bool CanBring(std::span<const Deed* const> deeds, const Counts& gained) {
        // Tries each deed as not done and as done, until one choice leaves nothing. With 1 credit
        // left over and two unsure deeds, an award of 1 credit and a merge, it finds the award
        // done and the merge not. The tries may double with each deed, but a letter adds one deed
        // at most.
        if (deeds.empty()) return gained.empty();
        Counts left = gained;
        Subtract(left, deeds.front()->brings);
        return CanBring(deeds.subspan(1), gained) || CanBring(deeds.subspan(1), left);
    }

    std::string problems;
};

std::string Words::Play(const std::string& word, bool isTold) {
    const auto tell = [&](const char* device, const char* what, const DeviceReport& report) {
        if (!isTold) return;
        std::cout << device << " " << what << "\n";
        for (const std::string& step : report.steps) std::cout << "    " << step << "\n";
        for (const Deed& deed : report.deeds) std::cout << "    * " << deed.what << ": " << EnumName(deed.end) << "\n";
        for (const std::string& box : report.boxes) std::cout << "    ! " << box << "\n";
    };

    // A word of small letters doesn't need the tablet, which then isn't installed, rested or
    // judged.
    const bool hasTablet = std::ranges::any_of(word, IsTablets);
    // The device splits this at blanks into folder, name and address, so none of the three may
    // contain one.
    const std::string who = Format("player{0} {1}", ++players, server->Url());
    // The word before has moved the calendar, so it is set back before a game starts and reads it.
    calendar.Set(std::chrono::sys_days(std::chrono::year(2026) / 6 / 1));
    // The phone goes first, since it prepares the new player and sends that to the server. The
    // tablet then logs in to a player who has experience.
    phone.Do(WordDevice::Install, (folder.path / "phone").string() + " " + who);
    if (hasTablet) tablet.Do(WordDevice::Install, (folder.path / "tablet").string() + " " + who);
    Judge judge;
    // Counted after the preparation and before the first letter, so that only the word itself
    // makes a difference.
    judge.before = phone.Do(WordDevice::Rest, "0").belongings;

    std::map<bool, int> faults, faultsInRow;
    for (const char sign : word) {
        const Letter& letter = Find(sign);
        const bool isTablets = IsTablets(sign);
        const char* const device = isTablets ? "tablet" : "phone";
        int& inRow = faultsInRow[isTablets];
        // Counted for each device by itself: in "xy" the server gets 1 for x and 2 for y, and in
        // "xmy" 1 for both, as m starts the count again. A letter of the tablet doesn't touch the
        // phone's count.
        inRow = letter.fault ? inRow + 1 : 0;
        if (letter.fault) {
            server->Plan({letter.fault->kind, inRow, letter.fault->seconds, device});
            ++faults[isTablets];
            // Repeated and late messages do arrive, so they are no excuse for a refusal.
            judge.wasCutOff |= letter.fault->kind == Drop || letter.fault->kind == LoseAnswer;
            tell(device, letter.what, {});
        } else {
            // The sign from the table is small, so both devices get the same order for the same
            // event.
            tell(device, letter.what, isTablets ? tablet.Do(letter.sign) : phone.Do(letter.sign));
        }
    }

    // The number of faults tells the device how many quiet rounds it must go beyond, so that
    // planned faults are met while it still runs.
    judge.devices.push_back(phone.Do(WordDevice::Rest, std::to_string(faults[false])));
    tell("phone", "comes to rest", judge.devices[0]);
    if (hasTablet) {
        judge.devices.push_back(tablet.Do(WordDevice::Rest, std::to_string(faults[true])));
        tell("tablet", "comes to rest", judge.devices[1]);
        // The tablet has sent its own play since the phone came to rest, so the phone rests once
        // more to hear of it. This report takes the place of the first.
        judge.devices[0] = phone.Do(WordDevice::Rest, "0");
        tell("phone", "hears of it", judge.devices[0]);
    }
    // A game started again shows what a fresh log-in gives, and LookAt measures both devices
    // against that.
    judge.after = phone.Do(WordDevice::Restart);
    // These letters let hours pass, on either device. A bubble, for one, lasts 18000 seconds.
    if (word.find_first_of("nNqQhH") != word.npos) judge.ForgetEnergy();
    return judge.Problems();
}

// Of both devices.
std::string Signs() {
    std::string signs;
    for (const Letter& letter : Letters) {
        // With 26 letters and one of them without a capital this makes 51 signs.
        signs += letter.sign;
        // What is late keeps the clock going, and that is the phone's.
        if (!letter.fault || letter.fault->kind != Delay) signs += static_cast<char>(std::toupper(letter.sign));
    }
    return signs;
}

// The first letter is always the phone's: the devices are alike.
std::vector<std::string> AllWords(char first, std::size_t length) {
    // Starts with the one letter and adds each sign to each word: length 2 gives 51 words, and
    // length 3 gives 2601.
    std::vector<std::string> words{{first}};
    while (words.front().size() < length) {
        std::vector<std::string> longer;
        for (const std::string& word : words)
            for (const char sign : Signs()) longer.push_back(word + sign);
        words = std::move(longer);
    }
    return words;
}

std::vector<std::string> SomeWords(char first, std::size_t length, std::size_t count) {
    const std::string signs = Signs();
    // The letter is added to the seed, so each first letter has a row of its own, and the same
    // seed gives the same words again. A word may come up twice.
    Random chance(SeedOfPlay() + static_cast<std::uint64_t>(first));
    std::vector<std::string> words(count, {first});
    for (std::string& word : words)
        while (word.size() < length) word += signs[static_cast<std::size_t>(chance.Int(0, std::ssize(signs)))];
    return words;
}

// Longer ones for what no word of two would show.
constexpr std::string_view Remembered[] = {"ybe", "yrb", "wyp", "wyv", "zyNBearA", "ndO", "jgB", "zmjmjm"};

TEST_P(Words, LeaveNothingLost) {
    if (const char* const word = std::getenv("HEARTHFOLD_WORD")) {
        // Each first letter is a test, and only the one that fits plays the word, so it must begin
        // with a small letter.
        if (word[0] == GetParam().sign) EXPECT_EQ(Play(word, true), "");
        return;
    }
    const char *const length = std::getenv("HEARTHFOLD_LETTERS"), *const sample = std::getenv("HEARTHFOLD_SAMPLE");
    const char first = GetParam().sign;
    const std::size_t letters = length ? std::stoul(length) : 2;
    std::vector<std::string> words = sample ? SomeWords(first, letters, std::stoul(sample)) : AllWords(first, letters);
    // Played along with the ordinary run, under their first letter, but not when a length is asked
    // for.
    for (const std::string_view word : Remembered)
        if (!length && word[0] == first) words.emplace_back(word);
    // A failure is noted and the next word follows, so one run shows all words that go wrong.
    for (const std::string& word : words)
        if (const std::string problems = Play(word); !problems.empty()) ADD_FAILURE() << word << "\n" << problems;
    if (length) std::cout << words.size() << " words played\n";
}

// GoogleTest wants these names to be different and made of letters and digits, which the signs
// are.
INSTANTIATE_TEST_SUITE_P(All, Words, testing::ValuesIn(Letters),
                         [](const auto& info) { return std::string(1, info.param.sign); });

}  // namespace
}  // namespace hearth
