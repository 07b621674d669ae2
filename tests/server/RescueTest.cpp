/*
 * Loses or ages a player's game on the server, on her device or on both, starts the server again
 * and checks which game she gets back. The fixture's constructor plays two states, saves the
 * server's folder and the profile for each, and the tests build their damage from those. A
 * device's copy is handed over through the fixture's `device`, which Restart reads, so it has to
 * be set before the restart. Every test then signs in with a TestPlayer and looks at the profile
 * or the orders that come back.
 */
#include "tests/server/TestServer.h"

namespace hearth {
namespace {

namespace fs = std::filesystem;

// Katy has 10 stars at first and 20 later; on another device Rita plays with the same server.
class RescueTest : public ServerTest {
protected:
    RescueTest() {
        fs::create_directories(kept);
        TestPlayer katy(*server), rita(*server, "DESKTOP-2", "d2");
        katy.Login();
        rita.Login();
        SetStars(rita, 7);
        // The server is stopped before its folder is copied. Katy goes on after the restart with
        // the same client and token, so both have to work with the new server too.
        const auto keep = [&](int stars) {
            SetStars(katy, stars);
            server.reset();
            fs::copy(folder, kept / std::to_string(stars), fs::copy_options::recursive);
            profiles[stars] = ToJson(*katy.profile);
            Restart();
        };
        keep(10);
        keep(20);
        address = server->Url();
        server.reset();
    }
    ~RescueTest() override { fs::remove_all(kept); }

    static void SetStars(TestPlayer& player, int stars) {
        player.profile->stars = stars;
        // The state needs an action, because the server lets no balance grow without one.
        player.Sync({player.State({MergeActionType::Sell})});
    }

    // What is left there of her game, from this server; of 0 stars nothing.
    DeviceCopy DeviceWith(int stars, const std::string& from, const std::string& name = "1") {
        // The profile is parsed anew on each call, so a player who gets one can change it without
        // changing the one in `device`.
        return {.profile = stars ? MakeShared(FromJson<ProfileStructure>(profiles[stars])) : nullptr,
                .server = from,
                .device = "d" + name,
                .platformId = 10,
                .accountId = "DESKTOP-" + name,
                .key = "device-key"};
    }

