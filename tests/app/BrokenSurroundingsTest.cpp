/*
 * Starts the built game as a separate process with something around it damaged, and checks how it
 * ends and what it says. The first test works through a table: each case gets a folder with its
 * own copy of the content, the damage is done there, and the exit code and printed text are
 * compared with the table. The other tests are about message boxes: a script stands in for zenity,
 * and what it writes to a file is compared with the Russian texts.
 */
#include <gtest/gtest.h>
#include <sys/wait.h>

#include <atomic>
#include <cstdlib>
#include <functional>
#include <thread>
#include <vector>

#include "../engine/system/TestFolder.h"
#include "engine/base/ContentFolder.h"
#include "engine/base/Files.h"
#include "engine/base/FolderLock.h"
#include "engine/base/Text.h"
#include "engine/system/Localization.h"

namespace hearth {
namespace {

namespace fs = std::filesystem;

// The real program, each time with one thing around it that is broken.
struct Case {
    // Only names the case in the trace of a failure.
    const char* broken;
    // Runs after the content is copied and before the game starts. The test makes no data folder,
    // so a case that needs something in it has to put it there.
    std::function<void(const fs::path& content, const fs::path& data)> breakIt;
    int exitCode;
    // A piece of what the game prints, on either stream; the rest of the output may change freely.
    const char* told;
    // Is appended straight after the path of the data folder, so it must begin with a space.
    const char* options = "";
};

// The lambda runs long after this function has returned. It keeps copies of the two pointers, not
// of the characters, so pass literals or something else that lives as long as the cases.
std::function<void(const fs::path&, const fs::path&)> Content(const char* file, const char* text) {
    return [=](const fs::path& content, const fs::path&) { ReplaceFile(content / file, text); };
}
std::function<void(const fs::path&, const fs::path&)> NoContent(const char* file) {
    return [=](const fs::path& content, const fs::path&) { fs::remove_all(content / file); };
}
std::function<void(const fs::path&, const fs::path&)> Data(const char* file) {
    return [=](const fs::path&, const fs::path& data) { ReplaceFile(data / file, "\x01rubbish\n"); };
}

// For a shell: the checkout may lie in "My games".
std::string Program() {
    // The link leads to the running test, and the game is looked for beside it, whatever the
    // working directory is.
    return '"' + (fs::read_symlink("/proc/self/exe").parent_path() / "hearthfold").string() + '"';
}

TEST(BrokenSurroundings, AreToldAndNeverACrash) {
    // Code 0 is for damage that the game can do without: it runs its time and ends well. Code 1 is
    // for damage that ends it.
    const std::vector<Case> cases{
        {"first layout", Content("layouts/hub/start.xml", "<Rect><"), 1, "content/layouts/hub/start.xml:1: "},
        {"interface", Content("layouts/hub/interface.xml", ""), 0, "Unable to load asset bundle"},
        {"picture", Content("sprites/ui/logo.svg", "<svg"), 0, "logo.svg is broken"},
        {"texts", NoContent("texts"), 0, "languages.txt: cannot be read"},
        {"effect", Content("layouts/effects/merge_objects.xml", "?"), 0, "merge_objects.xml:1: "},
        {"animator", NoContent("animators/bubble.xml"), 0, "\"bubble\" is not the name of a file"},
        {"settings", NoContent("settings/UserSettings.xml"), 0, "there is no content/settings/UserSettings.xml"},
        {"server's table", Content("server/configs/items.json", "[{\n"), 1,
         "items.json, line 1: ConfigsPush: malformed JSON"},
        {"award in a table",
         Content("server/configs/fortuneWheelsConfig.json",
                 R"([{"type": "main", "sector": 1, "reward": "STARS:4OO"}])"),
         1, "fortuneWheelsConfig.json, line 1: fortuneWheelsConfig[0].reward: no count in"},
        {"no server's table", NoContent("server/rules/newPlayer.json"), 1,
         "newPlayer.json, line 1: it is missing; a table"},
        {"device's id", Data("device-id"), 0, "device-id is broken"},
        {"preferences", Data("preferences.json"), 0, "the preferences can't be read"},
        {"saved profile", Data("ostrel-db/profile.db"), 0, "Error loading table profile.db"},
        {"server's player", Data("server/players/1001.json"), 1, "progress is damaged, and nothing was changed"},
        {"files that nobody can read",
         [](auto&, auto& data) {
             // A folder stands where a file is expected, so the name exists but can't be read.
             // Unlike file permissions, this stops root too.
             for (const char* const file : {"device-id", "ostrel-db/journal", "server/key", "server/port"})
                 fs::create_directories(data / file);
         },
         0, "it is laid aside"},
        {"no folder to save in", [](auto&, auto& data) { ReplaceFile(data, "a file"); }, 1, "can't make"},
        {"a second game",
         [](auto&, auto& data) {
             // Static, so that the lock is still held after the lambda returns, when the game is
             // started.
             static std::optional<FolderLock> first;
             first.emplace(data);
         },
         1, "already running", " --server http://127.0.0.1:1"},
        {"no server", [](auto&, auto&) {}, 0, "NET_CONNECT_ERROR", " --server http://127.0.0.1:1"},
    };
    const TestFolder folder;
    std::atomic<std::size_t> next = 0;
    const auto playSome = [&] {
        // Each thread draws the next index in one atomic step, so no case runs twice. An index
        // past the end lets the thread finish.
        for (std::size_t i; (i = next++) < cases.size();) {
            SCOPED_TRACE(cases[i].broken);
            const fs::path place = folder.path / std::to_string(i), said = place / "said";
            fs::create_directories(place);
            fs::copy(ContentFolder(), place / "content", fs::copy_options::recursive);
            cases[i].breakIt(place / "content", place / "data");
            const std::string command = "HEARTHFOLD_CONTENT=" + (place / "content").string() + " " + Program() +
                                        " --headless --for 3 --data " + (place / "data").string() + cases[i].options +
                                        " >" + said.string() + " 2>&1";
            // This is a wait status, not an exit code: on Linux code 1 comes as 256. A crash shows
            // as a signal or as a shell code above 128, so it can't pass for 0 or 1.
            const int status = std::system(command.c_str());
            const std::string text = ReadFile(said).value_or("");
            EXPECT_TRUE(WIFEXITED(status) && WEXITSTATUS(status) == cases[i].exitCode) << status << "\n" << text;
            EXPECT_NE(text.find(cases[i].told), text.npos) << text;
        }
    };
    // Declared last, hence destroyed first: the threads are joined while the cases, the folder and
    // the counter they use still exist.
    std::vector<std::jthread> players;
    for (int i = 0; i < 4; ++i) players.emplace_back(playSome);
}

// What the game says before its window is there, to a player who speaks Russian. The window is in memory alone; for
// Wayland SDL leaves its boxes to the program zenity, asking its version first, and here that writes them down.
struct Boxes : TestFolder {
    Boxes() {
        ReplaceFile(path / "preferences.json", R"({"Language": "Russian"})");
        ReplaceFile(path / "zenity",
                    "#!/bin/sh\n[ $1 = --version ] && echo 4.0 || echo \"$LC_ALL $@\" >" + said.string());
        fs::permissions(path / "zenity", fs::perms::owner_all);
        texts.Load(ContentFolder() / "texts");
    }

