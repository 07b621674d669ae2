/*
 * Reads the keys once, on first use; when the loading gives null, callers get one default-made
 * object instead.
 */
#include "services/ServiceKeys.h"

#include "engine/content/Settings.h"
#include "engine/record/ImplementRecord.h"

namespace hearth {

HEARTHFOLD_SETTINGS(ServiceKeys)

const ServiceKeys& ServiceKeys::Get() {
    static const Shared<ServiceKeys> keys = LoadSettings<ServiceKeys>();
    static const ServiceKeys none;
    return keys ? *keys : none;
}

}  // namespace hearth
