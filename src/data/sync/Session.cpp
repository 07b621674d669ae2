/*
 * Writes what the server sends into the shared profile and clock, and only then raises the events,
 * so that listeners find the new values in place. OnProfileUpdated alone marks the profile as
 * ready, and nothing here takes that back.
 */
#include "data/sync/Session.h"

#include "core/GameRegister.h"
#include "data/model/PlayerProfile.h"
#include "data/model/ServerClock.h"
#include "data/store/SettingsTable.h"
#include "data/sync/HandshakeService.h"
#include "protocol/message/ServerSettingsPush.h"
#include "protocol/record/AccountRecords.h"

namespace hearth {

Session::Session() {
    GameRegister::Get<HandshakeService>().SettingsReceived.Add(this, &Session::OnServerSettings);
}

void Session::OnProfileUpdated(bool updateStars, bool updateCredits) {
    isProfileReady_ = true;
    ProfileUpdated.Raise(updateStars, updateCredits);
}

void Session::OnLoginResponse(const EnterAccountStructure& account) {
    PlayerProfile& profile = GameRegister::Get<PlayerProfile>();
    // An answer without a catalog leaves the earlier one in force.
    if (account.productsCatalog) profile.ApplyProductsCatalog(*account.productsCatalog);
    profile.platformUserId = account.platformUserId;
    profile.wipesRemaining = account.wipesRemaining;
    profile.country = account.country;
    LoggedIn.Raise(account);
}

void Session::OnServerSettings(const ServerSettingsPush& push) {
    GameRegister::Get<SettingsTable>().SaveFromSettings();
    GameRegister::Get<ServerClock>().SetServerTime(push.serverTime);
    // Raised directly, not through OnProfileUpdated, so listeners can hear this while
    // IsProfileReady() is still false.
    ProfileUpdated.Raise(true, true);
}

}  // namespace hearth
