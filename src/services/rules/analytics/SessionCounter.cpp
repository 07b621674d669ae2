/*
 * Keeps the number of sessions in the preferences, so that it outlasts the run, and reports it
 * during the first days. Increment() has to come before ReportSession() if the present session is
 * to be counted.
 */
#include "services/rules/analytics/SessionCounter.h"

#include "core/GameRegister.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/system/Preferences.h"
#include "services/rules/analytics/MarketingAnalytics.h"
#include "services/rules/analytics/RegistrationDayCounter.h"

namespace hearth {

namespace {

constexpr const char* CountKey = "SessionCountPrefs";

}  // namespace

void SessionCounter::Increment() {
    Preferences::Get().SetInt(CountKey, Count() + 1);
    Preferences::Get().Save();
}

int SessionCounter::Count() const {
    return Preferences::Get().Int(CountKey);
}

void SessionCounter::ReportSession() const {
    const int day = GameRegister::Get<RegistrationDayCounter>().Day();
    LogMessage(Format("=000= dayFromReg: {0}", day));
    // Days 0 to 6 make the seven days; from day 7 on nothing is sent.
    if (day <= 6) MarketingAnalytics::SendSessionCountMoreEvent(Count());
}

}  // namespace hearth
