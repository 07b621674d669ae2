/*
 * Damages one value in the server's tables at a time and checks that the tables are either refused
 * with a named mistake or can still be played by. Slip picks a file and a value by chance, writes
 * the changed text and puts the old text back when it is destroyed, so it has to outlive the whole
 * play. EverythingOnce logs in on a server with those tables, levels up, hands in orders, buys and
 * claims, and gathers in faults what went wrong.
 */
#include <algorithm>
#include <cstdlib>
#include <ctime>

#include "data/sync/ApplyConfiguration.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "protocol/message/ProgressMessages.h"
#include "server/core/Content.h"
#include "server/core/TablePlaces.h"
#include "tests/core/KeptSettings.h"
#include "tests/engine/frame/TestEngine.h"
#include "tests/server/TestServer.h"

namespace hearth {
namespace {

// A value somewhere in the tables changes as a slip of the hand changes it.
class Slip {
public:
    Slip(const std::filesystem::path& tables, Random& chance) {
        std::vector<std::filesystem::path> files;
        for (const auto& file : std::filesystem::recursive_directory_iterator(tables))
            if (file.path().extension() == ".json") files.push_back(file.path());
        // The directory is listed in no fixed order; once sorted, the same seed picks the same
        // file again.
        std::ranges::sort(files);
        file_ = files[static_cast<std::size_t>(chance.Int(0, static_cast<int>(files.size())))];
        before_ = *ReadFile(file_);
        std::vector<std::size_t> values;
        // A value begins three characters after the quote that ends its name. Lists and objects
        // are passed over, but the plain values inside objects are found by their own names.
        for (std::size_t at = before_.find("\": "); at != before_.npos; at = before_.find("\": ", at + 1))
            if (before_[at + 3] != '[' && before_[at + 3] != '{') values.push_back(at + 3);
        // Nothing has been written yet: what stays empty, and the destructor writes back the text
        // just read.
        if (values.empty()) return;
        const std::size_t begin = values[static_cast<std::size_t>(chance.Int(0, static_cast<int>(values.size())))];
        // A string ends after its closing quote, so value carries both quotes; a number or a word
        // ends before the next comma, bracket or line break.
        const std::size_t end =
            before_[begin] == '"' ? before_.find('"', begin + 1) + 1 : before_.find_first_of(",}]\n", begin);
        const std::string value = before_.substr(begin, end - begin), other = Changed(value, chance);
        ReplaceFile(file_, before_.substr(0, begin) + other + before_.substr(end));
        // begin - 4 is the last letter of the name, so rfind meets the quote that opens it. In
        // "id": 7 the value begins at 6, the search starts at 2 and finds 0.
        const std::size_t name = before_.rfind('"', begin - 4);
        what = file_.filename().string() + ": " + before_.substr(name, begin - name) + value + " became " + other;
    }
    ~Slip() { ReplaceFile(file_, before_); }

    std::string what;

private:
    static std::string Changed(std::string value, Random& chance) {
        const auto pick = [&](std::initializer_list<const char*> texts) {
            return *(texts.begin() + chance.Int(0, static_cast<int>(texts.size())));
        };
        if (value[0] != '"') {
            if (value == "true" || value == "false") return value == "true" ? "false" : "true";
            return pick({"0", "-1", "1", "7", "99", "123456", "99999999", "2147483647"});
        }
        // Position 0, the opening quote, can't be chosen. The last position is the closing quote,
        // so an insertion there still lands inside the string.
        const std::size_t at = static_cast<std::size_t>(chance.Int(1, static_cast<int>(value.size())));
        switch (chance.Int(0, 5)) {
            case 0:
                return "\"\"";
            case 1:
                if (at + 1 < value.size()) return value.erase(at, 1);
                return "\"\"";
            case 2:
                return value.insert(at, pick({",", ":", "*", " ", "9", "0", "x", "_", "-"}));
            case 3: {
                const std::size_t digit = value.find_first_of("0123456789");
                if (digit == value.npos) return value.insert(at, "1");
                // Only the first digit changes: "mug_1:75" may become "mug_O:75" or "mug_-1:75".
                return value.replace(digit, 1, pick({"O", "0", "-1", "99999999", "1.5", "l"}));
            }
            // Only 4 is left for this case. A text that is in lower case already comes out as it
            // was, so a slip may change nothing.
            default:
                for (char& letter : value) letter = LowerCase(letter);
                return value;
        }
    }

    std::filesystem::path file_;
    std::string before_;
};

// Does a little of everything; whatever the server refuses is its right, but it must always know why.
class EverythingOnce {
public:
    EverythingOnce(const LocalServer& server, const std::vector<PaymentConfigRecord>& payments)
        : player(server), payments_(payments) {}

    // `now` is the server's calendar.
    void Play(std::atomic<int>& now) {
        Expect("log in", player.Login());
        if (!player.profile) return;
        for (int level = 2; level <= 20; ++level) {
            player.profile->exp = player.profile->stars = player.profile->credits = 1'000'000;
            player.profile->energy = 1000;
            Expect("play", player.Sync({player.State({MergeActionType::Sell})}));
            LevelUpRequest request;
            // The request goes by the profile's own level and not by the loop's counter, so a
            // level that was refused is asked for again in the next round.
            request.requestedLevel = player.profile->level + 1;
            const auto response = player.Ask<LevelUpResponse>(request);
            Expect("level up", response);
            if (response.profile) player.profile = response.profile;
            if (response.questTasks) HandIn(*response.questTasks);
            CompleteQuests();
            if (level % 5 == 0) {
                BuyEverything(response.productsCatalog);
                // One day in seconds. It is added in rounds 5, 10, 15 and 20, so the calendar
                // moves on by four days in all.
                now += 86400;
                Expect("log in again", player.Login());
                TakeEventAwards();
            }
        }
    }

