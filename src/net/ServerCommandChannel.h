#pragma once

#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <typeindex>
#include <unordered_map>

#include "engine/base/Event.h"
#include "net/AuthHeaders.h"
#include "net/ServerStatus.h"
#include "protocol/framing/ResponseCodec.h"
#include "protocol/message/GameMessage.h"

namespace hearth {

// The one road to the game server. Requests wait in a row and go out one at a time, in the order in which they were
// sent. What comes back may hold several messages: each goes to those who subscribed to its kind, and the answer also
// to whoever asked for it.
class ServerCommandChannel {
public:
    using ErrorHandler = Callback<void(ServerResultCode)>;
    using Matcher = std::function<bool(const NetMessage&)>;
    using ServiceHeaders = std::map<AuthHeader, std::string>;

    ServerCommandChannel();
    virtual ~ServerCommandChannel() = default;

    // Nobody waits for an answer.
    void Send(Shared<GameRequest> request) { Send(std::move(request), nullptr, nullptr, nullptr); }
    // Calls back with the response of this kind, whose code may tell of a refusal, or with why there is none. When
    // `onResponse` fails, it is as if none had come.
    template <class Response>
    void Send(Shared<GameRequest> request, Callback<void(const Response&)> onResponse,
              ErrorHandler onNetworkError = nullptr) {
        static_assert(!BringsProgress<Response>, "what is played until it comes would be lost: AskServer() holds that");
        Send(std::move(request), Taking(std::move(onResponse)), &Is<Response>, std::move(onNetworkError));
    }
    // Every message of the answer that `isAnswer` accepts, or all without it, is handed to `onAnswer`. The headers are
    // added to those of this request, or replace them.
    void Send(Shared<GameRequest> request, Callback<void(const NetMessage&)> onAnswer, Matcher isAnswer,
              ErrorHandler onNetworkError, ServiceHeaders headers = {});
    // `onAnswer` and `isAnswer` for responses of one kind.
    template <class Response>
    static Callback<void(const NetMessage&)> Taking(Callback<void(const Response&)> onResponse) {
        return [onResponse](const NetMessage& message) { onResponse(static_cast<const Response&>(message)); };
    }
    template <class Response>
    static bool Is(const NetMessage& message) {
        return dynamic_cast<const Response*>(&message) != nullptr;
    }

    // Hears every message of exactly this kind, with NetMessage every message of all kinds, and that first.
    template <class Message>
    void Subscribe(Callback<void(const Message&)> listener) {
        SubscribersOf<Message>().Add(std::move(listener));
    }
    template <class Message>
    void Unsubscribe(const Callback<void(const Message&)>& listener) {
        SubscribersOf<Message>().Remove(listener);
    }

    // An exchange runs, or requests wait for theirs.
    bool IsBusy() const { return isBusy_ || !pending_.empty(); }

    AuthHeaderStore& Headers() { return headers_; }

    // Every exchange that ended, well or not, with its milliseconds and frames. After the answer was handed out.
    Event<const GameRequest&, ServerStatus, int, int> ExchangeCompleted;
    // An exchange that takes long: the first time after `FirstLagReportDelay` milliseconds, then every
    // `LagReportInterval`.
    Event<const GameRequest&, int, int> RequestLagged;
    int FirstLagReportDelay = 500, LagReportInterval = 100;

protected:
    struct PendingCommand {
        Shared<GameRequest> request;
        Callback<void(const NetMessage&)> onAnswer;
        Matcher isAnswer;
        ErrorHandler onNetworkError;
        ServiceHeaders headers;
    };
    struct Outcome {
        ServerResultCode error = ServerResultCode::OK;
        ServerStatus status = ServerStatus::OK;
        std::string details;  // for the log
        int elapsed = 0, frames = 0;
    };

    // Requests wait until then.
    virtual bool IsReady() const = 0;
    virtual std::string Url() const = 0;
    virtual const char* TokenPreferenceKey() const = 0;
    // Tells whoever must know. Raises ExchangeCompleted too, when it suits.
    virtual void HandleFailure(const PendingCommand& command, const Outcome& outcome) = 0;

    // Those that wait, which are then never sent.
    std::deque<PendingCommand> TakePending() { return std::exchange(pending_, {}); }

private:
    struct Subscribers {
        virtual ~Subscribers() = default;
        virtual void Raise(const NetMessage& message) = 0;
    };
    template <class Message>
    struct SubscribersTo : Subscribers {
        void Raise(const NetMessage& message) override { event.RaiseStrict(static_cast<const Message&>(message)); }
        Event<const Message&> event;
    };
    template <class Message>
    Event<const Message&>& SubscribersOf() {
        std::unique_ptr<Subscribers>& subscribers = subscribers_[typeid(Message)];
        if (!subscribers) subscribers = std::make_unique<SubscribersTo<Message>>();
        return static_cast<SubscribersTo<Message>&>(*subscribers).event;
    }

    void TrySendNext();
    Routine Exchange(PendingCommand command);
    std::unique_ptr<HttpRequest> MakeHttpRequest(const PendingCommand& command);
    Outcome TakeAnswer(const HttpRequest& http, const PendingCommand& command);
    // Answers whether the one who asked took it for the answer.
    bool HandOut(const CommandEnvelope& envelope, const PendingCommand& command);
    static Outcome FailureOf(const std::exception& error);

    std::deque<PendingCommand> pending_;
    bool isBusy_ = false;
    AuthHeaderStore headers_;
    ResponseCodec codec_;
    std::unordered_map<std::type_index, std::unique_ptr<Subscribers>> subscribers_;
};

}  // namespace hearth
