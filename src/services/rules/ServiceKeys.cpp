/*
 * Loads the service keys on the first call and gives later callers that same object.
 */
#include "services/rules/ServiceKeys.h"

#include "engine/content/Settings.h"
#include "engine/record/ImplementRecord.h"

namespace hearth {

HEARTHFOLD_SETTINGS(ServiceKeys)

const ServiceKeys& ServiceKeys::Get() {
    static const ServiceKeys keys = LoadSettings<ServiceKeys>();
    return keys;
}

}  // namespace hearth
