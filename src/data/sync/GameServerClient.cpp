/*
 * Gives the command channel its game side: headers that say who plays, the consequences of a
 * failed exchange, and the answers to an outdated version or an UNAUTHORIZED response. Nothing
 * goes out until Init has filled the headers and set isReady_. A failure passes through
 * HandleFailure, which tells the handlers and then raises ExchangeCompleted itself, so that
 * OnExchangeCompleted hears of good and bad ends alike. The hold on the loading overlay is taken
 * in OnRequestLagged and given back there.
 */
#include "data/sync/GameServerClient.h"

#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "core/LocalizedText.h"
#include "core/Wait.h"
#include "core/logging/MobileLogger.h"
#include "data/platform/PlatformServices.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/base/TypeName.h"
#include "engine/record/Enum.h"
#include "engine/system/Device.h"
#include "engine/system/Preferences.h"
#include "net/NetworkMonitor.h"
#include "notices/LoadingOverlay.h"
#include "notices/MessageBoxService.h"
#include "notices/PopupMessage.h"
#include "protocol/message/ServerSettingsPush.h"

namespace hearth {

namespace {

// No request after one of these could end better.
bool IsFatal(ServerStatus status) {
    // On these HandleFailure empties the whole queue; after other failures the waiting commands
    // stay where they are.
    return status == ServerStatus::PROPHYLACTIC_WORK || status == ServerStatus::INCORRECT_KEY ||
           status == ServerStatus::BANNED || status == ServerStatus::UNAUTHORIZED_401;
}

// The address is taken by value because a coroutine outlives the call that started it, and a
// reference to the formatted text would dangle. Nobody reads the result, so a report that fails
// has no further effect.
Routine Ask(std::string url) {
    HttpRequest request({.url = std::move(url),
                         .connectTimeout = GameSettings::HttpConnectTimeout,
                         .timeout = GameSettings::HttpTimeout});
    co_await request.Send();
}

// Lets the makers count failures, where the server has said that they want to.
void ReportStatus(ServerStatus status) {
    // HandshakeService stores this address from the server's settings; while it is empty, nothing
    // is sent.
    if (GameSettings::ConnectionReportUrl.empty()) return;
    CoroutineManager::Start(Ask(Format("{0}/error?code={1}&version={2}&platform={3}&env={4}",
                                       GameSettings::ConnectionReportUrl, static_cast<int>(status),
                                       GameSettings::AppVersion(), GameRegister::Get<PlatformServices>().PlatformId(),
                                       GameSettings::MainServer.IsProduction ? "PROD" : "TEST")));
}

// There is no way past this box but a newer game.
void AskForUpdate() {
    // The box is shown again as soon as it is answered, since opening the store updates nothing by
    // itself. A player who comes back to the old game finds it waiting.
    const auto update = [] {
        Device::Get().OpenLink(GameRegister::Get<PlatformServices>().StoreUrl());
        AskForUpdate();
    };
    GameRegister::Get<MessageBoxService>().Show({.title = LocalizedText::Localize("NewVersionTitle"),
                                                 .text = LocalizedText::Localize("NewVersionIsAvailable"),
                                                 .onOk = update,
                                                 .okText = LocalizedText::Localize("Update"),
                                                 .mustBeAnswered = true});
}

}  // namespace

GameServerClient::GameServerClient() {
    // Another type ends the construction with an exception. The two delays are read once, here, so
    // a later change of the settings doesn't reach this object.
    if (GameSettings::ConnectionType != "http")
        throw ArgumentError("Invalid main connection type " + GameSettings::ConnectionType);
    FirstLagReportDelay = GameSettings::ChannelFirstDelay;
    LagReportInterval = GameSettings::ChannelSecondDelay;
}

void GameServerClient::Init() {
    // Stays on until SendAgainLater in InitialSyncBase turns it off, when repeated failures would
    // only say the same.
    LogFailures = true;
    ExchangeCompleted.Add(this, &GameServerClient::OnExchangeCompleted);
    RequestLagged.Add(this, &GameServerClient::OnRequestLagged);
    Subscribe<VersionPush>({this, &GameServerClient::OnVersionPush});
    Subscribe<NetMessage>({this, &GameServerClient::AuthErrorHandler});
    InitHeaders();
    // Comes last, because IsReady lets requests out from here on and they need the headers.
    isReady_ = true;
}

void GameServerClient::InitHeaders() {
    Device& device = Device::Get();
    AuthHeaderStore& headers = Headers();
    // Starts from an empty store, so that a token or account of the former player can't linger
    // when the new one has none.
    headers = {};
    headers.Set(AuthHeader::DEVICE_ID, device.UniqueId());
    headers.Set(AuthHeader::DEVICE_PLATFORM, std::to_string(GameRegister::Get<PlatformServices>().PlatformId()));
    headers.Set(AuthHeader::DEVICE_MODEL, device.Model());
    headers.Set(AuthHeader::DEVICE_OS, device.OperatingSystem());
    headers.Set(AuthHeader::VERSION, std::to_string(PackVersion(GameSettings::AppVersion())));
    if (const std::string token = Preferences::Get().Text(TokenPreferenceKey()); !token.empty())
        headers.Set(AuthHeader::USER_AUTH_TOKEN, token);
    SetSignInHeaders();
}

// Renews only what depends on the platform account and leaves the device headers alone, which is
// why AuthErrorHandler can call it by itself. It also writes the server and the account id to the
// preferences.
void GameServerClient::SetSignInHeaders() {
    const PlatformCredentials& credentials = GameRegister::Get<PlatformServices>().Credentials();
    const auto unlessEmpty = [](const std::string& text) { return text.empty() ? std::nullopt : std::optional(text); };
    Headers().Set(AuthHeader::PLATFORM_ID, std::to_string(credentials.platformId));
    Headers().Set(AuthHeader::PLATFORM_USER_ID, unlessEmpty(credentials.accountId));
    Headers().Set(AuthHeader::PLATFORM_AUTH_TOKEN, unlessEmpty(credentials.authKey));

    Preferences& preferences = Preferences::Get();
    preferences.SetText("auth.server", GameSettings::MainServerUrl());
    // The key is deleted for a player without an account, or the id of the one before would still
    // be found there.
    if (credentials.accountId.empty())
        preferences.Delete("auth.platform.userId");
    else
        preferences.SetText("auth.platform.userId", credentials.accountId);
    preferences.Save();
}

std::string GameServerClient::Url() const {
    return GameSettings::MainServerUrl();
}

const char* GameServerClient::TokenPreferenceKey() const {
    return "auth.user.token";
}

// Tells everybody concerned in a fixed order: the log, the failed command with its real error, the
// canceled ones, the listeners of ExchangeCompleted, and last the player.
void GameServerClient::HandleFailure(const PendingCommand& command, const Outcome& outcome) {
    const bool isVisible = !command.request->quiet;
    if (LogFailures || isVisible)
        MobileLogger::Error(
            Format("HTTP FAILED: error {0}, http error {1}, details {2}, elapsed {3} ms / {4} frames",
                   EnumName(outcome.error), EnumName(outcome.status), outcome.details, outcome.elapsed, outcome.frames),
            true);

    // The queue is taken before any handler runs. A handler may send something new, and that must
    // not be canceled along with the old commands.
    const std::deque<PendingCommand> canceled = IsFatal(outcome.status) ? TakePending() : std::deque<PendingCommand>();
    // An exchange can fail although its HTTP status is OK; such a failure is not reported.
    if (outcome.status != ServerStatus::OK) ReportStatus(outcome.status);

    // Each handler runs in a Guard of its own, so that one that throws doesn't keep the others
    // from hearing of their failure.
    const auto tell = [](const ErrorHandler& handler, ServerResultCode code) {
        Guard([&] { handler(code); }, [] { return "a request that failed"; });
    };
    tell(command.onNetworkError, outcome.error);
    for (const PendingCommand& each : canceled) tell(each.onNetworkError, ServerResultCode::NET_CANCELED);
    ExchangeCompleted.Raise(*command.request, outcome.status, outcome.elapsed, outcome.frames);
    // Whoever heard of it and now shows the waiting has told the player why.
    if (isVisible && AutoLoadingOverlay)
        GameRegister::Get<PopupMessage>().Show(LocalizedText::Localize("NetworkError"), PopupTextColors::Red);
}

void GameServerClient::OnExchangeCompleted(const GameRequest& request, ServerStatus status, int elapsed, int) {
    const bool isOk = status == ServerStatus::OK;
    // The failure of a request that may be lost says nothing about the connection, but its success
    // does.
    if (isOk || !request.mayBeLost)
        GameRegister::Get<NetworkMonitor>().SetResult(isOk, elapsed, EnumName(status), PingSource::External);
    // Gives the overlay back, whether the exchange ended well or not.
    waiting_ = nullptr;
    if (isOk && Device::Get().IsDebugBuild()) LogMessage(TypeName(typeid(request)) + " HTTP SUCCESS");
}

void GameServerClient::OnRequestLagged(const GameRequest& request, int lag, int frames) {
    LogWarning(Format("{0} HTTP LAG {1} ms / {2} frames", TypeName(typeid(request)), lag, frames));
    LoadingOverlay& overlay = GameRegister::Get<LoadingOverlay>();
    // A quiet request is only logged. When the overlay is up already, be it from an earlier report
    // of the same wait, no second hold is taken.
    if (request.quiet || !AutoLoadingOverlay || overlay.IsShown()) return;
    waiting_ = overlay.Hold();
    overlay.Show();
}

// Subscribed to NetMessage, so it must pick out the refused responses itself. It drops the token
// header and returns to the remembered platform credentials, with which the next request signs in.
// The credentials have to be loaded before SetSignInHeaders, which reads them.
void GameServerClient::AuthErrorHandler(const NetMessage& message) {
    const auto* const response = dynamic_cast<const GameResponse*>(&message);
    if (!response || response->ResultCode() != ServerResultCode::UNAUTHORIZED) return;
    MobileLogger::Warning("AuthErrorHandler: UNAUTHORIZED error in " + TypeName(typeid(message)), true);
    Headers().Set(AuthHeader::USER_AUTH_TOKEN, std::nullopt);
    GameRegister::Get<PlatformServices>().LoadRememberedCredentials();
    SetSignInHeaders();
}

void GameServerClient::OnVersionPush(const VersionPush& push) {
    MobileLogger::Warning("APP VERSION '" + GameSettings::AppVersion() + "' IS OUTDATED, required '" +
                              VersionText(push.version) + "' or higher",
                          true);
    Wait::ForSeconds(0.3, &AskForUpdate);
}

int PackVersion(std::string_view text) {
    std::uint32_t version = 0;
    for (const std::string_view part : Split(text, '.'))
        version = version << 8 | static_cast<std::uint8_t>(ParseInt(part).value_or(0));
    return static_cast<int>(version);
}

std::string VersionText(int version) {
    const auto part = [&](int shift) { return static_cast<std::uint32_t>(version) >> shift & 0xff; };
    return Format("{0}.{1}.{2}.{3}", part(24), part(16), part(8), part(0));
}

}  // namespace hearth
