/*
 * Gives the server tests a real server in a temporary folder and a player who talks to it over
 * HTTP. ServerTest prepares the tables, starts the server and cleans up, and a restart keeps the
 * folder, so that a test can see what was stored. TestPlayer holds a profile that the test changes
 * directly. State makes a snapshot of it, Sync sends that, and the profile in the answer takes the
 * old one's place. Login has to come before whatever reads the profile, such as State and Sync.
 */
#pragma once

#include <gtest/gtest.h>
#include <httplib.h>

#include <algorithm>
#include <atomic>
#include <filesystem>
#include <ostream>

#include "engine/base/Log.h"
#include "engine/record/Enum.h"
#include "protocol/framing/CommandCodec.h"
#include "protocol/message/ProgressMessages.h"
#include "protocol/message/ShopMessages.h"
#include "protocol/message/SyncMessages.h"
#include "protocol/record/ProfileRecords.h"
#include "server/LocalServer.h"
#include "tests/server/TestTables.h"

namespace hearth {

// GoogleTest finds this by the type's namespace and prints the code's name in a failed comparison.
inline void PrintTo(ServerResultCode code, std::ostream* out) {
    *out << EnumName(code);
}

using Messages = std::vector<std::shared_ptr<NetMessage>>;

// Plays the game's part over real HTTP: signs in, keeps its token and the last profile.
class TestPlayer {
public:
    // Port and path are read once and the server itself isn't kept, so a player may go on after a
    // restart as long as both stay the same.
    explicit TestPlayer(const LocalServer& server, std::string name = "DESKTOP-1", std::string device = "d1")
        : http_("127.0.0.1", server.Port()),
          path_(PathOf(server)),
          name_(std::move(name)),
          device_(std::move(device)) {}

    // Of the server's address: "/KEY/".
    static std::string PathOf(const LocalServer& server) {
        // The search starts at index 7, behind the two slashes of the scheme, and so finds the one
        // that ends host and port.
        return server.Url().substr(server.Url().find('/', std::string_view("http://").size()));
    }

    // All that the answer holds; nothing when the exchange failed.
    Messages Send(GameRequest& request) {
        // The id is written into the caller's request. Sending the same object twice thus makes
        // two requests, not a repeat.
        request.id = ++lastId_;
        HeapByteBuf buf(0);
        const Bytes body = CommandCodec::EncodeCommand(CommandEnvelope::Pack(request), buf);
        httplib::Headers headers{{"x-tarn-version", "65536"}, {"x-tarn-device", device_}};
        // Until a token has come, each request signs in with name and key. Afterwards the token
        // alone tells who it is, so a later change of `key` has no effect.
        if (token.empty()) {
            headers.emplace("x-tarn-platform", "10");
            headers.emplace("x-tarn-platform-user", name_);
            headers.emplace("x-tarn-platform-token", key);
        } else {
            headers.emplace("x-tarn-user-token", token);
        }
        const auto result = http_.Put(path_, headers, reinterpret_cast<const char*>(body.data()), body.size(),
                                      "application/octet-stream");
        // Status 0 means that no HTTP answer came at all, as when a fault drops it. In that case,
        // and with any status but 200, the token stays as it was.
        status = result ? result->status : 0;
        Messages messages;
        if (status != 200) return messages;
        EXPECT_EQ(result->get_header_value("Content-Type").find("text"), std::string::npos);
        if (result->has_header("x-tarn-user-token")) token = result->get_header_value("x-tarn-user-token");
        std::vector<CommandEnvelope> commands;
        std::size_t position = 0;
        CommandCodec::DecodeCommands({reinterpret_cast<const std::uint8_t*>(result->body.data()), result->body.size()},
                                     position, commands);
        for (const CommandEnvelope& command : commands) messages.push_back(command.Unpack());
        return messages;
    }

    // The answer of this kind, or an empty one with the code ERROR when none came.
    template <class Response, class Request>
    Response Ask(Request request) {
        // The first message of the wanted type is returned and the others are dropped. A test that
        // wants the pushes too has to call Send.
        for (const std::shared_ptr<NetMessage>& message : Send(request))
            if (const auto response = std::dynamic_pointer_cast<Response>(message)) return *response;
        Response none;
        none.errCode = static_cast<int>(ServerResultCode::ERROR);
        return none;
    }

    InitialSyncResponse Login() {
        InitialSyncRequest request;
        // Without a profile this is a first sign-in. With one it is a handshake that tells the
        // time of the last exchange.
        request.type = profile ? SyncType::Handshake : SyncType::Initial;
        request.lastSynTime = profile ? profile->syncTime : 0;
        return Take(Ask<InitialSyncResponse>(request));
    }

    PurchaseResponse Buy(const std::string& key, AssetKind kind, std::map<std::string, std::string> parameters = {},
                         int boardId = 0, Maybe<std::string> receipt = {}) {
        PurchaseRequest request;
        request.purchaseKey = key;
        request.withdrawKind = kind;
        request.boardId = boardId;
        request.extraParams = std::move(receipt);
        // The parameters stay unset when there are none, which is not the same as sending an empty
        // map.
        if (!parameters.empty()) request.purchaseParams = std::move(parameters);
        const auto response = Ask<PurchaseResponse>(request);
        // An answer without a profile, such as a failed exchange, leaves the old one in place.
        if (response.profileStructure) profile = response.profileStructure;
        return response;
    }

