/*
 * Runs the real play command as a player would, in a throwaway folder with a tiny ninja project in
 * it, and compares what the started program says. Each round builds once, changes the source,
 * locks one file that the build has to write, and expects the old program to start until the lock
 * is gone.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdlib>

#include "engine/base/Text.h"
#include "tests/engine/system/TestFolder.h"

namespace hearth {
namespace {

namespace fs = std::filesystem;

// A game of one source, which is a program already, with a mark and a sound that its build makes of it.
struct SmallProject {
    SmallProject() {
        for (const char* const part : {"tools", "build/release", "build/sounds"}) fs::create_directories(place / part);
        fs::copy(fs::read_symlink("/proc/self/exe").parent_path() / "../../play", place);
        WriteProgram("tools/configure", "exit 0");
        WriteProgram("source", "echo first");
        ReplaceFile(place / "build/release/build.ninja", R"(
rule copy
  command = cat ../../source >$out && chmod +x $out
build hearthfold: copy ../../source | checked
build checked: copy ../../source
build ../sounds/Tap.wav: copy ../../source
build sounds: phony ../sounds/Tap.wav
)");
    }

    void WriteProgram(const std::string& file, const std::string& line) const {
        ReplaceFile(place / file, "#!/bin/sh\n" + line + "\n");
        fs::permissions(place / file, fs::perms{0755});
    }
    // Root may write everything, so somebody else plays; from a folder where they may be.
    std::string Play() const {
        // File permissions do not hold root back, so a locked file would be written all the same.
        // The chown comes first and again at each call, since what the test has written in between
        // may belong to root.
        const char* const asNobody = "chown -R nobody . && setpriv --reuid=nobody --clear-groups";
        const std::string command =
            Format("cd {0} && {1} game/play >said", folder.path.string(), geteuid() == 0 ? asNobody : "");
        return std::system(command.c_str()) == 0 ? *ReadFile(folder.path / "said") : "no game";
    }

    TestFolder folder;
    // Made from folder, so it has to stay declared after it.
    fs::path place = folder.path / "game";
};

TEST(Play, StartsTheGameWhereRootHasBuiltSomeOfIt) {
    for (const char* const file : {"release/.ninja_log", "release/checked", "sounds/Tap.wav"}) {
        const SmallProject project;
        EXPECT_EQ(project.Play(), "first\n");
        project.WriteProgram("source", "echo second");
        const fs::path locked = project.place / "build" / file;
        // Mode 0444 stops even the owner from writing.
        fs::permissions(locked, fs::perms{0444});
        EXPECT_EQ(project.Play(), "first\n") << file;
        fs::permissions(locked, fs::perms{0755});
        EXPECT_EQ(project.Play(), "second\n") << "what can be built is built";
    }
}

}  // namespace
}  // namespace hearth
