#pragma once

#include <string>

#include "core/GameSettings.h"
#include "data/platform/UserSettings.h"
#include "engine/record/Maybe.h"
#include "engine/record/Record.h"

namespace hearth {

// Which game server a build is for: content/settings/MainServerData.xml. Without that file it is the one on the
// player's own machine.
struct MainServerData {
    std::string name, url;  // a server of its own, such as one for tests
    std::string statsUrl;   // of that one; none: "stats/" below it
    bool isProduction = false;
    std::string productionHost;  // else the one of all players there: "https://play.example.org"

    static Maybe<MainServer> LoadedMainServer();
    // The same for settings that come from elsewhere.
    Maybe<MainServer> Choose(PlatformKind platform) const;
};
BOOST_DESCRIBE_STRUCT(MainServerData, (), (name, url, statsUrl, isProduction, productionHost))

}  // namespace hearth
