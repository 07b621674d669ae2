#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <typeindex>
#include <unordered_map>

#include "engine/base/Log.h"
#include "protocol/message/SyncMessages.h"
#include "server/core/History.h"
#include "server/core/Session.h"
#include "server/requests/Catalog.h"
#include "server/requests/Orders.h"

namespace hearth::server {

// Who handles which request. Each subject has a file beside this one that brings its own handlers.
class Requests {
public:
    Requests();

    // The handler fills in what the response alone has. The whole profile, the whole catalogue, the orders and the time
    // are put in afterwards, also after a refusal, wherever the response has a place for them.
    template <class Request, class Response>
    void On(void (*handle)(Session&, const Request&, Response&)) {
        // A synchronisation brings the player's own play; what all others change, the game may not hear of.
        constexpr bool isWatched = BringsProgress<Response> && !std::is_same_v<Request, InitialSyncRequest>;
        Register<Request, Response>(handle, isWatched, [](Session& session, Response& response) {
            if constexpr (requires { response.profile; }) response.profile = session.account.profile;
            if constexpr (requires { response.profileStructure; }) response.profileStructure = session.account.profile;
            if constexpr (requires { response.userProfile; }) response.userProfile = session.account.profile;
            if constexpr (requires { response.productsCatalog; }) response.productsCatalog = CatalogOf(session);
            if constexpr (requires { response.productsCatalogStructure; })
                response.productsCatalogStructure = CatalogOf(session);
            if constexpr (requires { response.questTasks; }) response.questTasks = OrdersOf(session);
            if constexpr (requires { response.serverTime; }) response.serverTime = session.now;
        });
    }

    // For a response that may speak of another player's profile: the handler fills in all.
    template <class Request, class Response>
    void OnPlain(void (*handle)(Session&, const Request&, Response&)) {
        Register<Request, Response>(handle, false, [](Session&, Response&) {});
    }

    // For a request without an answer.
    template <class Request>
    void On(void (*handle)(Session&, const Request&)) {
        handlers_[typeid(Request)] = {[handle](Session& session, const GameRequest& request) {
                                          handle(session, static_cast<const Request&>(request));
                                          return std::shared_ptr<GameResponse>();
                                      },
                                      [](ServerResultCode) { return std::shared_ptr<GameResponse>(); }};
    }

    // None when the request has no answer.
    std::shared_ptr<GameResponse> Handle(Session& session, const GameRequest& request) const;
    // An answer of the kind that the sender waits for, which says only why there is no other.
    std::shared_ptr<GameResponse> Refuse(const GameRequest& request, ServerResultCode code) const;

private:
    struct Handler {
        std::function<std::shared_ptr<GameResponse>(Session&, const GameRequest&)> handle;
        std::function<std::shared_ptr<GameResponse>(ServerResultCode)> refuse;
    };

    template <class Request, class Response>
    void Register(void (*handle)(Session&, const Request&, Response&), bool isWatched,
                  void (*complete)(Session&, Response&)) {
        handlers_[typeid(Request)] = {
            [=](Session& session, const GameRequest& request) -> std::shared_ptr<GameResponse> {
                auto response = std::make_shared<Response>();
                // Meant for a house that is gone. Without a profile the game asks how things stand, and hears that.
                if (isWatched && session.account.devicesToHear.contains(session.device)) {
                    response->errCode = static_cast<int>(ServerResultCode::ALREADY_WIPED);
                    return response;
                }
                try {
                    std::optional<History::Watch> watch;
                    if (isWatched) watch.emplace(session);
                    handle(session, static_cast<const Request&>(request), *response);
                    if (watch) History(session).Note(watch->Change());
                    complete(session, *response);
                    return response;
                } catch (const std::exception& error) {
                    response = TakeBack<Response>(session, error);
                }
                // The game would take whatever profile came with it for the truth.
                if (typeid(Request) == typeid(InitialSyncRequest)) return AsErrorResponse(*response);
                try {
                    if (isWatched) History(session).Stamp();
                    complete(session, *response);
                } catch (const std::exception& error) {
                    response = TakeBack<Response>(session, error);
                }
                return response;
            },
            [](ServerResultCode code) -> std::shared_ptr<GameResponse> {
                auto response = std::make_shared<Response>();
                response->errCode = static_cast<int>(code);
                return response;
            }};
    }

    // The player has what was saved last, and hears why.
    template <class Response>
    static std::shared_ptr<Response> TakeBack(Session& session, const std::exception& error) {
        session.accounts.Restore(session.account);
        session.before.clear();
        session.after.clear();
        const auto* refusal = dynamic_cast<const Refusal*>(&error);
        if (!refusal) LogException(error, "server");
        auto response = std::make_shared<Response>();
        response->errCode = static_cast<int>(refusal ? refusal->code : ServerResultCode::ERROR);
        response->errMessage = error.what();
        return response;
    }

    static std::shared_ptr<GameResponse> AsErrorResponse(const GameResponse& response);

    std::unordered_map<std::type_index, Handler> handlers_;
};

}  // namespace hearth::server
