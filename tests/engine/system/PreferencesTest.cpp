/*
 * Saves preferences into a temporary data folder and reads them back through a fresh engine or a
 * fresh Preferences object, which stands for a restart. Between the two the tests do what can go
 * wrong: odd bytes, a process killed while it saves, a file size limit and a file cut in half. The
 * folder is declared before the engine, so it outlives it.
 */
#include "engine/system/Preferences.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>

#include "TestFolder.h"
#include "tests/engine/frame/TestEngine.h"

namespace hearth {
namespace {

TEST(Preferences, KeepKindsAndOddTextsThroughARestart) {
    const TestFolder folder;
    const std::string odd = "Zoë \"\\\n\t\xff \xF0\x9F\x94\xA5";
    {
        const TestEngine run;
        Preferences& preferences = Preferences::Get();
        preferences.SetText("nick name", odd);
        // The smallest int is written as a difference because 2147483648 doesn't fit an int before
        // the minus is applied.
        preferences.SetInt("level", -2147483647 - 1);
        preferences.SetFloat("place", 0.1f);
        preferences.SetFloat("whole", 3);
        preferences.SetInt("gone", 1);
        EXPECT_TRUE(preferences.Save());
        // The key is already in the saved file, so the second Save has to take it out again.
        preferences.Delete("gone");
        EXPECT_TRUE(preferences.Save());
    }
    const TestEngine run;
    const Preferences& preferences = Preferences::Get();
    EXPECT_EQ(preferences.Text("nick name"), odd);
    EXPECT_EQ(preferences.Int("level"), -2147483647 - 1);
    EXPECT_EQ(preferences.Float("place"), 0.1f);
    EXPECT_EQ(preferences.Float("whole"), 3);
    EXPECT_FALSE(preferences.Has("gone"));
    EXPECT_EQ(preferences.Int("whole", 7), 7) << "a value of another kind reads as the default";

    struct stat facts{};
    ASSERT_EQ(stat((folder.path / "preferences.json").c_str(), &facts), 0);
    EXPECT_EQ(facts.st_mode & 0777, 0600u) << "it holds tokens";
}

// Both values of each round are saved together, so whatever the moment of death, they must be found together.
TEST(Preferences, SurviveBeingKilledInMidSave) {
    const TestFolder folder;
    int last = 0;
    for (int round = 1; round <= 15; ++round) {
        int ready[2];
        ASSERT_EQ(pipe(ready), 0);
        // No engine is alive in the parent here, as the one of the round before ended with its
        // loop body. The child goes on counting from its copy of last.
        const pid_t child = fork();
        if (child == 0) {
            const TestEngine run;
            Preferences& preferences = Preferences::Get();
            for (int i = last + 1;; ++i) {
                preferences.SetInt("a", i);
                // The length swings between 0 and 30000 letters, so that saves take differently
                // long. For i = 8 it is 5000 times x and then "8".
                preferences.SetText("z", std::string(static_cast<std::size_t>(i % 7) * 5000, 'x') + std::to_string(i));
                preferences.Save();
                // _exit runs no destructors, so the child can't remove the folder that the parent
                // still uses.
                if (write(ready[1], "!", 1) != 1) _exit(1);
            }
        }
        char byte;
        // Waits for one finished save, which is why found must be greater than last. The sleep
        // then grows from 0.3 to 4.5 ms, so that the kill hits different moments.
        ASSERT_EQ(read(ready[0], &byte, 1), 1);
        usleep(static_cast<useconds_t>(round) * 300);
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        close(ready[0]);
        close(ready[1]);

        const TestEngine run;
        const Preferences& preferences = Preferences::Get();
        const int found = preferences.Int("a");
        EXPECT_GT(found, last);
        const std::string text = preferences.Text("z");
        // Without any x, find_last_of gives npos, and npos + 1 is 0, so the whole text is
        // compared.
        EXPECT_EQ(text.substr(text.find_last_of('x') + 1), std::to_string(found));
        last = found;
    }
}

TEST(Preferences, AFullDiskLeavesTheOldOnesAndSaysSo) {
    const TestFolder folder;
    const TestEngine run;
    Preferences& preferences = Preferences::Get();
    preferences.SetText("token", "old");
    ASSERT_TRUE(preferences.Save());

    preferences.SetText("token", std::string(100000, 'n'));
    // Ignored, the signal no longer ends the process, and a write beyond the limit fails with an
    // error instead.
    signal(SIGXFSZ, SIG_IGN);
    rlimit before{};
    getrlimit(RLIMIT_FSIZE, &before);
    rlimit small = before;
    // Lowering the soft limit alone allows it to be raised again afterwards. 50000 bytes can't
    // hold the text of 100000.
    small.rlim_cur = 50000;
    setrlimit(RLIMIT_FSIZE, &small);
    const bool isSaved = preferences.Save();
    setrlimit(RLIMIT_FSIZE, &before);

    EXPECT_FALSE(isSaved);
    // A new object reads what is on the disk, not what the first one has in memory.
    EXPECT_EQ(Preferences().Text("token"), "old");
    EXPECT_TRUE(preferences.Save()) << "what failed is not forgotten";
    EXPECT_EQ(Preferences().Text("token").size(), 100000u);
}

TEST(Preferences, AnUnreadableFileIsLaidAside) {
    const TestFolder folder;
    const TestEngine run;
    std::ofstream(folder.path / "preferences.json") << "{\"token\":\"half";
    Preferences preferences;
    EXPECT_FALSE(preferences.Has("token"));
    preferences.SetInt("new", 1);
    EXPECT_TRUE(preferences.Save());
    EXPECT_EQ(ReadFile(folder.path / "preferences.json.broken"), "{\"token\":\"half");
}

}  // namespace
}  // namespace hearth