    // This lies beside `folder`, not in it, so it outlives the wiping of the folder in each case.
    const fs::path kept = folder.string() + "-kept";
    std::map<int, std::string> profiles;
    std::string address;
};

TEST_F(RescueTest, WhateverOneHasLostTheOtherStillHas) {
    constexpr int Refused = -1, New = 0;
    const std::string here = address, far = "https://hearthfold.example/0123/",
                      other = "http://127.0.0.1:1/" + std::string(64, '7') + "/";
    // Of two copies of the same game the newer one is expected: 10 on the server and 20 on the
    // device give 20, and so does the reverse. A device called "3" is unknown to the server, so it
    // gets the 20 stars only when 1002 is gone and one game is left. With both players there it
    // starts anew with 0.
    const struct {
        const char* what;
        int server;                        // the stars that it knows of; 0: its folder is gone
        std::vector<const char*> without;  // what else is gone there
        int device;                        // 0: there is no game
        std::string name, from;
        int stars;
    } cases[] = {
        {"nothing is lost", 20, {}, 20, "1", here, 20},
        {"the server's folder", 0, {}, 20, "1", here, 20},
        {"the server's folder, some time ago", 0, {}, 10, "1", here, 10},
        {"the server is an old copy", 10, {}, 20, "1", here, 20},
        {"the device is an old copy", 20, {}, 10, "1", here, 20},
        {"both are", 10, {}, 10, "1", here, 10},
        {"one of two players", 20, {"1001"}, 20, "1", here, 20},
        {"one of two players in an old copy", 10, {"1001"}, 20, "1", here, 20},
        {"the device's game", 20, {}, 0, "1", "", 20},
        {"the device's game and name", 20, {"1002"}, 0, "3", "", 20},
        {"the device's game and name, in an old copy", 10, {"1002"}, 0, "3", "", 10},
        {"the device's game and name; it could be either", 20, {}, 0, "3", "", New},
        {"the device's name", 20, {}, 20, "3", here, 20},
        {"the device's name, beside an old copy", 10, {}, 20, "3", here, 20},
        {"both folders", 0, {}, 0, "3", "", New},
        {"nothing: there is another game elsewhere", 10, {}, 20, "1", far, 10},
        {"nothing: there is another game with another server here", 10, {}, 20, "1", other, 10},
        {"the server's key: there is another game with another server here", 10, {"key"}, 20, "1", other, 10},
        {"nothing: the game is elsewhere", 0, {}, 20, "1", far, Refused},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        server.reset();
        fs::remove_all(folder);
        if (c.server) fs::copy(kept / std::to_string(c.server), folder, fs::copy_options::recursive);
        // Each name may be a file in the folder itself, like "key", or a player with two files.
        // Removing what isn't there does no harm.
        for (const std::string name : c.without) {
            fs::remove(folder / name);
            for (const char* const file : {".json", ".json.before"}) fs::remove(folder / "players" / (name + file));
        }
        device = DeviceWith(c.device, c.from, c.name);
        Restart();
        TestPlayer katy(*server, device->accountId, device->device), rita(*server, "DESKTOP-2", "d2");
        // Only the profile is taken here. With one, Login sends a handshake; without one, it asks
        // as a new game.
        katy.profile = DeviceWith(c.device, c.from).profile;
        const InitialSyncResponse login = katy.Login();
        EXPECT_EQ(login.profileStructure ? login.profileStructure->stars : Refused, c.stars);
        if (c.stars == Refused) continue;
        // What she does next counts.
        SetStars(katy, 33);
        EXPECT_EQ(katy.Login().profileStructure->stars, 33);
        // Rita can be asked only where the server's folder was there and her files, 1002, were
        // left in it.
        if (c.server && std::ranges::find(c.without, std::string("1002")) == c.without.end())
            EXPECT_EQ(rita.Login().profileStructure->stars, 7) << "it is no business of hers";
    }
}

TEST_F(RescueTest, AnOldCopyIsKnownAlsoWhenTheFolderWasLostBefore) {
    device = DeviceWith(20, address);
    fs::remove_all(folder);
    Restart();
    TestPlayer katy(*server);
    katy.profile = device->profile;
    katy.Login();
    SetStars(katy, 30);
    // The device keeps 30 stars and the address of the server that was started after the first
    // loss. Both must be noted before the server goes, since its address can't be read afterwards.
    device->profile = katy.profile;
    device->server = server->Url();
    server.reset();
    fs::remove_all(folder);
    fs::copy(kept / "10", folder, fs::copy_options::recursive);
    Restart();
    // This player brings no profile, so the 30 can't come from her own request. The folder put
    // back has just 10.
    EXPECT_EQ(TestPlayer(*server).Login().profileStructure->stars, 30);
}

TEST_F(RescueTest, WhoHasGotFarIsNotSentBackToTheFirstOrders) {
    device = DeviceWith(20, address);
    device->profile->level = 6;
    fs::remove_all(folder);
    Restart();
    TestPlayer katy(*server), newcomer(*server, "DESKTOP-3", "d3");
    // She shares the profile object with `device`, so level 6 holds for both.
    katy.profile = device->profile;
    const auto wanted = [](TestPlayer& player) {
        std::vector<std::vector<int>> items;
        const InitialSyncResponse login = player.Login();
        for (const QuestTaskStructure& order : login.enterAccount->questTasks->activeTasks)
            items.push_back(order.requiredItems);
        return items;
    };
    EXPECT_NE(wanted(katy), wanted(newcomer));
}

}  // namespace
}  // namespace hearth
