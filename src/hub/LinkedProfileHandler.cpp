/*
 * Links the player's profile to a platform account, and moves to another profile if the account
 * already has one. Sign-in yields credentials, the server says which profile belongs to them, and
 * Link is sent either for the present profile or, after the player agrees, for the other one.
 * OnLinked then saves the credentials and, for another profile, wipes the local data, syncs anew
 * and asks for a restart. Throughout, credentials_ holds the account being linked.
 */
#include "hub/LinkedProfileHandler.h"

#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "core/LocalizedText.h"
#include "core/Wait.h"
#include "core/logging/MobileLogger.h"
#include "data/model/PlayerProfile.h"
#include "data/store/PlayerProfileRepository.h"
#include "data/sync/AskServer.h"
#include "data/sync/ProgressSyncService.h"
#include "data/sync/Session.h"
#include "economy/rules/PaymentController.h"
#include "engine/base/Text.h"
#include "engine/system/Preferences.h"
#include "net/NetworkMonitor.h"
#include "notices/LoadingOverlay.h"
#include "notices/MessageBoxService.h"
#include "protocol/message/AccountMessages.h"
#include "protocol/message/SyncMessages.h"
#include "protocol/record/AccountRecords.h"
#include "protocol/record/ProfileRecords.h"
#include "quests/rules/QuestManager.h"
#include "services/rules/analytics/SessionCounter.h"
#include "story/dialog/rules/DialogPresenter.h"
#include "story/screenplay/ScreenplayManager.h"
#include "ui/settings/ProgressWipeService.h"