    TestPlayer player;
    std::string faults;

private:
    void Expect(const std::string& deed, const GameResponse& response) {
        // Only the code ERROR or an HTTP status other than 200 is a fault; a refusal with another
        // code passes.
        if (response.ResultCode() == ServerResultCode::ERROR || player.status != 200)
            faults += "can't " + deed + ": " + response.errMessage + "\n";
    }

    void HandIn(const QuestTasksStructure& orders) {
        if (orders.activeTasks.empty()) {
            faults += "there are no orders\n";
            return;
        }
        CompleteTaskRequest request;
        request.taskId = orders.activeTasks[0].id;
        std::size_t cell = 0;
        for (const int id : orders.activeTasks[0].requiredItems) {
            auto item = MakeShared<GridItemStructure>();
            // The required items are made up on the spot and replace whatever lay in the first
            // cells. If the sequence stands at 40, two items get the uids 41 and 42 in cells 0 and
            // 1.
            item->uid = ++player.profile->gridItemUidSeq;
            item->itemId = id;
            request.gridItems.push_back(item->uid);
            player.profile->mergeGrid[cell++] = item;
        }
        // The server has to hear of these items before it is asked to take them, so the sync comes
        // before the request.
        player.Sync({player.State({MergeActionType::Merge})});
        const auto response = player.Ask<CompleteTaskResponse>(request);
        Expect("hand in an order", response);
        if (response.profile) player.profile = response.profile;
    }

    void CompleteQuests() {
        // Goes through a copy, since an answer's profile replaces player.profile inside the loop
        // and the old list may go with it.
        for (const QuestParamsStructure& quest : std::vector(player.profile->unlockedQuestsParams)) {
            CompleteQuestRequest request;
            request.questId = quest.id;
            const auto response = player.Ask<CompleteQuestResponse>(request);
            Expect("repair", response);
            if (response.profile) player.profile = response.profile;
        }
    }

    void BuyEverything(const Shared<ProductsCatalogStructure>& catalog) {
        if (catalog)
            for (const auto& section : catalog->catalogSections)
                for (const auto& product : section->products)
                    for (const auto& variant : product->purchaseMethodVariants)
                        Buy(variant->purchaseKey, variant->price->assetKind);
        for (const PaymentConfigRecord& payment : payments_)
            for (const AssetKind kind : {AssetKind::CASH, AssetKind::ADVERTISING, AssetKind::CREDITS, AssetKind::FREE})
                Buy(payment.namePayment + "." + payment.codePayment, kind);
    }
    void Buy(const std::string& key, AssetKind kind) {
        const std::string receipt = "receipt " + std::to_string(++receipts_);
        Expect("buy " + key, player.Buy(key, kind, {{"adPlacementName", "x"}}, 0, receipt));
    }

    void TakeEventAwards() {
        for (const GameBoardStructure& event : std::vector(player.profile->gameBoards))
            for (const bool isPaid : {false, true}) {
                BattlePassAwardRequest request;
                request.boardId = event.boardId;
                request.level = 1;
                request.expensive = isPaid;
                Expect("take an event's award", player.Ask<BattlePassAwardResponse>(request));
            }
    }

    const std::vector<PaymentConfigRecord>& payments_;
    int receipts_ = 0;
};

// Designers change the tables every day. A slip is named before anybody plays by it, or it does no harm.
TEST_F(ServerTest, NoSlipInTheTablesKeepsPlayersOut) {
    const KeptSettings settings;
    TestEngine engine;
    const char* const many = std::getenv("HEARTHFOLD_SLIPS");  // more of them for an evening
    const char* const seed = std::getenv("HEARTHFOLD_SEED");
    Random chance(seed ? std::stoul(seed) : 1);
    int named = 0;
    for (int i = 0; i < (many ? std::atoi(many) : 6); ++i) {
        // The old server goes first and then the folder, so that no player of an earlier slip is
        // carried over to other tables.
        server.reset();
        std::filesystem::remove_all(folder);
        const Slip slip(content, chance);
        SCOPED_TRACE(slip.what);
        const std::clock_t begin = std::clock();  // of the processor: a busy machine is no hang
        try {
            // A TableError from here on ends the round in the catch below: the slip counts as
            // named, and playing stops there.
            const server::Content tables(content);
            EXPECT_TRUE(ApplyConfiguration(tables.Configs())) << "the game can't read it";
            Restart();
            EverythingOnce all(*server, *tables.Configs().payments);
            all.Play(now);
            EXPECT_EQ(all.faults, "");
        } catch (const server::TableError& error) {
            ++named;
            EXPECT_FALSE(error.mistakes.empty());
        }
        EXPECT_LT((std::clock() - begin) / CLOCKS_PER_SEC, 60);
    }
    RecordProperty("named", named);
}

}  // namespace
}  // namespace hearth
