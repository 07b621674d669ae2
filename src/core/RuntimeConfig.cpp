/*
 * Reads the stamp of the build from the settings, once, and answers with default values when there
 * is none.
 */
#include "core/RuntimeConfig.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/content/Settings.h"
#include "engine/record/ImplementRecord.h"
#include "engine/record/LogText.h"

namespace hearth {

HEARTHFOLD_SETTINGS(RuntimeConfig)

namespace {

const Shared<RuntimeConfig>& Stamp() {
    static const Shared<RuntimeConfig> stamp = FindSettings<RuntimeConfig>();
    return stamp;
}

}  // namespace

const RuntimeConfig& RuntimeConfig::Instance() {
    // Stands in for a missing stamp, so callers get a valid reference in either case: version "0"
    // and no test build.
    static const RuntimeConfig none;
    return Stamp() ? *Stamp() : none;
}

bool RuntimeConfig::IsTestBuild() {
    // Without a stamp both values are logged as empty, which tells that case from a stamp that
    // says false.
    LogMessage(Format(";%::??* IsTestBuild, asset: {0}, asset.isTestBuild: {1}", Stamp() ? LogText(*Stamp()) : "",
                      Stamp() ? Format("{0}", Stamp()->isTestBuild) : ""));
    return Instance().isTestBuild;
}

}  // namespace hearth
