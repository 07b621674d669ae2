/*
 * Reads the buff stored in the profile and hands it out only while server time is below `expired`;
 * at equality it is over.
 */
#include "economy/rules/BuffService.h"

#include "core/GameRegister.h"
#include "data/model/PlayerProfile.h"
#include "data/model/ServerClock.h"

namespace hearth {

Maybe<BuffStateStructure> BuffService::GetActiveBuff(BuffKind kind) const {
    const Maybe<BuffStateStructure> buff = GameRegister::Get<PlayerProfile>().FindBuffState(kind);
    if (buff && GameRegister::Get<ServerClock>().Now() < buff->expired) return buff;
    return {};
}

}  // namespace hearth
