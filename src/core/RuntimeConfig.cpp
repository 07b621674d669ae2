#include "core/RuntimeConfig.h"

#include "engine/content/Settings.h"
#include "engine/record/ImplementRecord.h"

namespace hearth {

HEARTHFOLD_SETTINGS(RuntimeConfig)

const RuntimeConfig& RuntimeConfig::Instance() {
    static const Shared<RuntimeConfig> settings = FindSettings<RuntimeConfig>();
    static const RuntimeConfig none;
    return settings ? *settings : none;
}

}  // namespace hearth