namespace hearth {

namespace {

constexpr double LongestWay = 10;  // to the other house, in seconds

}  // namespace

void LinkedProfileHandler::OfferAccountLink() {
    PlatformServices& platform = GameRegister::Get<PlatformServices>();
    // The offer needs the feature switched on, no link yet, a reachable server, enough sessions
    // and a high enough level; failing one of them, it ends without a word.
    if (!GameSettings::BindDeviceActive || platform.IsLinked() ||
        !GameRegister::Get<NetworkMonitor>().IsServerReachable() ||
        GameRegister::Get<SessionCounter>().Count() < GameSettings::BindDeviceSessionCount ||
        profile_.Level() < GameSettings::BindDeviceMinLevel)
        return;
    platform.SignIn([this](const PlatformCredentials& credentials) { ChangeCredentials(credentials); });
}

void LinkedProfileHandler::ChangeCredentials(PlatformCredentials credentials) {
    // Kept in memory for the two requests; they are saved only when the server has confirmed the
    // link.
    credentials_ = std::move(credentials);
    // Neither account nor key: both together open it.
    MobileLogger::Warning(Format("Should change current credentials to platform {0}", credentials_.platformId));
    const auto request = MakeShared<PlatformAccountRequest>();
    request->platformId = credentials_.platformId;
    request->platformUserId = credentials_.accountId;
    request->platformToken = credentials_.authKey;
    request->quiet = true;
    client_.Send<PlatformAccountResponse>(request, {this, &LinkedProfileHandler::OnAccountAnswer});
}

void LinkedProfileHandler::OnAccountAnswer(const PlatformAccountResponse& response) {
    if (!response.IsOk()) return;
    const Shared<ProfileStructure>& existing = response.profileStructure;
    // The answer to an earlier link may have been lost.
    if (!existing || existing->id == profile_.Id()) return Link(profile_.Id(), nullptr);
    OfferOtherHouse(existing->id, existing->level);
}

// What is being paid for belongs to this house.
void LinkedProfileHandler::OfferOtherHouse(int profileId, int level) {
    // Purchases not yet sent, or a held loading overlay, both count as paying.
    const auto isPaying = [] {
        return GameRegister::Get<PaymentController>().HasUnsent() || GameRegister::Get<LoadingOverlay>().IsHeld();
    };
    const auto onChoice = [=, this](bool goesThere) {
        if (!goesThere) return;
        // Asked again because a payment may have begun while the message was open. The offer then
        // starts over and waits for it to end.
        if (isPaying()) return OfferOtherHouse(profileId, level);
        // If no answer comes, the player gets the same choice again instead of being left without
        // a result.
        Link(profileId, [=, this](ServerResultCode) { OfferOtherHouse(profileId, level); });
    };
    Wait::While(isPaying, [=] {
        GameRegister::Get<MessageBoxService>().Show(
            {.title = LocalizedText::Localize("AccountAlreadyExists"),
             .text = LocalizedText::Localize("AccountAlreadyExistsDescription", std::to_string(level)),
             .onResult = onChoice,
             .okText = LocalizedText::Localize("GoToOtherHouse"),
             .cancelText = LocalizedText::Localize("StayInThisHouse"),
             .doNotCloseByBackground = true});
    });
}

// Serves both cases: the present profile passes no error handler, the other one passes the renewed
// offer.
void LinkedProfileHandler::Link(int profileId, ServerCommandChannel::ErrorHandler onNoAnswer) {
    const auto request = MakeShared<LinkProfileRequest>();
    request->linkProfileId = profileId;
    request->platformId = credentials_.platformId;
    request->platformUserId = credentials_.accountId;
    request->platformToken = credentials_.authKey;
    request->quiet = true;
    // What was played until now belongs to this house, too.
    AskServer<LinkProfileResponse>(
        request, [=, this](const LinkProfileResponse& response) { OnLinked(profileId, response); },
        std::move(onNoAnswer));
}

void LinkedProfileHandler::OnLinked(int profileId, const LinkProfileResponse& response) {
    if (!response.IsOk()) return;
    // First of all, so that whatever is sent from here on, also after a crash, speaks for the right profile.
    GameRegister::Get<PlatformServices>().SaveCredentials(credentials_);
    Preferences::Get().SetText("auth.user.token", response.token);
    // Comes after the new token is stored, so that the headers are built anew with it in place.
    client_.InitHeaders();
    // The profile stays the same, so the local data is still right and only the account's id is
    // noted.
    if (profileId == profile_.Id()) {
        profile_.platformUserId = credentials_.accountId;
        return;
    }
    // Holds the overlay over the whole change, so the player can't act on a half-replaced profile;
    // AskToRestart lets go of it.
    waiting_ = GameRegister::Get<LoadingOverlay>().Hold();
    GameRegister::Get<QuestManager>().InvalidateAll(false, false);
    // The old profile's data must be gone before the sync is asked for, or it could mix with what
    // the server sends.
    GameRegister::Get<PlayerProfileRepository>().Wipe();
    GameRegister::Get<ProgressSyncService>().Resync({this, &LinkedProfileHandler::HandleLinkedProfileChange});
    // When the connection is lost just now, the next start brings that house as well.
    Wait::ForSeconds(LongestWay, {this, &LinkedProfileHandler::AskToRestart});
}

void LinkedProfileHandler::HandleLinkedProfileChange(const InitialSyncResponse& response) {
    Session& session = GameRegister::Get<Session>();
    session.OnProfileUpdated(true, true);
    // The log-in part may be absent from the answer; the profile update above is announced either
    // way.
    if (response.enterAccount) session.OnLoginResponse(*response.enterAccount);
    MobileLogger::Warning("HandleLinkedProfileChange, perform full reSync SUCCESS");
    // A dialog or scene still running belongs to the profile just left, so both end before the
    // restart message.
    GameRegister::Get<DialogPresenter>().Close();
    GameRegister::Get<ScreenplayManager>().StopCurrent();
    AskToRestart();
}

// This log-in has brought letters and presents, and nobody has seen them: the device forgets it, so that the next start
// brings them again.
void LinkedProfileHandler::AskToRestart() {
    // Reached when the sync is done or when the ten seconds are over. The overlay is released
    // first, so that it doesn't lie over the message.
    waiting_ = nullptr;
    GameRegister::Get<ProgressWipeService>().AskToRestart("LinkRestartApplicationMessage");
}

}  // namespace hearth
