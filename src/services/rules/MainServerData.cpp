#include "services/rules/MainServerData.h"

#include "engine/content/Settings.h"
#include "engine/record/ImplementRecord.h"

namespace hearth {

HEARTHFOLD_SETTINGS(MainServerData)

Maybe<MainServer> MainServerData::LoadedMainServer() {
    static const Shared<MainServerData> settings = FindSettings<MainServerData>();
    return settings ? settings->Choose() : Maybe<MainServer>();
}

Maybe<MainServer> MainServerData::Choose() const {
    if (!url.empty()) return MainServer{name, url, statsUrl, isProduction};
    if (productionHost.empty()) return {};
    return MainServer{"Production-Android", productionHost + "/hf/android/main/2.0.44/",
                      productionHost + "/hf/android/stats/2.0.44/", true};
}

}  // namespace hearth
