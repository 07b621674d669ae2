#pragma once

#include "data/sync/GameServerClient.h"

namespace hearth {

// Makes the request once the server knows all that was played. When it gives none, nothing is sent, and it has itself
// told whoever waits.
using RequestMaker = Callback<Shared<GameRequest>()>;

void AskServer(RequestMaker makeRequest, Callback<void(const NetMessage&)> onAnswer,
               ServerCommandChannel::Matcher isAnswer, ServerCommandChannel::ErrorHandler onNoAnswer);

// Asks for something that builds on what was played, and whose answer brings the player's progress anew: a purchase, an
// order handed in, an award. First the server hears what was played. From now until the answer is there the player
// waits and the board rests, since the answer takes back whatever is done meanwhile.
//
// One of the two is called, once the waiting is over.
template <class Response>
void AskServer(RequestMaker makeRequest, Callback<void(const Response&)> onResponse,
               ServerCommandChannel::ErrorHandler onNoAnswer) {
    AskServer(std::move(makeRequest), ServerCommandChannel::Taking(std::move(onResponse)),
              &ServerCommandChannel::Is<Response>, std::move(onNoAnswer));
}
template <class Response>
void AskServer(Shared<GameRequest> request, Callback<void(const Response&)> onResponse,
               ServerCommandChannel::ErrorHandler onNoAnswer) {
    AskServer<Response>([request] { return request; }, std::move(onResponse), std::move(onNoAnswer));
}

}  // namespace hearth
