/*
 * Counts the seconds that a season or a discount has left by the server's clock, never below zero.
 */
#include "economy/rules/promotions/LimitedOffers.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "data/model/PlayerProfile.h"
#include "data/model/ServerClock.h"
#include "data/platform/UserSettings.h"

namespace hearth {

namespace {

std::int64_t Until(std::int64_t time) {
    return std::max<std::int64_t>(0, time - GameRegister::Get<ServerClock>().Now());
}

}  // namespace

std::int64_t HalloweenEventService::GetRemaining() const {
    return Until(UserSettings::Get().seasonEnd);
}

bool HalloweenEventService::IsRunning() const {
    // The base's check is named in full, since a plain IsRunning() would call this override again
    // without end.
    return GameSettings::IsHalloweenPopupEnabled && LimitedOffer::IsRunning() &&
           GameRegister::Get<PlayerProfile>().Level() >= GameSettings::GeneratorBoostDailyRequiredLevel;
}

std::int64_t DiscountOfferService::GetRemaining() const {
    // An expired offer stays stored, but with 0 left it no longer runs.
    return offer_ ? Until(offer_->expireTime) : 0;
}

}  // namespace hearth
