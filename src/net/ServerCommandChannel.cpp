/*
 * Sends commands to the server one at a time and hands out what comes back. Send puts a command in
 * pending_, and TrySendNext starts an Exchange for the first one if none is running. Exchange
 * builds the request, waits frame by frame, lets TakeAnswer decode the body and pass each message
 * through HandOut, then tells of success or failure and tries the next command. isBusy_ guards
 * this order: it must be cleared at the end of an exchange, however that went, or the queue would
 * stand still.
 */
#include "net/ServerCommandChannel.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "core/Wait.h"
#include "core/logging/AnalyticsService.h"
#include "core/logging/MobileLogger.h"
#include "core/logging/ShownUrl.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/base/TypeName.h"
#include "engine/system/Device.h"
#include "net/HttpResult.h"
#include "protocol/framing/ByteBufPool.h"
#include "protocol/framing/CommandCodec.h"
#include "protocol/framing/Hex.h"
#include "protocol/message/MessageTypes.h"

namespace hearth {

namespace {

void LogWhileDebugging(std::string_view format, const NetMessage& message) {
    if (Device::Get().IsDebugBuild()) LogMessage(Format(format, MessageText(message)));
}

// For the log, and for the game's makers.
void Report(const std::string& what, const std::exception& error) {
    MobileLogger::Error(what + ":", error, true);
    GameRegister::Get<AnalyticsService>().LogException(what, error);
}

}  // namespace

// The codec gets a function instead of a number, so it can ask for the setting's present value.
ServerCommandChannel::ServerCommandChannel() : codec_([] { return GameSettings::UncompressedThresholdInBytes; }) {}

void ServerCommandChannel::Send(Shared<GameRequest> request, Callback<void(const NetMessage&)> onAnswer,
                                Matcher isAnswer, ErrorHandler onNetworkError, ServiceHeaders headers) {
    pending_.push_back(
        {std::move(request), std::move(onAnswer), std::move(isAnswer), std::move(onNetworkError), std::move(headers)});
    TrySendNext();
}

void ServerCommandChannel::TrySendNext() {
    // A command that can't go yet stays in the queue; the end of an exchange or another call of
    // this method tries again.
    if (isBusy_ || pending_.empty() || !IsReady()) return;
    PendingCommand next = std::move(pending_.front());
    pending_.pop_front();
    // Set before the routine starts, so that a Send made while it runs is queued and doesn't open
    // a second exchange.
    isBusy_ = true;
    CoroutineManager::Start(Exchange(std::move(next)));
}

Routine ServerCommandChannel::Exchange(PendingCommand command) {
    const Clock& clock = Clock::Get();
    const double start = clock.RealTime();
    const int firstFrame = clock.Frame();
    // A machine may sleep for weeks meanwhile.
    const auto elapsed = [&] { return static_cast<int>(std::min((clock.RealTime() - start) * 1000, 1e9)); };

    Outcome outcome;
    std::unique_ptr<HttpRequest> http;
    try {
        http = MakeHttpRequest(command);
        http->Start();
    } catch (const std::exception& error) {
        // Start may throw when the request already exists; null makes the code below skip the wait
        // and go on to the failure.
        http = nullptr;
        outcome = FailureOf(error);
    }
    if (http) {
        int nextReport = FirstLagReportDelay;
        while (!http->IsDone()) {
            co_await NextFrame();
            // Asked again after the frame, so that a request which has just finished isn't
            // reported as lagging.
            if (http->IsDone() || elapsed() < nextReport) continue;
            // Counts from now and not from the last due time, so one very long frame brings one
            // report instead of a burst.
            nextReport = elapsed() + LagReportInterval;
            RequestLagged.Raise(*command.request, elapsed(), clock.Frame() - firstFrame);
        }
        // isBusy_ still holds here: a command that an answer's handler sends is queued behind
        // those already waiting.
        outcome = TakeAnswer(*http, command);
        outcome.elapsed = elapsed();
        outcome.frames = clock.Frame() - firstFrame;
        http = nullptr;
    }

    // From here on others may send again, also those who are called below.
    isBusy_ = false;
    if (outcome.error == ServerResultCode::OK)
        ExchangeCompleted.Raise(*command.request, outcome.status, outcome.elapsed, outcome.frames);
    else
        Guard([&] { HandleFailure(command, outcome); }, [] { return "a failed exchange with the server"; });
    // If one of the handlers above has already started an exchange, this returns at once.
    TrySendNext();
}

std::unique_ptr<HttpRequest> ServerCommandChannel::MakeHttpRequest(const PendingCommand& command) {
    std::unique_ptr<HeapByteBuf> buf = ByteBufPool::Get().Acquire();
    const Bytes body = CommandCodec::EncodeCommand(codec_.Encode(command.request), *buf);
    // The buffer is needed for encoding alone. If that throws, the unique_ptr frees the buffer and
    // it doesn't go back to the pool.
    ByteBufPool::Get().Release(std::move(buf));

    HttpCall call{.method = HttpMethod::Put,
                  .url = Url(),
                  .connectTimeout = GameSettings::HttpConnectTimeout,
                  .timeout = GameSettings::HttpTimeout,
                  .body = std::string(body.begin(), body.end())};
    std::map<AuthHeader, std::string> headers = headers_.ForRequest();
    LogMessage("MAIN-SERVER-URL: " + ShownUrl(call.url));
    std::string shown = "Headers: ";
    for (const auto& [header, value] : headers)
        shown += "\n    " + std::string(HeaderName(header)) + " : " + (IsSecret(header) ? "***" : value);
    LogMessage(shown);
    // The command's own headers win over the stored ones. They are merged after the log was
    // written, so they don't appear in it.
    for (const auto& [header, value] : command.headers) headers.insert_or_assign(header, value);
    for (auto& [header, value] : headers) call.headers.emplace_back(HeaderName(header), std::move(value));

    LogWhileDebugging("[HttpRequest] SENT {0},  waiting for server... ", *command.request);
    return std::make_unique<HttpRequest>(std::move(call));
}

ServerCommandChannel::Outcome ServerCommandChannel::TakeAnswer(const HttpRequest& http, const PendingCommand& command) {
    const HttpResult result(http);
    if (!result.IsOk())
        return {ServerResultCode::NET_CONNECT_ERROR, result.status, "HttpRequest failed. " + result.errorText};

    const std::string& body = http.Response()->body;
    // Lives outside the try block so that the handler below can say how far decoding came.
    std::size_t position = 0;
    try {
        // Done before the body is decoded, so a new token is kept even if the body turns out to be
        // unreadable.
        headers_.Take(*http.Response(), TokenPreferenceKey());
        std::vector<CommandEnvelope> envelopes;
        CommandCodec::DecodeCommands({reinterpret_cast<const std::uint8_t*>(body.data()), body.size()}, position,
                                     envelopes);
        bool isAnswered = false;
        // Goes on after an answer is found, because the other messages still have to reach their
        // subscribers.
        for (const CommandEnvelope& envelope : envelopes)
            if (HandOut(envelope, command)) isAnswered = true;
        // Whoever gave no onAnswer expects nothing, so an empty body is a success for them. The
        // status stays OK since HTTP itself worked.
        if (command.onAnswer && !isAnswered)
            return {ServerResultCode::NET_NO_RESPONSE, ServerStatus::OK, "no response from server"};
        return {};
    } catch (const ProtocolException& error) {
        Report("NET_RUNTIME_ERROR", error);
        // Only its beginning: the rest may hold what no log should.
        const std::string_view beginning = std::string_view(body).substr(0, 64);
        return {ServerResultCode::NET_RUNTIME_ERROR, ServerStatus::DESERIALIZATION_EXCEPTION,
                Format("{0}\nheaderIx={1}/{2}, dump={3}", error.Message(), position, body.size(),
                       ToHex({reinterpret_cast<const std::uint8_t*>(beginning.data()), beginning.size()}))};
    } catch (const std::exception& error) {
        return FailureOf(error);
    }
}

bool ServerCommandChannel::HandOut(const CommandEnvelope& envelope, const PendingCommand& command) {
    std::shared_ptr<NetMessage> decoded;
    try {
        decoded = codec_.Decode(envelope);
    } catch (const std::exception& error) {
        Report("transformer failed on CommandEnvelope", error);
        // One message that can't be decoded doesn't stop the rest of the same body from being
        // handed out.
        return false;
    }
    const NetMessage& message = *decoded;
    LogWhileDebugging("RECEIVED TRANSFORMED {0}", message);
    try {
        // Subscribers to all messages come first, then those to the type that this message really
        // has.
        for (const std::type_info* type : {&typeid(NetMessage), &typeid(message)})
            if (const auto found = subscribers_.find(*type); found != subscribers_.end()) found->second->Raise(message);
        // Without a matcher any message passes as the answer.
        if (!command.onAnswer || (command.isAnswer && !command.isAnswer(message))) return false;
        command.onAnswer(message);
        return true;
    } catch (const std::exception& error) {
        Report("response handler failed on " + TypeName(typeid(message)), error);
        // An exception from a subscriber or from onAnswer means that this message doesn't count as
        // the answer; if no other does, the command ends with NET_NO_RESPONSE.
        return false;
    }
}

// Both reports the error and turns it into an outcome, so callers must not report it again.
ServerCommandChannel::Outcome ServerCommandChannel::FailureOf(const std::exception& error) {
    Report("NET_RUNTIME_ERROR", error);
    return {ServerResultCode::NET_RUNTIME_ERROR, ServerStatus::RUNTIME_ERROR, error.what()};
}

}  // namespace hearth