    // Removing the old file first makes an empty answer mean that this run showed no box. The
    // folder with the script leads in PATH, so it is found before a real zenity. Every run here is
    // expected to fail.
    std::string Of(const std::string& options = "", const fs::path& content = ContentFolder()) const {
        fs::remove(said);
        const std::string command = "PATH=" + path.string() + ":$PATH HEARTHFOLD_CONTENT=\"" + content.string() +
                                    "\" LC_ALL=xx_XX.UTF-8 SDL_VIDEODRIVER=offscreen,wayland " +
                                    "env -u DISPLAY -u WAYLAND_DISPLAY " + Program() + " --data " + path.string() +
                                    options + " 2>/dev/null";
        EXPECT_NE(std::system(command.c_str()), 0);
        return ReadFile(said).value_or("");
    }
    std::string Words(const char* term) const { return texts.Translate(term, {}, true, "Russian"); }

    const fs::path said = path / "said";
    Localization texts;
};

// Two double clicks.
TEST(BrokenSurroundings, ASecondGameLeadsThePlayerToTheFirstOne) {
    const Boxes boxes;
    // Held by the test's own process through all three runs below.
    const FolderLock first(boxes.path);
    const std::string shown = boxes.Of();
    EXPECT_NE(shown.find(boxes.Words("AlreadyRunning")), std::string::npos);
    EXPECT_TRUE(shown.starts_with("C.UTF-8 ")) << "it would be empty in a language that isn't installed";
    EXPECT_EQ(boxes.Of(" --for 1"), "") << "nobody may be there to close it";
    EXPECT_EQ(boxes.Of(" --script /dev/null"), "");
}

TEST(BrokenSurroundings, AreExplainedToThePlayer) {
    const Boxes boxes;
    const fs::path content = boxes.path / "content", server = boxes.path / "server";
    fs::copy(ContentFolder(), content, fs::copy_options::recursive);
    const auto expect = [&](const std::string& words, const std::string& details) {
        // Line breaks become spaces, so details are found even where the box breaks them between
        // two words. Of the expected words only the first line is looked for.
        const std::string shown = boxes.Of("", content), line = Replace(shown, "\n", " ");
        EXPECT_NE(line.find(words.substr(0, words.find('\n'))), line.npos) << shown;
        EXPECT_NE(line.find(details), line.npos) << shown;
        // The size is in bytes, and a Cyrillic letter takes two in UTF-8: 300 bytes are about 150
        // letters.
        for (const std::string_view each : Split(shown, '\n'))
            EXPECT_LT(each.size(), 300u) << "wider than the display: " << each;
    };
    for (const char* const save : {"1001.json", "1001.json.before"}) ReplaceFile(server / "players" / save, "rubbish");
    expect(boxes.Words("SaveUnreadable"), "1001.json.before");
    // The folder has to go before a plain file can take its name.
    fs::remove_all(server);
    ReplaceFile(server, "a file");
    expect(boxes.Words("FilesOutOfReach"), "Not a directory");
    fs::remove(server);
    ReplaceFile(content / "server/configs/items.json", "[{\n");
    expect(boxes.Words("FilesDamaged"), "items.json");
    // The table stays broken, so the game still fails, but now has no texts to explain it with.
    // Empty words match anything, which leaves the details as the check. This comes last because
    // the texts aren't put back.
    fs::remove_all(content / "texts");
    expect("", "items.json");
}

}  // namespace
}  // namespace hearth
