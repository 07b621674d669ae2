/*
 * Drives one player per seed through 250 random steps against a server that is made to fail, and
 * compares the final profile with the test's own tallies. Drops and disposals change the local
 * profile at once and wait in actions; sync packs them into stored and sends that again until an
 * answer brings a profile, which then replaces the local one.
 */
#include <algorithm>

#include "engine/base/Random.h"
#include "protocol/message/ShopMessages.h"
#include "protocol/record/ProfileRecords.h"
#include "tests/server/TestServer.h"

namespace hearth {
namespace {

constexpr int Tools1 = 10201;

// Plays, buys, loses answers, is killed and starts again, the server too. Whatever happens, each drop and each purchase
// counts once.
TEST_F(ServerTest, NothingIsLostOrCountedTwiceInALongPlay) {
    for (const std::uint64_t seed : {1, 2, 3, 4}) {
        SCOPED_TRACE("seed " + std::to_string(seed));
        Random random(seed);
        TestPlayer player(*server, "DESKTOP-" + std::to_string(seed));
        player.Login();
        player.profile->credits = 10000;
        player.Sync({player.State({MergeActionType::Sell})});
        const ProfileStructure start = *player.profile;
        std::vector<SyncStateStructure> stored;  // sent, but not confirmed
        std::vector<MergeActionType> actions;
        int drops = 0, disposed = 0, purchases = 0;

        // Answers whether the next request will be carried out.
        const auto planFault = [&] {
            // The number tells how often the request takes effect: once when the answer is lost,
            // and still once when the request is repeated. Int(0, 4) stays below 4, so it fits the
            // four entries.
            constexpr std::pair<Fault::Kind, int> faults[] = {
                {Fault::Kind::Fail, 0}, {Fault::Kind::Drop, 0}, {Fault::Kind::LoseAnswer, 1}, {Fault::Kind::Repeat, 1}};
            if (random.Int(0, 2) == 0) return 1;
            const auto& [kind, times] = faults[random.Int(0, 4)];
            server->Plan({kind});
            return times;
        };
        const auto sync = [&](SyncType type) {
            // With no new actions and something unconfirmed, the same states go out again
            // unchanged. Otherwise std::exchange moves the actions into a new state and leaves the
            // list empty.
            if (!actions.empty() || stored.empty()) {
                stored.push_back(player.State(std::exchange(actions, {})));
                // Ids count up from 0 within one unconfirmed batch: three failed rounds with new
                // actions give 0, 1 and 2. After a confirmed sync they start at 0 again.
                stored.back().recordId = stored.size() == 1 ? 0 : stored[stored.size() - 2].recordId + 1;
            }
            InitialSyncRequest request;
            request.type = type;
            request.lastSynTime = player.profile->syncTime;
            request.syncStates = stored;
            const auto response = player.Ask<InitialSyncResponse>(request);
            if (!response.profileStructure) return false;
            player.profile = response.profileStructure;
            stored.clear();
            return true;
        };
        for (int step = 0; step < 250; ++step) {
            now += random.Int(0, 3);
            // Taken anew in each step, because a sync or a purchase replaces the profile it refers
            // to.
            GridItems& grid = player.profile->mergeGrid;
            const int what = random.Int(0, 12);
            if (what < 6) {
                const auto cell = std::ranges::find(grid, nullptr);
                if (cell == grid.end()) continue;
                *cell = MakeShared<GridItemStructure>();
                (*cell)->uid = ++player.profile->gridItemUidSeq;
                (*cell)->itemId = Tools1;
                --player.profile->energy;
                ++drops;
                actions.push_back(MergeActionType::DropFromFactory);
            } else if (what < 8) {
                const auto cell = std::ranges::find_if(
                    grid, [](const auto& item) { return item && item->itemId == Tools1 && item->flags == 0; });
                if (cell == grid.end()) continue;
                *cell = nullptr;
                ++disposed;
                actions.push_back(MergeActionType::Dispose);
            } else if (what < 10) {
                planFault();
                sync(SyncType::Regular);
            } else if (what == 10 && ((actions.empty() && stored.empty()) || sync(SyncType::Regular))) {
                PurchaseRequest purchase;
                purchase.purchaseKey = "test.energy";
                purchase.withdrawKind = AssetKind::CREDITS;
                // Counted by the planned fault and not by the answer: a purchase whose answer is
                // lost has been paid for all the same.
                purchases += planFault();
                const auto response = player.Ask<PurchaseResponse>(purchase);
                if (response.profileStructure) player.profile = response.profileStructure;
            } else if (what == 11 && random.Int(0, 3) == 0) {
                Restart();
                planFault();
                sync(SyncType::Handshake);
            }
        }
        // No new fault is planned here, so the retries come to an end, and the sums below are made
        // from the server's own profile.
        while (!sync(SyncType::Regular)) {
        }
        const ProfileStructure& end = *player.profile;
        EXPECT_GT(purchases, 5);
        EXPECT_EQ(end.credits, start.credits - 10 * purchases);
        EXPECT_EQ(end.energy, start.energy + 100 * purchases - drops);
        EXPECT_EQ(std::ranges::count_if(end.mergeGrid,
                                        [](const auto& i) { return i && i->itemId == Tools1 && i->flags == 0; }),
                  drops - disposed);
        std::set<int> uids;
        for (const GridItems* items : {&end.mergeGrid, &end.inbox})
            for (const auto& item : *items)
                if (item) EXPECT_TRUE(uids.insert(item->uid).second);
    }
}

}  // namespace
}  // namespace hearth
