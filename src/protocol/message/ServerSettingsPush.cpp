/*
 * Implements the record descriptions of ServerSettingsPush and VersionPush.
 */
#include "protocol/message/ServerSettingsPush.h"

#include "engine/record/ImplementRecord.h"

namespace hearth {

IMPLEMENT_RECORD(ServerSettingsPush)
IMPLEMENT_RECORD(VersionPush)

}  // namespace hearth
