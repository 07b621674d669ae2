#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/base/ContentFolder.h"
#include "tests/engine/system/TestFolder.h"

namespace hearth {
namespace {

namespace fs = std::filesystem;

// The first `from` in a file of content/ became `to`; `told` is what check-content says of it.
struct Slip {
    const char *file, *from, *to, *told;
};

std::string WhatIsToldOf(const std::vector<Slip>& slips) {
    const TestFolder folder;
    const fs::path content = folder.path / "content", said = folder.path / "said";
    fs::copy(ContentFolder(), content, fs::copy_options::recursive);
    for (const Slip& slip : slips) {
        std::string text = *ReadFile(content / slip.file);
        const std::size_t at = text.find(slip.from);
        EXPECT_NE(at, text.npos) << slip.file << " has no " << slip.from;
        if (at != text.npos) ReplaceFile(content / slip.file, text.replace(at, std::string(slip.from).size(), slip.to));
    }
    const fs::path program = fs::read_symlink("/proc/self/exe").parent_path() / "check_content";
    const std::string command = "HEARTHFOLD_CONTENT=" + content.string() + " " + program.string();
    EXPECT_NE(std::system((command + " 2>" + said.string()).c_str()), 0);
    return *ReadFile(said);
}

// All at once: each is told with its file and line, and none hides another.
TEST(CheckContent, NamesEachSlip) {
    const std::vector<Slip> slips = {
        {"server/configs/levels.json", R"("rewards")", R"("rewardz")",
         "levels.json:2: levels[0].rewardz: no table has such a field"},
        {"server/configs/fortuneWheelsConfig.json", R"("reward": ")", R"("reward": "STARS:1, )",
         "fortuneWheelsConfig.json:2: a sector can show one award or three, not 2"},
        {"server/rules/marathons.json", R"("forAd": true)", R"("paymentId": "hearthfold.marathon.step.1")",
         "marathons.json:8: another step is sold as hearthfold.marathon.step.1"},
        {"server/rules/events.json", R"("skinName": "fair")", R"("skinName": "fare")",
         "there is no picture sprites/ui/fare_banner.svg, did you mean \"fair_banner\"?"},
    };
    const std::string told = WhatIsToldOf(slips);
    for (const Slip& slip : slips) EXPECT_NE(told.find(slip.told), told.npos) << slip.to;
    if (HasFailure()) std::fputs(told.c_str(), stderr);
}

}  // namespace
}  // namespace hearth
