/*
 * Saved tables are put through what can happen to them on a player's device: damage, a full disk,
 * read-only files, a killed process and a change of version. A SmallGame stands for one run of the
 * game, and a new one in the same data folder has to find what the run before had saved. Play and
 * LastItem work as a pair: the first changes the profile and the pending actions together, the
 * second tells whether both came back from the same moment. Changes reach the files through a
 * frame, a Flush or the leaving of the game.
 */
#include "data/store/LocalStore.h"

#include <gtest/gtest.h>
#include <sys/resource.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>
#include <fstream>

#include "SmallGame.h"
#include "core/GameSettings.h"
#include "core/logging/ErrorReporter.h"
#include "data/store/ConfigsTable.h"
#include "data/store/PlayerProfileRepository.h"
#include "data/store/SceneStateTable.h"
#include "data/store/SettingsTable.h"
#include "data/store/SyncRecordsTable.h"
#include "data/store/TableFile.h"
#include "data/sync/LoadLocalStore.h"
#include "engine/base/Files.h"
#include "engine/base/FolderLock.h"
#include "engine/system/Application.h"
#include "protocol/record/ProfileRecords.h"
#include "tests/Victim.h"
#include "tests/core/KeptSettings.h"
#include "tests/engine/system/TestFolder.h"

namespace hearth {
namespace {

namespace fs = std::filesystem;

// A data folder of its own for each test.
struct LocalStoreTest : testing::Test {
    // The file must exist, as the result of ReadFile is used without asking.
    std::string TextOf(const std::string& table) const { return UnpackTable(*ReadFile(store / table)); }

