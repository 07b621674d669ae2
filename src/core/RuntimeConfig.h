#pragma once

#include <cstdint>
#include <string>

#include "engine/record/Record.h"

namespace hearth {

// Which build this is. tools/stamp-build writes it into content/settings/RuntimeConfig.xml of a copy that is given
// away; a build on a developer's machine has none and is no test build.
struct RuntimeConfig {
    std::string version = "0";
    std::string commitHash;
    std::int64_t commitDate = 0;  // milliseconds since 1970
    std::string branch;
    bool isTestBuild = false;

    static const RuntimeConfig& Instance();

    static const std::string& Version() { return Instance().version; }
    static const std::string& CommitHash() { return Instance().commitHash; }
    static std::int64_t CommitDate() { return Instance().commitDate; }
    static const std::string& Branch() { return Instance().branch; }
    static bool IsTestBuild();
};
BOOST_DESCRIBE_STRUCT(RuntimeConfig, (), (version, commitHash, commitDate, branch, isTestBuild))

}  // namespace hearth