    void LevelUpTo(int level) {
        // Each round gains one level, so from 1 to 3 it takes two. A player who is there already
        // sends nothing.
        while (profile->level < level) {
            profile->exp = 1000;
            // The experience has to reach the server before the level is asked for, and with an
            // action, as no balance grows without one.
            Sync({State({MergeActionType::Sell})});
            LevelUpRequest request;
            request.requestedLevel = profile->level + 1;
            const auto response = Ask<LevelUpResponse>(request);
            // This also ends the loop, which would otherwise ask for the same level forever when
            // the server refuses.
            ASSERT_TRUE(response.IsOk()) << response.errMessage;
            profile = response.profile;
        }
    }

    // None when this event is not there.
    GameBoardStructure* Event(int boardId) const {
        // The pointer leads into the current profile, so a test can change the event's board
        // through it. It must be fetched again after an exchange, which may replace the profile.
        const auto event = std::ranges::find(profile->gameBoards, boardId, &GameBoardStructure::boardId);
        return event == profile->gameBoards.end() ? nullptr : &*event;
    }

    // A snapshot of an event's board as the player has it.
    SyncStateStructure EventState(int boardId, std::vector<MergeActionType> actions = {}) const {
        SyncStateStructure state = State(std::move(actions));
        // The event must be there, and its bubbles set. Balances and uid sequence come from the
        // player's main profile, while the inventory is left out for an event's board.
        const GameBoardStructure& event = *Event(boardId);
        state.boardId = boardId;
        state.inventory.reset();
        state.inbox = event.inbox;
        state.mergeGrid = event.mergeGrid;
        state.bubbles = *event.bubbles;
        return state;
    }

    // A snapshot of the board as the player has it, with these actions.
    SyncStateStructure State(std::vector<MergeActionType> actions = {}) const {
        // The profile must be there, with inventory and generators set. The grid's cells are
        // copied, but the items in them are still shared with the profile.
        SyncStateStructure state{.gridItemUidSeq = profile->gridItemUidSeq,
                                 .inbox = profile->inbox,
                                 .inventory = *profile->inventory,
                                 .mergeGrid = profile->mergeGrid,
                                 .bubbles = profile->bubbles,
                                 .energy = profile->energy,
                                 .energyUpdateTime = profile->energyUpdateTime,
                                 .experience = profile->exp,
                                 .stars = profile->stars,
                                 .credits = profile->credits,
                                 .obtainedGenerators = *profile->obtainedGenerators};
        // Each action gets a number higher than any before it from this player, 1, 2 and so on.
        // Two snapshots with the same kind of action can thus be told apart.
        for (const MergeActionType action : actions)
            state.mergeActions.push_back({.action = action, .serverTime = ++lastAction_});
        return state;
    }

    InitialSyncResponse Sync(std::vector<SyncStateStructure> states) {
        InitialSyncRequest request;
        // An empty list of states is allowed and makes a plain exchange that only brings news.
        request.lastSynTime = profile->syncTime;
        request.syncStates = std::move(states);
        return Take(Ask<InitialSyncResponse>(request));
    }

    int status = 0;
    std::string token, key = "device-key";
    Shared<ProfileStructure> profile;

private:
    InitialSyncResponse Take(InitialSyncResponse response) {
        // A failed or lost exchange has no profile, and then the player plays on with the old one,
        // as the game would.
        if (response.profileStructure) profile = response.profileStructure;
        return response;
    }

    httplib::Client http_;
    std::string path_, name_, device_;
    std::int64_t lastId_ = 0;
    // This is mutable because State is const and still has to count on.
    mutable int lastAction_ = 0;
};

// A server with a calendar that the test moves, in a folder that is gone afterwards.
class ServerTest : public testing::Test {
protected:
    ServerTest() {
        PrintLog(false);
        // The process id keeps test programs that run at the same time apart. The number may come
        // round again, so whatever an earlier run left there is removed.
        folder = std::filesystem::temp_directory_path() / ("hearthfold-server-" + std::to_string(getpid()));
        // The tables lie beside the players' folder, so a test can wipe that and still restart.
        content = folder.string() + "-tables";
        for (const std::filesystem::path& left : {folder, content}) std::filesystem::remove_all(left);
        SellForTests(CopyTables(content));
        SetDailyQuests(content);
        Restart();
    }
    ~ServerTest() override {
        // The server must be gone before its folders are removed.
        server.reset();
        std::filesystem::remove_all(folder);
        std::filesystem::remove_all(content);
        PrintLog(true);
    }

    void Restart(bool takesSlips = false) {
        // The old server has to end before the new one opens the same folder. Assigning alone
        // would build the new one first.
        server.reset();
        server = std::make_unique<LocalServer>(
            LocalServer::Options{.content = content,
                                 .data = folder,
                                 .now = [this] { return DateTime(std::chrono::seconds(std::int64_t{now} + later)); },
                                 .seed = 1,
                                 .device = device,
                                 .takesSlips = takesSlips});
    }

    // The server starts again with another text in one of its tables.
    void ChangeTable(const std::string& file, std::string_view from, std::string_view to) {
        // Without the namespace the name would mean this method, which takes three arguments.
        hearth::ChangeTable(content, file, from, to);
        Restart();
    }

    std::filesystem::path folder, content;  // of the players, and the tables
    // In seconds. It is atomic so that a test can move it while the server is reading it.
    std::atomic<int> now = 1'800'000'000;
    std::atomic<std::int64_t> later = 0;  // for times that `now` can't tell
    // The server gets this at the next Restart, so a change has no effect before that.
    std::optional<DeviceCopy> device;     // when the server runs within the game
    // This is null between a reset and the next Restart, so the address and port have to be read
    // before.
    std::unique_ptr<LocalServer> server;
};

}  // namespace hearth
