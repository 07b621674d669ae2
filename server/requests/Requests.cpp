/*
 * Routes each request by its runtime type to the handler kept for it and copies the request's id
 * onto the answer. The constructor lets every subject in turn fill the table, which Handle and
 * Refuse then only read. A type registered twice keeps the later handler.
 */
#include "server/requests/Requests.h"

#include "server/requests/Subjects.h"

namespace hearth::server {

Requests::Requests() {
    for (const auto addHandlers : Subjects) addHandlers(*this);
}

// Only code and message cross over; Handle adds the request's id later.
std::shared_ptr<GameResponse> Requests::AsErrorResponse(const GameResponse& response) {
    auto error = std::make_shared<ErrorResponse>();
    error->errCode = response.errCode;
    error->errMessage = response.errMessage;
    return error;
}

std::shared_ptr<GameResponse> Requests::Handle(Session& session, const GameRequest& request) const {
    const auto handler = handlers_.find(typeid(request));
    if (handler == handlers_.end()) return Refuse(request, ServerResultCode::NOT_IMPLEMENTED);
    std::shared_ptr<GameResponse> response = handler->second.handle(session, request);
    // A request registered without a response type yields null here, and null goes back to the
    // caller.
    if (response) response->requestId = request.id;
    return response;
}

std::shared_ptr<GameResponse> Requests::Refuse(const GameRequest& request, ServerResultCode code) const {
    const auto handler = handlers_.find(typeid(request));
    std::shared_ptr<GameResponse> response;
    // The first synchronisation would take an answer of its own kind for a profile.
    if (typeid(request) == typeid(InitialSyncRequest) || handler == handlers_.end()) {
        response = std::make_shared<ErrorResponse>();
        response->errCode = static_cast<int>(code);
    } else {
        response = handler->second.refuse(code);
    }
    if (response) response->requestId = request.id;
    return response;
}

}  // namespace hearth::server