    const TestFolder folder;
    // The path is built from the folder, so it has to be declared after it.
    const fs::path store = folder.path / "ostrel-db";
};

LocalStore& Store() {
    return GameRegister::Get<LocalStore>();
}

// The smallest operation that concerns two tables: a new item, and an action that names it.
void Play(SmallGame& game) {
    game.profile.mergeGrid[5] = game.Make("mug_1");
    GameRegister::Get<PlayerProfileRepository>().Save();
    auto& actions = GameRegister::Get<SyncRecordsTable>();
    // A victim may play for a long time, so the list is emptied after 20 actions. This happens
    // before the new one is added, so the last action is still the newest item.
    if (actions.PendingActionCount() > 20) actions.ClearActions();
    actions.AddAction({.sourceItemUids = {game.profile.gridItemUidSeq}}, 0);
}

// The last item as it was saved, or -1 when the two tables don't tell the same.
int LastItem(SmallGame& game) {
    // Loading puts the saved profile into the live one, so whatever this game had not saved is
    // gone after this call.
    GameRegister::Get<PlayerProfileRepository>().Load();
    const auto actions = GameRegister::Get<SyncRecordsTable>().TakeActions();
    const int uid = actions.empty() ? 0 : actions.back().sourceItemUids.at(0);
    const auto& item = game.profile.mergeGrid[5];
    // Three numbers must agree: the uid in the last action, the profile's sequence and the item on
    // the board. In an empty store all of them are 0, which counts as agreement.
    return uid == game.profile.gridItemUidSeq && uid == (item ? item->uid : 0) ? uid : -1;
}

TEST_F(LocalStoreTest, EachTableHasAFileFromTheBeginning) {
    {
        SmallGame game;
        // Asking for the table is enough to give it a file; nothing is put into it here.
        GameRegister::Get<SyncRecordsTable>();
        GameRegister::Get<SceneStateTable>().SetLastCompletedQuest(7);
        ASSERT_TRUE(Store().Flush());
    }
    const std::string file = *ReadFile(store / "sync_records.db");
    // The first two bytes are the store's own mark, and 1f 8b is how gzip data begins. The length
    // is given because the text contains a zero byte, at which a plain literal would end.
    EXPECT_EQ(file.substr(0, 4), std::string("\1\0\x1f\x8b", 4));
    const auto packed = [](std::string text) {
        std::erase_if(text, [](char c) { return c == ' ' || c == '\n'; });
        return text;
    };
    EXPECT_EQ(packed(TextOf("sync_records.db")), R"({"header":{"mergeActions":[]},"body":[]})");
    EXPECT_EQ(packed(TextOf("scene_state.db")), R"({"header":{"LastCompletedQuest":7},"body":[]})");
    // With a first byte of 0 the rest is plain text that isn't packed, and it must still be
    // readable.
    EXPECT_EQ(UnpackTable(std::string("\0\0{}", 4)), "{}");
}

TEST_F(LocalStoreTest, WhatIsDamagedIsLaidAsideAndBegunAnew) {
    // These are an empty file, a mark cut short, an unknown mark, a packed mark before unpacked
    // text, and readable JSON whose body has the wrong type.
    for (const std::string& content : {std::string(), std::string("\1"), std::string("\2\0{}", 4),
                                       std::string("\1\0{}", 4), std::string("\0\0{\"body\": 5}", 13)}) {
        fs::create_directories(store);
        std::ofstream(store / "scene_state.db") << content;
        {
            SmallGame game;
            EXPECT_FALSE(GameRegister::Get<SceneStateTable>().GetState(CharacterId::Katy));
            ASSERT_TRUE(Store().Flush());
        }
        // The damaged bytes are kept unchanged under another name, so a fresh table doesn't wipe
        // them out.
        EXPECT_EQ(*ReadFile(store / "scene_state.db.broken"), content);
        EXPECT_NE(TextOf("scene_state.db").find("body"), std::string::npos);
    }
}

TEST_F(LocalStoreTest, AFullDiskDamagesNothingAndEndsNothing) {
    const auto limitFiles = [](rlim_t bytes) {
        rlimit limit{};
        getrlimit(RLIMIT_FSIZE, &limit);
        // The soft limit may not go above the hard one, or setrlimit would refuse the whole
        // change.
        limit.rlim_cur = std::min(bytes, limit.rlim_max);
        setrlimit(RLIMIT_FSIZE, &limit);
    };
    // Writing beyond the size limit sends this signal, which ends the process by default. Ignored,
    // it leaves a failed write, which is what a full disk looks like to the store.
    signal(SIGXFSZ, SIG_IGN);
    {
        SmallGame game;
        GameRegister::Get<PlayerProfileRepository>().Load();
        Play(game);
        ASSERT_TRUE(Store().Flush());
        // This is the last state that reached the disk, and the failed commits must leave it as it
        // is.
        const std::string profile = TextOf("profile.db");

        int reports = 0;
        std::vector<bool> told;
        Store().CanSaveChanged.Add([&](bool canSave) { told.push_back(canSave); });
        ErrorReporter::Init([] { return ErrorReporter::Player(); }, [&](const auto&, const auto&) { ++reports; });
        limitFiles(100);  // less than any commit
        for (int i = 0; i < 3; ++i) {
            Play(game);
            game.engine.RunFrame(0.6);
        }
        EXPECT_FALSE(Store().Flush());
        EXPECT_FALSE(Store().CanSave());
        EXPECT_EQ(reports, 1) << "the second one of a run is for something else";
        // The counter is a local of this block, so the reporter must not go on calling it.
        ErrorReporter::Init();
        EXPECT_EQ(TextOf("profile.db"), profile);

        limitFiles(RLIM_INFINITY);  // somebody has made room
        // Nothing new is played here: the frame alone has to bring the store to try again and save
        // what was held back.
        game.engine.RunFrame(2);
        EXPECT_TRUE(Store().CanSave());
        EXPECT_EQ(told, (std::vector{false, true}));
    }
    SmallGame game;
    // One item was saved before the disk was full and three were made during it, so the fourth is
    // the last.
    EXPECT_EQ(LastItem(game), 4);
}

// Nobody who may do everything, as long as this lives: whoever builds in a container would notice no rights at all.
struct OrdinaryUser {
    explicit OrdinaryUser(const fs::path& folder) {
        if (!isRoot) return;
        constexpr uid_t Nobody = 65534;
        // The whole list is gathered first, and it begins with the folder itself, which the
        // iterator doesn't name.
        std::vector<fs::path> all{folder};
        for (const auto& file : fs::recursive_directory_iterator(folder)) all.push_back(file);
        for (const fs::path& file : all) EXPECT_EQ(chown(file.c_str(), Nobody, Nobody), 0);
        // This comes after chown, because an ordinary user may not give files away. Only the
        // effective user changes, so the destructor can go back to root.
        EXPECT_EQ(seteuid(Nobody), 0);
    }
    ~OrdinaryUser() {
        if (isRoot) EXPECT_EQ(seteuid(0), 0);
    }
    // It stands below the constructor but is set before the constructor's body runs, which reads
    // it.
    const bool isRoot = geteuid() == 0;
};

TEST_F(LocalStoreTest, GoesOnWithWhatABackupMadeReadOnly) {
    const auto play = [&](int last) {
        // Declared before the game, the lock is released after it, so the folder stays locked
        // while the game shuts down.
        const FolderLock lock(folder.path);
        SmallGame game;
        EXPECT_EQ(LastItem(game), last);
        Play(game);
        EXPECT_TRUE(Store().Flush());
    };
    play(0);
    // As if the backup had been made while the game was saving.
    for (const char* const file : {"profile.db.new", "journal.new"}) ReplaceFile(store / file, "half of it");
    const OrdinaryUser user(folder.path);
    std::vector<fs::path> all{folder.path};
    for (const auto& file : fs::recursive_directory_iterator(folder.path)) all.push_back(file);
    // The paths were collected beforehand, and the folder itself loses its write permission too,
    // so new files can't simply be put beside the old ones.
    for (const fs::path& file : all) fs::permissions(file, fs::perms::owner_write, fs::perm_options::remove);
    play(1);
    // The second turn shows that the first one really saved: it must find item 2.
    play(2);
}

// A game in a process of its own that plays until it is killed. It tells every item whose frame was drawn.
TEST(LocalStoreVictim, DISABLED_PlaysUntilItIsKilled) {
    // The prefix DISABLED_ keeps an ordinary run out of this loop, and the variable names the
    // folder that the parent test will look into.
    SetDataFolder(std::getenv("HEARTHFOLD_VICTIM"));
    SmallGame game;
    LastItem(game);
    do {
        Play(game);
        // The item is told after its frame, so the parent counts on nothing that hasn't been
        // through one.
        game.engine.RunFrame(0.02);
    } while (Victim::Tell(game.profile.gridItemUidSeq));
}

// The last item that the victim told before it was killed.
int PlayAndKill(const fs::path& folder, int microseconds) {
    Victim victim("LocalStoreVictim.*", {{"HEARTHFOLD_VICTIM", folder}});
    // Waiting for the first item makes sure that the game is already playing when the time until
    // the kill begins.
    int last = victim.Hear().value_or(0);
    usleep(static_cast<useconds_t>(microseconds));
    // Items told before the kill may still be waiting to be heard, so they are read to the end;
    // otherwise the result would be too small.
    victim.Kill();
    while (const std::optional<int> item = victim.Hear()) last = *item;
    return last;
}

TEST_F(LocalStoreTest, NothingThatWasSeenIsLostWhenTheGameIsKilled) {
    const char* rounds = std::getenv("HEARTHFOLD_KILLS");  // more of them for an evening
    for (int round = 0, before = 0; round < (rounds ? std::atoi(rounds) : 6); ++round) {
        const int seen = PlayAndKill(folder.path, Random::Get().Int(0, 20000));
        // The rounds share one folder, so a victim has to go on from the items of the round
        // before.
        ASSERT_GT(seen, before);
        SmallGame game;
        const int saved = LastItem(game);
        ASSERT_GE(saved, seen) << "round " << round;
        // The kill may fall between the saving of an item and the telling of it, so the store may
        // be one ahead, but not more.
        ASSERT_LE(saved, seen + 1) << "round " << round;
        before = saved;
    }
}

TEST_F(LocalStoreTest, StartsWithAnyFileDamaged) {
    // Kind 0 cuts the file in half, 1 adds a byte, 2 turns it into zeros and 3 flips a single bit
    // in the middle. A file that doesn't exist is treated as empty and written all the same.
    const auto damage = [](const fs::path& file, int kind) {
        const std::string content = ReadFile(file).value_or("");
        std::string damaged = content.substr(0, content.size() / 2);
        if (kind == 1) damaged = content + "x";
        if (kind == 2) damaged = std::string(content.size(), '\0');
        if (kind == 3 && !content.empty()) (damaged = content)[content.size() / 2] ^= 0x10;
        std::ofstream(file, std::ios::trunc) << damaged;
    };
    for (const char* name : {"journal", "profile.db", "sync_records.db"}) {
        for (int kind = 0; kind < 4; ++kind) {
            SCOPED_TRACE(std::string(name) + " " + std::to_string(kind));
            // The store is removed each time, so the damage of one turn can't show up in the next.
            fs::remove_all(store);
            PlayAndKill(folder.path, 10000);
            damage(store / name, kind);
            int last = 0;
            {
                SmallGame game;
                // The result is not checked, since damage may cost the items of the victim. What
                // counts is that the game starts and that an item played now is found by the next
                // run.
                LastItem(game);
                Play(game);
                last = game.profile.gridItemUidSeq;
                EXPECT_TRUE(Store().Flush());
            }
            SmallGame game;
            EXPECT_EQ(LastItem(game), last);
        }
    }
}

TEST_F(LocalStoreTest, TheProfileComesBackWithTheServersOwnBesideIt) {
    {
        SmallGame game;
        auto& repository = GameRegister::Get<PlayerProfileRepository>();
        repository.Load();
        ProfileStructure record = repository.CreateSnapshot();
        // The server's snapshot has 5 stars and also becomes the live profile. Two more are added
        // before Save and one after it, within the same frame, so the live profile comes back with
        // 5 + 2 + 1 = 8 while the server's copy keeps its 5.
        record.syncTime = 99;
        record.stars = 5;
        repository.ApplyServerSnapshot(record, true);
        game.profile.AddStars(2);
        repository.Save();
        game.profile.AddStars(1);  // the operation goes on
        game.engine.RunFrame(0.02);
    }
    SmallGame game;
    auto& repository = GameRegister::Get<PlayerProfileRepository>();
    repository.Save();  // too early: what was saved isn't the live profile yet
    game.engine.RunFrame(0.02);
    repository.Load();
    EXPECT_EQ(game.profile.Stars(), 8);
    EXPECT_EQ(repository.ServerSnapshot().syncTime, 99);
    EXPECT_EQ(repository.ServerSnapshot().stars, 5);
}

// Such as the sale of an item, which the player could take back until then.
TEST_F(LocalStoreTest, KeepsWhatIsDoneOnlyWhenTheGameIsLeft) {
    // Quest 1 goes the way of pausing, quest 2 the way of quitting, and the number found
    // afterwards tells which one saved.
    for (const int quest : {1, 2}) {
        {
            SmallGame game;
            Store();
            Application& application = Application::Get();
            for (Event<>* leaving : {&application.Paused, &application.Quitting})
                leaving->Add([&] { GameRegister::Get<SceneStateTable>().SetLastCompletedQuest(quest); });
            // Neither Flush nor RunFrame is called here, so leaving has to carry the value to the
            // disk by itself.
            quest == 1 ? application.SetPaused(true) : application.End();
        }
        SmallGame game;
        EXPECT_EQ(GameRegister::Get<SceneStateTable>().LastCompletedQuest(), quest);
    }
}

TEST_F(LocalStoreTest, SettingsOfAnotherVersionAreThrownAway) {
    const KeptSettings settings;
    {
        SmallGame game;
        GameSettings::ServerPingEnabled = false;
        GameSettings::RateAppPopupLevel = 3;
        GameRegister::Get<SettingsTable>().SaveFromSettings();
        Store().Flush();
    }
    const std::string saved = TextOf("settings.db");
    // The first turn puts in the version that is already there and shows that the file can be read
    // back at all. The second differs in nothing but the version.
    for (const std::string& version : {GameSettings::AppVersion(), std::string("0.0.9")}) {
        ReplaceFile(store / "settings.db", PackTable(Replace(saved, GameSettings::AppVersion(), version)));
        // Both settings get values unlike the saved ones, so it can be seen whether the file was
        // used: 3 comes from the file, 8 from here.
        GameSettings::ServerPingEnabled = true;
        GameSettings::RateAppPopupLevel = 8;
        SmallGame game;
        LoadLocalStore();
        const bool isOurs = version == GameSettings::AppVersion();
        EXPECT_EQ(GameSettings::ServerPingEnabled, !isOurs);
        EXPECT_EQ(GameSettings::RateAppPopupLevel, isOurs ? 3 : 8);
    }
}

TEST_F(LocalStoreTest, CharactersStandWhereTheyWere) {
    SmallGame game;
    auto& table = GameRegister::Get<SceneStateTable>();
    table.SetLastCompletedQuest(7);
    // Rose has no spawn state yet, so her record takes the last completed quest, 7. Katy already
    // has one with quest 4, which a later look must not change.
    table.SetLook(CharacterId::Rose, Vector3{1, 2, 3}, {});
    table.SetSpawnState(CharacterId::Katy, 4, {}, {});
    table.SetLook(CharacterId::Katy, {}, Vector3{4, 5, 6});
    EXPECT_EQ(table.GetState(CharacterId::Rose)->QuestIdForSpawn, 7);
    EXPECT_EQ(table.GetState(CharacterId::Katy)->QuestIdForSpawn, 4);
    // A new spawn state begins afresh: the direction set before belongs to the old place and is
    // gone.
    table.SetSpawnState(CharacterId::Katy, 9, {}, {});
    EXPECT_FALSE(table.GetState(CharacterId::Katy)->LookToward);
    EXPECT_EQ(table.GetState(CharacterId::Katy)->Name, "Katy");
}

}  // namespace
}  // namespace hearth
