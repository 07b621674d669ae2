/*
 * Logs a player in on the test server, applies the configuration and the profile from the answer
 * to the game's own objects, and syncs a changed board back through the same player. What it
 * compares is the game's PlayerProfile with the structure that TestPlayer holds.
 */
#include <algorithm>

#include "SmallGame.h"
#include "data/sync/ApplyConfiguration.h"
#include "protocol/message/ConfigsPush.h"
#include "protocol/record/ProfileRecords.h"
#include "tests/core/KeptSettings.h"
#include "tests/server/TestServer.h"

namespace hearth {
namespace {

// The game that the server sends, taken up as the game does it, and given back as it does it.
TEST_F(ServerTest, ThePlayersBoardGoesThereAndBackUnchanged) {
    const KeptSettings settings;
    TestEngine engine;
    TestPlayer player(*server);
    InitialSyncRequest request;
    request.type = SyncType::Initial;
    for (const auto& message : player.Send(request)) {
        if (const auto* configs = dynamic_cast<const ConfigsPush*>(message.get()))
            EXPECT_TRUE(ApplyConfiguration(*configs)) << "the log tells what a designer has to mend";
        // The profile is only kept here and applied after the loop, so the tables are in place
        // first, whichever message comes earlier.
        if (const auto* response = dynamic_cast<const InitialSyncResponse*>(message.get()))
            player.profile = response->profileStructure;
    }
    PlayerProfile& profile = GameRegister::Get<PlayerProfile>();
    profile.Apply(*player.profile, true);
    EXPECT_EQ(std::ranges::count(profile.mergeGrid, nullptr), std::ranges::count(player.profile->mergeGrid, nullptr))
        << "every item is known";
    EXPECT_TRUE(std::ranges::any_of(profile.mergeGrid, [](const auto& item) { return item && item->storedItems > 0; }));

    SyncStateStructure state = player.State();
    std::ranges::swap(profile.mergeGrid[0], profile.mergeGrid[62]);
    state.mergeGrid = profile.ToStructure().mergeGrid;
    EXPECT_TRUE(player.Sync({state}).IsOk()) << "nothing came and nothing went, it was only moved";
    // Cell 0 now holds what lay in cell 62, and both sides are dereferenced, so the board sent
    // must have an item there.
    EXPECT_EQ(player.profile->mergeGrid[0]->uid, profile.mergeGrid[0]->uid);
}

}  // namespace
}  // namespace hearth
