/*
 * Expands the record code for ConfigsPush, apart from its header.
 */
#include "protocol/message/ConfigsPush.h"

#include "engine/record/ImplementRecord.h"

namespace hearth {

IMPLEMENT_RECORD(ConfigsPush)

}  // namespace hearth
