/*
 * Receives the day count that the server pushes, reports it as a retention event and stores it in
 * the preferences. Init() has to run before the push arrives. Until a push has been handled, Day()
 * gives what was stored earlier, possibly in a former run.
 */
#include "services/rules/analytics/RegistrationDayCounter.h"

#include "core/GameRegister.h"
#include "core/Wait.h"
#include "data/model/PlayerProfile.h"
#include "data/sync/GameServerClient.h"
#include "engine/system/Preferences.h"
#include "protocol/message/SyncMessages.h"
#include "services/rules/analytics/MarketingAnalytics.h"

namespace hearth {

namespace {

constexpr const char* DayKey = "DayFromRegPrefs";

}  // namespace

void RegistrationDayCounter::Init() {
    GameRegister::Get<GameServerClient>().Subscribe<DayFromRegistrationPush>(
        {this, &RegistrationDayCounter::OnDayFromRegistration});
}

int RegistrationDayCounter::Day() const {
    return Preferences::Get().Int(DayKey);
}

void RegistrationDayCounter::OnDayFromRegistration(const DayFromRegistrationPush& push) {
    // The event belongs to a player, who may come later in the same answer.
    Wait::While([] { return GameRegister::Get<PlayerProfile>().Id() == 0; },
                [day = push.dayFromReg] {
                    MarketingAnalytics::SendDayRetentionEvent(day);
                    Preferences::Get().SetInt(DayKey, day);
                    Preferences::Get().Save();
                });
}

}  // namespace hearth
