/*
 * Picks the game server and its statistics address: a url of its own wins over the production
 * host, and with neither there is none. The settings are read once, the platform at each call.
 */
#include "services/rules/MainServerData.h"

#include "engine/content/Settings.h"
#include "engine/record/ImplementRecord.h"

namespace hearth {

HEARTHFOLD_SETTINGS(MainServerData)

Maybe<MainServer> MainServerData::LoadedMainServer() {
    static const Shared<MainServerData> settings = FindSettings<MainServerData>();
    return settings ? settings->Choose(UserSettings::Get().platform) : Maybe<MainServer>();
}

Maybe<MainServer> MainServerData::Choose(PlatformKind platform) const {
    if (!url.empty()) {
        // What the game asks for stands below it.
        const std::string folder = url.ends_with('/') ? url : url + "/";
        // With the url "x/test" the folder is "x/test/" and the statistics go to "x/test/stats/";
        // a given statsUrl is taken unchanged.
        return MainServer{name, folder, statsUrl.empty() ? folder + "stats/" : statsUrl, isProduction};
    }
    if (productionHost.empty()) return {};
    const bool isIos = platform == PlatformKind::Ios;
    // The host must not end in a slash, as one is added here. Whatever is not iOS gets the Android
    // folder.
    const std::string place = productionHost + (isIos ? "/hf/ios/" : "/hf/android/");
    return MainServer{isIos ? "Production-iOS" : "Production-Android", place + "main/2.0.44/", place + "stats/2.0.44/",
                      true};
}

}  // namespace hearth
